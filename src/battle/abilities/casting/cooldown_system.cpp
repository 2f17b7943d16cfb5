/*
 * Remaining waits are kept as seconds per pair of fighter and ability, and a pair without an entry
 * has no wait. Starting a cooldown adds the full duration to that number, so several used charges
 * form one sum that runs off as a whole. Each update first handles the requests to start the
 * cooldown of an ultimate, then counts down every entry and erases those that reach zero.
 */
#include "battle/abilities/casting/cooldown_system.h"

#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_extensions.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine/base/engine_log.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/world.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Casting::RefreshUltimateCooldownComponent;
using Component::Inventory::Card;
using Component::Inventory::CardExtensions;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;

namespace
{

const Configs::AbilityConfig& ConfigOf(CooldownSystem::Ability ability)
{
    return Lib::Engine::Deref(ability.Resource());
}

// Ids count from 1, so the highest valid one equals the number of ability configs.
bool IsKnown(CooldownSystem::Ability ability)
{
    auto abilities = Lib::Engine::Resources::ResourceProvider::Instance().Resources<Configs::AbilityConfig>();
    return !ability.IsEmpty() && ability.Value() <= std::ranges::distance(abilities);
}

}

void CooldownSystem::OnCreate()
{
    constexpr int usualCount = 2000;
    _secondsLeft.reserve(usualCount);
    _events = &Lib::Engine::Deref(World().FindSystem<EventComponentSystem>());
    _refreshed = MakeQuery().All<RefreshUltimateCooldownComponent>();
}

void CooldownSystem::OnUpdate()
{
    for (auto player : _refreshed.Entities())
        RefreshUltimateSkillCooldown(player);

    for (auto entry = _secondsLeft.begin(); entry != _secondsLeft.end();)
    {
        auto& [key, seconds] = *entry;
        // The factor scales the passing of time: with a factor of 2 and a tick of 0.05 seconds,
        // 0.1 seconds are taken off.
        seconds -= ConfigOf(key.Used).CooldownRollbackFactor * Time().Delta;
        // Erasing returns the following entry, so the loop must not advance a second time.
        entry = seconds > 0 ? std::next(entry) : _secondsLeft.erase(entry);
    }
}

float CooldownSystem::SecondsLeft(const Key& key) const
{
    auto found = _secondsLeft.find(key);
    return found == _secondsLeft.end() ? 0 : found->second;
}

bool CooldownSystem::TryStartCooldown(Entity fighter, Ability ability)
{
    if (!HasUnusedCooldownCharges(fighter, ability))
        return false;
    _secondsLeft[{fighter, ability}] += ConfigOf(ability).CooldownDuration();
    return true;
}

// A charge is free while the wait fits into the other charges. With 3 charges of 10 seconds the
// limit is 20: at 20 seconds a third use is allowed and raises the wait to 30, and the next one
// has to wait until 20 is reached again.
bool CooldownSystem::HasUnusedCooldownCharges(Entity fighter, Ability ability) const
{
    auto& config = ConfigOf(ability);
    // below 0 for an ability without charges, which nobody can use
    auto others = static_cast<float>(config.CooldownCount) - 1;
    return SecondsLeft({fighter, ability}) <= config.CooldownDuration() * others;
}

// The wait stops at 0 and the result is what really came off: 3 seconds left and an amount of 5
// give 3. An amount of -5 makes 8 seconds of them and returns -5.
float CooldownSystem::DecreaseAbilityCooldown(Entity fighter, Ability ability, float amount)
{
    auto before = SecondsLeft({fighter, ability});
    auto after = std::max(0.0f, before - amount);
    if (after == before)
        return 0;

    // nothing could count it down
    if (!IsKnown(ability))
    {
        // The flag is set on the first failure, so the error is logged once per system, whatever
        // ability comes later.
        if (!std::exchange(_isUnknownAbilityLogged, true))
            Lib::Engine::EngineLog::Error("The cooldown of the unknown ability {0} is dropped.", ability.Value());
        return 0;
    }
    _secondsLeft[{fighter, ability}] = after;
    return before - after;
}

CooldownSystem::Ability CooldownSystem::GetUltimate(ECS::EntityManager& entities, Entity fighter)
{
    auto* cards = entities.Find<ECS::Buffer<Card>>(fighter);
    auto ultimate = cards ? CardExtensions::GetUltimateSkill(*cards) : std::nullopt;
    return Ability::GetId(ultimate ? ultimate->Config()->Ability.Config() : nullptr);
}

bool CooldownSystem::IsUltimateInCoolDown(Entity fighter)
{
    auto ultimate = GetUltimate(EntityManager(), fighter);
    return !ultimate.IsEmpty() && SecondsLeft({fighter, ultimate}) > 0;
}

void CooldownSystem::RefreshUltimateSkillCooldown(Entity player)
{
    auto ultimate = GetUltimate(EntityManager(), player);
    // The event goes out just when a charge was taken; with none free the wait stays as it is.
    if (!ultimate.IsEmpty() && TryStartCooldown(player, ultimate))
        _events->FireEvent(Events::Payload::AbilityCooldownEvent{ultimate}, player, EventClientImportance::Important);
    // The request is removed in either case, so it isn't tried again on the next update.
    EntityManager().Remove<RefreshUltimateCooldownComponent>(player);
}

}
