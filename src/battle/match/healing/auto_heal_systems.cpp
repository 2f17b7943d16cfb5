#include "battle/match/healing/auto_heal_systems.h"

#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "config/classes/player_class_config.h"
#include "engine/base/checked.h"
#include "engine/base/numbers.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using namespace Server::Component::AutoHeal;
using Component::Inventory::PlayerClassComponent;
using Events::Payload::AbilityExecutionEvent;
using Events::Payload::DamageEvent;

std::optional<AutoHealCooldownTimer> AutoHealDelayOf(const ECS::EntityManager& entities, Entity fighter)
{
    auto* playerClass = entities.Find<PlayerClassComponent>(fighter);
    auto* config = playerClass ? playerClass->Config() : nullptr;
    if (!config || !config->IsAutoHealEnabled)
        return {};
    return AutoHealCooldownTimer{float(config->TimeToActivate)};
}

void AutoHealTriggerSystem::OnCreate()
{
    _waiting = MakeQuery().All<TagAlive, AutoHealCooldownTimer>().None<TagKnockedDown, HealingTimer>();
    _damages = MakeQuery().All<DamageEvent>();
    _executions = MakeQuery().All<AbilityExecutionEvent>();
}

void AutoHealTriggerSystem::OnUpdate()
{
    _waiting.ForEach([&](Entity fighter, AutoHealCooldownTimer& delay) {
        delay.TimeToActivate -= Time().Delta;
        if (delay.TimeToActivate <= 0)
            PostUpdateCommands().Add<HealingTimer>(fighter);
    });

    _damages.ForEach([&](DamageEvent& damage) { Interrupt(damage.Subject.Entity); });
    _executions.ForEach([&](AbilityExecutionEvent& execution) {
        if (execution.InterruptsRegeneration)
            Interrupt(execution.Subject.Entity);
    });
}

void AutoHealTriggerSystem::Interrupt(Entity fighter)
{
    // deferred, so that it also takes back a healing that was to begin in this very tick
    PostUpdateCommands().Remove<HealingTimer>(fighter);

    // only who has left the astral world has a wait to set
    if (auto delay = AutoHealDelayOf(EntityManager(), fighter))
        PostUpdateCommands().Set(fighter, *delay);
}

void PlayerAutoHealSystem::OnCreate()
{
    _healing = MakeQuery()
                   .All<Component::Identity, TagAlive, Health, PlayerClassComponent, HealthMax, HealingTimer>()
                   .None<TagKnockedDown>();
}

void PlayerAutoHealSystem::OnUpdate()
{
    _healing.ForEach([&](Health& health, HealthMax& maximum, PlayerClassComponent& playerClass, HealingTimer& timer) {
        auto& config = Lib::Engine::Deref(playerClass.Config());
        if (!config.IsAutoHealEnabled)
            return;

        timer.HealingTime -= Time().Delta;
        if (timer.HealingTime > 0)
            return;

        if (health.Value < maximum.Value)
            health.Value = health.Add(
                Lib::Engine::TruncTo<std::int32_t>(config.HealPercent * float(maximum.Value) / 100), maximum.Value);
        timer.HealingTime = 1 / config.HealRate;
    });
}

}
