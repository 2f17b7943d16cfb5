#pragma once

#include "battle/foundation/model/i_battle_statistics.h"
#include "telemetry/event_emitter_facade_base.h"
#include "telemetry/fixed_memory_number_statistics.h"

#include <span>
#include <string>

namespace App::Statistics::Server
{

// The telemetry of one battle on a battle server. Every event names the battle and the server's region.
class BattleStatisticsEmitterFacade final : public AEventEmitterFacadeBase,
                                            public Mechanic::Battle::Impl::Server::IBattleStatisticsEmitter
{
public:
    using ActorInfo = Mechanic::Battle::Impl::Server::ActorInfo;
    using AbilityConfig = Mechanic::Battle::Impl::Shared::Configs::AbilityConfig;
    using EffectConfig = Mechanic::Battle::Impl::Shared::Configs::EffectConfig;
    using Vector2 = Lib::Engine::Vector2;

    BattleStatisticsEmitterFacade(std::shared_ptr<IStatisticsEventEmitter> eventEmitter, std::string battleId);

    // The level is the average of the players' league points.
    void BattleStarted(std::int32_t numberOfBots, std::int32_t numberOfPlayers, float battleLevel,
                       std::span<const std::string> flags);
    void BattleFinished(bool playerWinner);

    // of the intervals since the battle's start; nothing without any
    void SendPerformanceStats();

    void PlayerDeployed(Lib::Engine::Guid playerId, Vector2 position, bool isDeveloper, std::string_view flags);
    void PlayerStatistics(Lib::Engine::Guid playerId, std::int32_t attackRequestCount, std::int32_t attackCount,
                          bool isDeveloper, std::string_view flags);

    // IBattleStatisticsEmitter
    void AbilityExecuted(const ActorInfo& actor, const AbilityConfig& ability, bool isManualAim,
                         std::int32_t abilitySlotNum, const ActorInfo& target, std::int32_t targetHealth,
                         float targetRelHealth, std::string_view abilitySourceId) override;
    void ActorDied(Vector2 position, const ActorInfo& actor, std::span<const LootId> lootConfigs,
                   const ActorInfo& killer, const EffectConfig* effectConfig, bool isInsideInvisibilityZone,
                   std::string_view invisibilityZoneType) override;
    void ActorKnockedDown(Vector2 position, const ActorInfo& actor, std::span<const LootId> lootConfigs,
                          const ActorInfo& killer, const EffectConfig* effectConfig, bool isInsideInvisibilityZone,
                          std::string_view invisibilityZoneType) override;
    void RaiseAttemptFinished(Vector2 position, const ActorInfo& actor, const ActorInfo& resurrector, bool successful,
                              float duration) override;
    void LootCollected(const ActorInfo& actor, LootId lootConfig, bool autoLooted,
                       const ActorInfo& lootOrigin) override;
    void ActorInvisibilityEnded(const ActorInfo& actor, float invisibilityDuration, std::string_view invisibilityType,
                                std::string_view endReason) override;
    void ActorCaptureChanged(Mechanic::Battle::Impl::Server::CaptureSubType subType,
                             Mechanic::Battle::Impl::Server::CaptureReason reason, Vector2 position, float duration,
                             const ActorInfo& target, const ActorInfo& source) override;
    void BotGeneratedEvent(std::string_view generatorId, float targetHonor, float meanHonor) override;
    void RecordSimulationInterval(float frameTimeMs) override { _simTimeStats.Record(frameTimeMs); }

private:
    template <class TEvent>
    EmitEventScope<TEvent> EventTransaction() const;

    std::string _battleId;
    std::string _serverRegion;
    FixedMemoryNumberStatistics _simTimeStats{200, 1000}; // milliseconds
};

}
