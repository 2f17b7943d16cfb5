#include "server/world/commands_process_system.h"

#include "battle/abilities/casting/action_ability.h"
#include "battle/abilities/casting/casting_system.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/match/astral/astral_world_systems.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/consumable_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/world.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Inventory;
using namespace Component::Movement;
using Component::Casting::CastingComponent;
using Component::Snapshot::LastAcknowledgedFrameComponent;
using Configs::AbilityType;

void CommandsProcessSystem::OnCreate() { _casting = &Lib::Engine::Deref(World().FindSystem<CastingSystem>()); }

void CommandsProcessSystem::ProcessInput(Entity player, const CommandsSnapshot& commandsSnapshot)
{
    Lib::Engine::Guard(this, [&] { Process(player, commandsSnapshot); });
}

void CommandsProcessSystem::Process(Entity player, const CommandsSnapshot& commandsSnapshot)
{
    using namespace Component::Stats;
    if (!EntityManager().Has<TagAlive>(player))
    {
        _casting->CancelCasting(player);
        // A refusal ends the cooldown that his client has begun: he may be raised before its time is over.
        for (auto& fired : commandsSnapshot.FiredAbilities)
            if (fired.Event == AbilityActionEventEnum::Released && EntityManager().Has<TagKnockedDown>(player))
                UpdateCast(player, fired.AbilityAction, std::nullopt, fired.Event);
        return;
    }

    Move(player, commandsSnapshot.MoveDirection, commandsSnapshot.Frame);
    for (auto& fired : commandsSnapshot.FiredAbilities)
    {
        // a dash leads where he walks, also out of what keeps him from walking
        if (fired.AbilityAction == AbilityActionEnum::Maneuver)
            EntityManager().Set(player, DesiredLookDirection{commandsSnapshot.MoveDirection});
        const bool wasCasting = EntityManager().Has<CastingComponent>(player);
        UpdateCast(player, fired.AbilityAction, fired.Direction, fired.Event);
        // a held blow leads where he has aimed, also if he walks another way
        if (wasCasting && !EntityManager().Has<CastingComponent>(player))
            EntityManager().Set(player, DesiredLookDirection{EntityManager().Get<LookDirection>(player).Value});
    }
    for (auto& fired : commandsSnapshot.FiredConsumables)
        UseConsumable(player, fired.Id);
}

void CommandsProcessSystem::Move(Entity player, Vector2 direction, std::int32_t clientFrame)
{
    auto& entities = EntityManager();
    entities.Add(player, LastAcknowledgedFrameComponent{clientFrame});

    // a bot goes its own way
    if (entities.Has<Server::Component::BotIdComponent>(player) || !entities.Get<ActionPermissions>(player).AllowWalk)
        return;
    entities.Set(player, DesiredLookDirection{direction});
    entities.Set(player, DesiredVelocity{direction});
}

void CommandsProcessSystem::FireAbility(Entity player, AbilityActionEnum action, std::optional<Vector2> direction)
{
    UpdateCast(player, action, direction, AbilityActionEventEnum::Released);
}

void CommandsProcessSystem::UpdateCast(Entity player, AbilityActionEnum action, std::optional<Vector2> direction,
                                       AbilityActionEventEnum abilityEvent)
{
    if (action == AbilityActionEnum::SwitchWeapon)
    {
        _casting->SwitchWeapon(player);
        return;
    }
    if (action == AbilityActionEnum::ExitAstralWorld)
    {
        AstralWorldSystem::StartExitingAstralWorld(EntityManager(), player);
        return;
    }

    auto ability = ActionAbility::Find(action, EntityManager().Get<EquippedItems>(player).ActiveWeaponConfig(),
                                       EntityManager().Get<ECS::Buffer<Card>>(player));
    if (!ability.Config)
        return;
    if (!ability.Config->InteractiveCasting)
    {
        _casting->TryStartCasting(player, ability.Config, ability.Type, direction, ability.SlotNum);
        return;
    }
    // not in the update itself, which clients and bots share
    if (direction && abilityEvent == AbilityActionEventEnum::Released)
        _casting->AimHeldCast(player, *ability.Config, *direction);
    // nothing is held without preparation
    _casting->InteractiveCastUpdate(player, *ability.Config, ability.Type, direction, ability.SlotNum,
                                    _isInAttackPreparation ? abilityEvent : AbilityActionEventEnum::Released);
}

void CommandsProcessSystem::UseConsumable(Entity player, std::uint16_t slot)
{
    auto* slots = EntityManager().Find<ECS::Buffer<ConsumableSlot>>(player);
    if (!slots || slot >= slots->Count() || (*slots)[slot].Count == 0)
        return;

    auto* consumable = (*slots)[slot].ConfigId.Resource();
    auto* ability = consumable ? consumable->AbilityConfig.Config() : nullptr;
    if (_casting->CanCast(player, ability, AbilityType::Consumable))
        _casting->TryStartCasting(player, ability, AbilityType::Consumable, std::nullopt, slot);
}

}
