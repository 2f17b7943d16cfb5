#include "battle/stats/damage_calculator.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "config/scenarios/scenario_config.h"
#include "core/math/vector_extension.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/ecs/entity_manager.h"
#include "engine/ecs/system_environment.h"

#include <algorithm>
#include <limits>

namespace Mechanic::Battle::Impl::Shared
{

using namespace Component::Stats;
using Configs::ScenarioConfig;
using Lib::Engine::TruncTo;
using Lib::Engine::Mathematics::VectorExtension;
using Server::Component::BotIdComponent;

namespace
{

template <class TStat>
auto ValueOf(const ECS::EntityManager& entities, Entity entity, decltype(TStat::Value) neutral)
{
    auto* stat = entities.Find<TStat>(entity);
    return stat ? stat->Value : neutral;
}

// Two strong pieces of armour together pass the limit of one.
std::int16_t DefenceOf(const ECS::EntityManager& entities, Entity subject, bool weapon)
{
    std::int32_t defence = ValueOf<Defence>(entities, subject, 0);
    defence += weapon ? ValueOf<DefenceWeapon>(entities, subject, 0) : ValueOf<DefenceSkills>(entities, subject, 0);

    using Limits = std::numeric_limits<std::int16_t>;
    return std::int16_t(std::clamp<std::int32_t>(defence, Limits::min(), Limits::max()));
}

// How many times as strong a hit is; 1 when it isn't critical.
float RollCriticalFactor(const ECS::EntityManager& entities, Entity caster, bool& gotCrit)
{
    auto* chance = entities.Find<CriticalChance>(caster);
    if (!chance || !(chance->Value > Lib::Engine::Random::Float()))
        return 1;

    float amount = ValueOf<CriticalAmount>(entities, caster, 0);
    gotCrit = amount > 0;
    return gotCrit ? amount : 1;
}

// Attack first cancels defence. What is left of the defence lessens the hit, what is left of the attack adds to it.
// Without a stat factor the attack plays no part.
std::int16_t CalculateDamageAmount(float abilityDamage, float statFactor, std::int16_t casterDamage, float critFactor,
                                   std::int16_t targetDefence, float targetSoak, float vulnerability)
{
    float covered = VectorExtension::IsApproximatelyZero(statFactor) ? 0 : casterDamage;
    float uncovered = std::max(0.0f, float(targetDefence) - covered);
    float surplus = float(std::max(0, casterDamage - targetDefence));

    float damage = (std::max(0.0f, abilityDamage - uncovered) + surplus * statFactor) * critFactor;
    damage = (1 - targetSoak) * damage;
    damage = damage * vulnerability;
    return TruncTo<std::int16_t>(damage);
}

// The scenario may make bots weaker against humans.
float BotFactor(ECS::EntityManager& entities, Entity caster, Entity subject)
{
    bool isBotOnHuman = entities.Has<BotIdComponent>(caster) && !entities.Has<BotIdComponent>(subject) &&
                        entities.Has<Component::Snapshot::TagPlayer>(subject);
    if (!isBotOnHuman)
        return 1;

    auto* scenario = entities.FindSingleton<ResourceId<ScenarioConfig>>();
    return scenario && !scenario->IsEmpty() ? scenario->Resource()->BotsToPlayersDamageMultiplier : 1;
}

}

DamageCalculator::Damage DamageCalculator::ActualizeAmountByDamageType(ECS::ISystemEnvironment& env, Entity caster,
                                                                       Entity subject, const Hit& hit)
{
    auto& entities = env.EntityManager();
    Damage damage;

    float amount = hit.Weapon ? hit.Amount * ValueOf<AttackWeapon>(entities, caster, 1) : hit.Amount;
    std::int16_t attack = ValueOf<Attack>(entities, caster, 0);
    std::int16_t defence = hit.ApplyDefense ? DefenceOf(entities, subject, hit.Weapon) : std::int16_t(0);
    float critFactor = hit.CanUseCrit ? RollCriticalFactor(entities, caster, damage.IsCrit) : 1;
    float soak = hit.ApplySoak ? ValueOf<Soak>(entities, subject, 0) : 0;
    float vulnerability = ValueOf<Vulnerability>(entities, subject, 1);

    amount = CalculateDamageAmount(amount, hit.StatMultiplier, attack, critFactor, defence, soak, vulnerability);
    damage.Amount = TruncTo<std::int16_t>(BotFactor(entities, caster, subject) * amount);
    return damage;
}

}
