#include "battle/abilities/nodes/health/instant_health_nodes.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/stats/damage_calculator.h"
#include "engine/base/numbers.h"
#include "engine/ecs/entity_manager.h"

#include <algorithm>
#include <limits>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using namespace Component::Stats;
using namespace Component::Motion::Status;
using namespace Events::Payload;
using Component::Space::TransformComponent;
using Configs::DamageType;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;
using Lib::Engine::RoundTo;
using Lib::Engine::TruncTo;

// of somebody who has health
static std::int32_t MaximumOf(const ECS::EntityManager& entities, Entity entity)
{
    auto* maximum = entities.Find<HealthMax>(entity);
    return maximum ? maximum->Value : entities.Get<Health>(entity).Value;
}

void InstantDamage::OnEnable()
{
    NodeConfig::OnEnable();
    Invoke.Bind([this](const EffectContext& context, Entity victim) { DealDamage(context, victim); });
}

void InstantDamage::DealDamage(const EffectContext& context, Entity victim) const
{
    auto& entities = context.EntityManager();
    auto& effect = context.EffectComponent;

    if (IsImmune(entities, victim))
    {
        HandleActorAttacked(entities, effect, victim);
        if (auto* place = entities.Find<TransformComponent>(victim))
            EventComponentSystem::CreateEvent(entities, ImmuneEvent{}, victim, place->Position,
                                              EventClientImportance::NotImportant);
        return;
    }

    auto* health = entities.Find<Health>(victim);
    if (!health)
        return;

    bool isCrit = false;
    auto amount = GetAmount(context, victim, isCrit);
    ProcessLeach(context.Environment, effect.Caster, amount, health->Value);
    HandleActorAttacked(entities, effect, victim);
    EmitDamage(entities, effect, victim, amount, isCrit);

    if (auto* feedback = entities.Find<ReturnDamageStatus>(victim))
        EmitDamage(entities, effect, effect.Caster,
                   RoundTo<std::int32_t>(feedback->FeedbackFactor * static_cast<float>(amount)), false);
}

bool InstantDamage::IsImmune(const ECS::EntityManager& entities, Entity victim) const
{
    switch (DamageType)
    {
    case DamageType::WeaponDamage:
        return IsImmuneToWeaponDamage(entities, victim);
    case DamageType::SpecialDamage:
        return IsImmuneToSpecialDamage(entities, victim);
    default:
        return false;
    }
}

std::int32_t InstantDamage::GetAmount(const EffectContext& context, Entity victim, bool& isCrit) const
{
    auto amount = Amount.GetValue(context);
    if (ValueChangeType == ValueChangeType::Fraction)
        return TruncTo<std::int32_t>(amount * static_cast<float>(MaximumOf(context.EntityManager(), victim)));

    const DamageCalculator::Hit hit{.Amount = amount,
                                    .StatMultiplier = StatMultiplier.GetValue(context),
                                    .ApplyDefense = ApplyDefense,
                                    .ApplySoak = ApplyDefense,
                                    .CanUseCrit = CritChance,
                                    .Weapon = DamageType == DamageType::WeaponDamage};
    const auto damage =
        DamageCalculator::ActualizeAmountByDamageType(context.Environment, context.EffectComponent.Caster, victim, hit);
    isCrit = damage.IsCrit;
    return damage.Amount;
}

// The caster gets back a share of the hit, but never more than there was to take.
void InstantDamage::ProcessLeach(ECS::ISystemEnvironment& environment, Entity caster, std::int32_t damage,
                                 std::int32_t victimHealth) const
{
    auto& entities = environment.EntityManager();
    auto* leech = entities.Find<Leech>(caster);
    auto* maximum = entities.Find<HealthMax>(caster);
    if (IgnoreLeech || !leech || !maximum)
        return;

    auto heal = std::min(TruncTo<std::int32_t>(leech->Value * static_cast<float>(damage)), victimHealth);
    if (heal > 0)
        HealStatus::EmitHeal(environment, caster, heal, maximum->Value);
}

void InstantDamage::EmitDamage(ECS::EntityManager& entities, const Component::Effect::EffectComponent& effect,
                               Entity victim, std::int32_t amount, bool isCrit)
{
    auto* health = entities.Find<Health>(victim);
    if (!health)
        return;
    // the event negates it
    amount = std::max(amount, -std::numeric_limits<std::int32_t>::max());
    health->Value = health->Sub(amount);

    auto* transform = entities.Find<TransformComponent>(victim);
    auto* identity = entities.Find<Component::Identity>(victim);
    if (!transform || !identity)
        return;

    Vector2 position = transform->Position;
    auto subject = identity->CreateSubject(victim);
    EventComponentSystem::CreateEvent(entities, HealthChangedEvent(victim, -amount, {.IsCrit = isCrit}), victim,
                                      position, EventClientImportance::NotImportant);
    EventComponentSystem::CreateEvent(entities, DamageEvent{effect.Caster, subject.Id, subject}, position,
                                      EventClientImportance::NotImportant);
    if (isCrit)
        EmitCritVFx(effect, entities, victim);
}

void InstantDamage::Describe(Lib::Engine::TypeBuilder<InstantDamage>& type)
{
    type.Define<NodeConfig>({
        FIELD(Invoke),
        FIELD(Amount),
        FIELD(DamageType),
        FIELD(ValueChangeType),
        FIELD(ApplyDefense),
        FIELD(CritChance),
        FIELD(IgnoreLeech),
        FIELD(StatMultiplier),
    });
}

void InstantHeal::OnEnable()
{
    NodeConfig::OnEnable();
    Invoke.Bind([this](const EffectContext& context, Entity target) { Heal(context, target); });
}

void InstantHeal::Heal(const EffectContext& context, Entity target) const
{
    auto& entities = context.EntityManager();
    auto* health = entities.Find<Health>(target);
    if (!health || !entities.Has<TagAlive>(target))
        return;

    auto maximum = MaximumOf(entities, target);
    auto amount = Amount.GetValue(context);
    if (ValueChangeType == ValueChangeType::Fraction)
        amount *= static_cast<float>(maximum);
    auto delta = TruncTo<std::int32_t>(amount);
    health->Value = health->Add(delta, maximum);

    if (auto* transform = entities.Find<TransformComponent>(target))
        EventComponentSystem::CreateEvent(entities, HealthChangedEvent(target, delta, {.IsHeal = true}), target,
                                          transform->Position, EventClientImportance::NotImportant);
}

void InstantHeal::Describe(Lib::Engine::TypeBuilder<InstantHeal>& type)
{
    type.Define<NodeConfig>({
        FIELD(Invoke),
        FIELD(ValueChangeType),
        FIELD(Amount),
    });
}

void InstantDeath::OnEnable()
{
    NodeConfig::OnEnable();
    Invoke.Bind([](const EffectContext& context, Entity victim) {
        if (context.EntityManager().IsAlive(victim))
            context.EntityManager().Add<TagInstantDeath>(victim);
    });
}

void InstantDeath::Describe(Lib::Engine::TypeBuilder<InstantDeath>& type) { type.Define<NodeConfig>({FIELD(Invoke)}); }

}
