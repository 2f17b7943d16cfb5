#pragma once

#include "battle/actors/summon_actor_config.h"
#include "config/stats/base_stats.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// With which cards a monster attacks: one, several in turn, or one for each distance.
struct MobOneSkillStrategy
{
    AB<CardConfig> SkillCard;

    static void Describe(Lib::Engine::TypeBuilder<MobOneSkillStrategy>& type);
};

struct MobCircleSkillStrategy
{
    std::vector<AB<CardConfig>> SkillCards;

    static void Describe(Lib::Engine::TypeBuilder<MobCircleSkillStrategy>& type);
};

struct MobMeleeRangedStrategy
{
    AB<CardConfig> SkillCardMelee;
    AB<CardConfig> SkillCardRanged;

    static void Describe(Lib::Engine::TypeBuilder<MobMeleeRangedStrategy>& type);
};

// Fighters who stay near long enough make it theirs.
struct MobCaptureParams
{
    bool IsCapturable = false;
    float CaptureRadius = 0; // where a capture starts
    float HoldRadius = 0;    // where it goes on
    float CaptureTime = 0;   // seconds

    static void Describe(Lib::Engine::TypeBuilder<MobCaptureParams>& type);
};

class MonsterConfig final : public ASummonActorConfig, public IStatsConfigOwner
{
public:
    enum class Strategy : std::int32_t
    {
        MobOneSkillStrategy = 0,
        MobCircleSkillStrategy = 1,
        MobMeleeRangedStrategy = 2,
    };

    bool IsAggressive = false; // attacks on sight
    float AggressionRadius = 0;
    float AggressionCastRadius = 0;
    float AttackRadius = 0;
    bool IsStatic = false;
    float ChasingCoolDown = 0; // seconds
    std::uint32_t Experience = 0;
    MobStats Stats;
    std::uint16_t Level = 0;
    float MaxChasingRemotenessRadius = 0; // from where it was made
    float StopChasingRadius = 0.5f;

    // only the record of this name counts
    Strategy SkillStrategy = Strategy::MobOneSkillStrategy;
    Actor::MobOneSkillStrategy MobOneSkillStrategy;
    Actor::MobCircleSkillStrategy MobCircleSkillStrategy;
    Actor::MobMeleeRangedStrategy MobMeleeRangedStrategy;

    AB<Configs::LootDropTable> LootDropTable;
    EffectConfig* OnDeathEffectConfig = nullptr;
    std::string LocalizationId;
    MobCaptureParams CaptureParams;

    // whether the strategy is known and has all its cards
    bool HasSkillCards() const;

    std::string GetActorNameKeyForRegExp() const override { return "{{actor." + LocalizationId + ".name}}"; }
    Configs::LootDropTable* GetLootDropTable() const override;
    const IBaseStats& GetStatsConfig() const override { return Stats; }

    static void Describe(Lib::Engine::TypeBuilder<MonsterConfig>& type);

protected:
    ECS::Archetype GetSpecificActorComponentTypes() const override;
    // An unknown strategy is an OutOfRangeError.
    void InitSpecificActorComponents(ECS::EntityManager& entities, Entity monster) const override;

private:
    void AddStrategy(ECS::EntityManager& entities, Entity monster) const;
};
void Describe(Lib::Engine::EnumBuilder<MonsterConfig::Strategy>& values);

}
