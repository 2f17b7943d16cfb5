#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/model/actor_info.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <span>
#include <string_view>

namespace Mechanic::Battle::Impl::Server
{

// Describes actors for telemetry.
class IStatisticsDataProvider
{
public:
    virtual ~IStatisticsDataProvider() = default;

    // never fails: what isn't there is unknown
    virtual ActorInfo GetActorInfo(Entity entity) = 0;
};

// A step in the story of a monster that a fighter captures.
enum class CaptureSubType : std::int32_t
{
    Captured = 0,
    Released = 1,
    FailedCapture = 2,
    Contested = 3,
};
void Describe(Lib::Engine::EnumBuilder<CaptureSubType>& values);

enum class CaptureReason : std::int32_t
{
    Captured = 0,
    TargetDeath = 1,
    SourceDeath = 2,
    SourceLeftHoldRadius = 3,
    Contested = 4,
};
void Describe(Lib::Engine::EnumBuilder<CaptureReason>& values);

// Tells telemetry what happens in a battle.
class IBattleStatisticsEmitter
{
public:
    using LootId = ResourceId<Shared::Configs::LootConfig>;

    static constexpr std::int32_t UnknownHealth = -1;

    // where somebody can't be seen
    static constexpr std::string_view Building = "building";
    static constexpr std::string_view Bushes = "bushes";

    // why he can be seen again, spelt as the analysts' queries expect it
    static constexpr std::string_view UsedAbility = "used_ability";
    static constexpr std::string_view SeenByAnotherPlayer = "visibile_by_another_player";
    static constexpr std::string_view LeftZone = "exit_from_zone";

    virtual ~IBattleStatisticsEmitter() = default;

    // The relative health is a part of the maximum. The source names the skill card, if it was one.
    virtual void AbilityExecuted(const ActorInfo& actor, const Shared::Configs::AbilityConfig& ability,
                                 bool isManualAim, std::int32_t abilitySlotNum, const ActorInfo& target,
                                 std::int32_t targetHealth, float targetRelHealth,
                                 std::string_view abilitySourceId) = 0;

    // The loot is what the actor dropped; the effect, which may be none, acted on him last. The zone's type is empty
    // outside of one.
    virtual void ActorDied(Vector2 position, const ActorInfo& actor, std::span<const LootId> lootConfigs,
                           const ActorInfo& killer, const Shared::Configs::EffectConfig* effectConfig,
                           bool isInsideInvisibilityZone, std::string_view invisibilityZoneType) = 0;
    virtual void ActorKnockedDown(Vector2 position, const ActorInfo& actor, std::span<const LootId> lootConfigs,
                                  const ActorInfo& killer, const Shared::Configs::EffectConfig* effectConfig,
                                  bool isInsideInvisibilityZone, std::string_view invisibilityZoneType) = 0;
    virtual void RaiseAttemptFinished(Vector2 position, const ActorInfo& actor, const ActorInfo& resurrector,
                                      bool successful, float duration) = 0;

    // The origin is who dropped it.
    virtual void LootCollected(const ActorInfo& actor, LootId lootConfig, bool autoLooted,
                               const ActorInfo& lootOrigin) = 0;

    virtual void ActorInvisibilityEnded(const ActorInfo& actor, float invisibilityDuration,
                                        std::string_view invisibilityType, std::string_view endReason) = 0;

    // The position is the target's, which is the one that is captured.
    virtual void ActorCaptureChanged(CaptureSubType subType, CaptureReason reason, Vector2 position, float duration,
                                     const ActorInfo& target, const ActorInfo& source) = 0;

    // Which generator makes the battle's bots, for which fame, beside the players' average rating.
    virtual void BotGeneratedEvent(std::string_view generatorId, float targetHonor, float meanHonor) = 0;

    // the real time since the simulation's last update
    virtual void RecordSimulationInterval(float frameTimeMs) = 0;
};

// For battles that report nothing, and the base of whoever wants to hear only some of it.
class NoBattleStatistics : public IBattleStatisticsEmitter
{
public:
    void AbilityExecuted(const ActorInfo&, const Shared::Configs::AbilityConfig&, bool, std::int32_t, const ActorInfo&,
                         std::int32_t, float, std::string_view) override
    {}
    void ActorDied(Vector2, const ActorInfo&, std::span<const LootId>, const ActorInfo&,
                   const Shared::Configs::EffectConfig*, bool, std::string_view) override
    {}
    void ActorKnockedDown(Vector2, const ActorInfo&, std::span<const LootId>, const ActorInfo&,
                          const Shared::Configs::EffectConfig*, bool, std::string_view) override
    {}
    void RaiseAttemptFinished(Vector2, const ActorInfo&, const ActorInfo&, bool, float) override {}
    void LootCollected(const ActorInfo&, LootId, bool, const ActorInfo&) override {}
    void ActorInvisibilityEnded(const ActorInfo&, float, std::string_view, std::string_view) override {}
    void ActorCaptureChanged(CaptureSubType, CaptureReason, Vector2, float, const ActorInfo&, const ActorInfo&) override
    {}
    void BotGeneratedEvent(std::string_view, float, float) override {}
    void RecordSimulationInterval(float) override {}
};

}
