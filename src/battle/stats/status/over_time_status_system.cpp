#include "battle/stats/status/over_time_status_system.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/stats/damage_calculator.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/checked.h"
#include "engine/base/numbers.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared
{

namespace Component::Motion::Status
{

using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;
using Events::Payload::DamageEvent;
using Events::Payload::HealthChangedEvent;
using Lib::Engine::RoundTo;
using Lib::Engine::TruncTo;
using Stats::Health;
using Stats::HealthMax;

void DamageStatus::Init(Entity effect, const Component::Effect::EffectComponent& component)
{
    Effect = effect;
    _effectComponent = component;
    _caster = component.Caster;
}

// A monster has more health than 16 bits hold: amounts end at their limits.
void DamageStatus::Update(ECS::ISystemEnvironment& env, Entity victim, float period)
{
    bool isCrit = false;
    if (!AmountInitialized)
    {
        if (ValueChangeType == ValueChangeType::Fraction)
            ActualAmount =
                RoundTo<std::int16_t>(DamagePerSec * float(env.EntityManager().Get<HealthMax>(victim).Value));
        else
        {
            const DamageCalculator::Hit hit{.Amount = DamagePerSec,
                                            .StatMultiplier = StatMultiplier,
                                            .ApplyDefense = ApplyDefense,
                                            .ApplySoak = ApplySoak,
                                            .CanUseCrit = CritChance,
                                            .Weapon = UsesWeapon};
            const auto damage = DamageCalculator::ActualizeAmountByDamageType(env, _caster, victim, hit);
            ActualAmount = damage.Amount;
            isCrit = damage.IsCrit;
        }
        AmountInitialized = true;
    }
    EmitDamage(env, victim, RoundTo<std::int16_t>(float(ActualAmount) * period), isCrit);
}

void DamageStatus::EmitDamage(ECS::ISystemEnvironment& env, Entity victim, std::int16_t value, bool isCrit)
{
    if (value == 0)
        return;

    auto& entities = env.EntityManager();
    auto subject = entities.Get<Identity>(victim).CreateSubject(victim);
    auto position = entities.Get<Space::TransformComponent>(victim).Position;

    EventComponentSystem::CreateEvent(entities, HealthChangedEvent(victim, -value, {.IsCrit = isCrit, .IsDps = true}),
                                      victim, position, EventClientImportance::NotImportant);
    if (isCrit)
        EmitCritVFx(_effectComponent, entities, victim);
    EventComponentSystem::CreateEvent(entities, DamageEvent{_caster, subject.Id, subject}, position,
                                      EventClientImportance::NotImportant);

    auto& health = entities.Get<Health>(victim);
    health.Value = health.Sub(value);
}

void HealStatus::Update(ECS::ISystemEnvironment& env, Entity victim, float period)
{
    auto maxValue = env.EntityManager().Get<HealthMax>(victim).Value;
    if (!AmountInitialized)
    {
        ActualizeByAmountType(maxValue);
        AmountInitialized = true;
    }
    EmitHeal(env, victim, RoundTo<std::int16_t>(float(ActualAmount) * period), maxValue);
}

void HealStatus::ActualizeByAmountType(std::int32_t maxValue)
{
    switch (ValueChangeType)
    {
    case ValueChangeType::Absolute:
        ActualAmount = TruncTo<std::int32_t>(HealPerSec);
        return;
    case ValueChangeType::Fraction:
        ActualAmount = RoundTo<std::int32_t>(HealPerSec * float(maxValue));
        return;
    }
    throw Lib::Engine::OutOfRangeError("No such way to mean an amount.", "ValueChangeType");
}

// also tells of a portion of 0
void HealStatus::EmitHeal(ECS::ISystemEnvironment& env, Entity victim, std::int32_t value, std::int32_t maxValue)
{
    auto& entities = env.EntityManager();
    EventComponentSystem::CreateEvent(entities, HealthChangedEvent(victim, value, {.IsHeal = true, .IsDps = true}),
                                      victim, entities.Get<Space::TransformComponent>(victim).Position,
                                      EventClientImportance::NotImportant);
    auto& health = entities.Get<Health>(victim);
    health.Value = health.Add(value, maxValue);
}

}

namespace System
{

using namespace Component::Motion::Status;
using Component::Subject;
using Component::Stats::Health;
using Component::Stats::TagDead;
using Component::Stats::TagKnockedDown;

template <class TStatus>
void OverTimeStatusSystem<TStatus>::OnCreate()
{
    _statusHolders = MakeQuery().template All<Subject, StatusHolder<TStatus>>();
}

template <class TStatus>
void OverTimeStatusSystem<TStatus>::OnUpdate()
{
    auto& entities = EntityManager();
    auto period = Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.RefreshRate;

    _statusHolders.ForEach([&](Entity holder, Subject& subject, StatusHolder<TStatus>& status) {
        auto* clock = entities.template Find<OverTimeClock>(holder);
        if (!clock)
            clock = &entities.template Add<OverTimeClock>(holder);
        else if ((clock->TimeLeft -= Time().Delta) > EPS)
            return;

        auto target = subject.Entity;
        if (!entities.IsAlive(target) || entities.template Has<TagDead>(target) ||
            entities.template Has<TagKnockedDown>(target))
        {
            PostUpdateCommands().DestroyEntity(holder);
            return;
        }

        auto isImmune = status.IsNegative && IsImmuneToStatuses(entities, target);
        if (!isImmune && entities.template Has<Health>(target))
            // one bad status mustn't keep the others from acting
            Lib::Engine::Guard(this, [&] { status.Status.Update(*this, target, period); });
        clock->TimeLeft += period;
    });
}

template class OverTimeStatusSystem<DamageStatus>;
template class OverTimeStatusSystem<HealStatus>;

}

}
