/*
 * Feeds each bot's data into a short-lived BotMovement once per tick. OnCreate looks up the grid,
 * the neighbouring systems and the collision mask once; OnUpdate combines them with the bot's own
 * components and the zone. The result needs no copying back, since BotMovement writes through
 * references into the mode and navigation target components.
 */
#include "bots/movement/bot_movement_system.h"

#include "battle/abilities/contacts/collision_matrix.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/visibility/visibility_grid_generator.h"
#include "bots/abilities/bot_abilities.h"
#include "bots/perception/bot_blackboard_system.h"
#include "bots/perception/bot_system_group.h"
#include "bots/tasks/bot_world_state.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine_support/scene/layer_holder.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Movement;
using Component::Space::TransformComponent;
using Lib::Engine::Deref;
using Server::Component::BotMovementModeData;
using Server::Component::NavigationTarget;
using Zone = Component::DeathZone::DeathZone;

// Only the name is needed, as a template argument for the order below.
class BotPlanRunnerSystem;

void BotMovementSystem::Declare(ECS::SystemSchedule& runs)
{
    // OnUpdate reads the bot's ability radius from BotAbilitiesSystem, so that system has to run
    // first.
    runs.In<BotSystemGroup>().After<BotAbilitiesSystem, BotPlanRunnerSystem>();
}

void BotMovementSystem::OnCreate()
{
    // The address is kept for good, so the grid must stay where it is. Taken from a reference, it
    // is not null when it reaches BotMovement.
    _visibilityGrid = &Server::Visibility::BakedVisibility::VisibilityGridProvider::GetVisibilityGrid();
    // OnUpdate uses these three pointers without a test, so the systems must exist by now and
    // outlive this one.
    _botAbilitiesSystem = &Deref(World().FindSystem<BotAbilitiesSystem>());
    _blackboardSystem = &Deref(World().FindSystem<BotBlackboardSystem>());
    _botWorldStateSystem = &Deref(World().FindSystem<BotWorldStateSystem>());
    _collisionMask = CollisionMatrix::GetCollisionMaskForLayer2D(Lib::Engine::LayerHolder::SERVER_CHARACTERS_LAYER);
    // BotMovement gets the velocities and permissions straight from the entity manager without
    // checking for them, so the query asks for them although the loop doesn't take them.
    _bots = Server::Bots::BotSystemsSharedData::BOT_COMPONENTS(MakeQuery())
                .All<BotMovementModeData, NavigationTarget, ActualVelocity, DesiredVelocity, ActionPermissions>();
    RequireSingleton<Zone>();
}

void BotMovementSystem::OnUpdate()
{
    auto& zone = EntityManager().GetSingleton<Zone>();
    _bots.ForEach([&](Entity bot, TransformComponent& transform, BotMovementModeData& mode, NavigationTarget& target) {
        // Designated initialisers must follow the order in which BotMovement declares its fields.
        // Place is a copy, while Mode and Goal refer to the components and are changed in place.
        Server::Bots::BotMovement{
            .Entities = EntityManager(),
            .Ground = _bakedGraphProvider,
            .Hideouts = _visibilityGrid,
            .Zone = zone,
            .Walls = _collisionMask,
            .Now = Time().Elapsed,
            .Bot = bot,
            .Place = transform.Position,
            .Blackboard = _blackboardSystem->GetBlackboard(bot),
            .MovementTarget = _botWorldStateSystem->GetWorldState(bot).CurrentMovementTarget,
            .MinAbilityRadius = _botAbilitiesSystem->GetBotAbilities(bot).CurrentMinAbilityRadius,
            .Mode = mode,
            .Goal = target.Position,
        }
            .Update();
    });
}

}
