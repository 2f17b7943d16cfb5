/*
 * Applies one waiting command to the predicted fighter. The step takes the first entry not
 * simulated, sets the velocities from it, lets the shared movement code move the transform and
 * then turns the fighter. Marking the entry as simulated ends the step, and the next call gets the
 * following one. The same path serves a normal tick and a re-simulation, so nothing here may
 * depend on the frame's own time.
 */
#include "client/battle/prediction/replay_movement_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/movement/actual_velocity.h"
#include "client/battle/prediction/predicted_fighter.h"
#include "client/battle/prediction/replay_casting_system.h"
#include "config/abilities/ability_config.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component::Movement;
using Shared::Component::ColliderRadius;
using Shared::Component::Commands::CommandsSnapshot;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Component::Space::TransformComponent;
using Shared::Component::Stats::SpeedMax;

namespace
{

// Where he aims, else where he walks. The aim of an ability that isn't held is the server's to follow.
Vector2 WantedFacing(const CommandsSnapshot& commands, Vector2 velocity)
{
    for (auto& fired : commands.FiredAbilities)
    {
        if (!fired.Direction)
            continue;
        auto* ability = ReplayCastingSystem::TryGetAbility(fired.AbilityAction).Config;
        // An ability that cannot be looked up, as before the inventory has come, counts as held.
        // The first direction that passes wins over later ones.
        if (!ability || ability->InteractiveCasting)
            return *fired.Direction;
    }
    return velocity;
}

}

void ReplayMovementSystem::OnCreate()
{
    RequireSingleton<TagMainPlayer>();
    _mainCharacterGroup = EntityManager()
                              .MakeQuery()
                              .All<TagMainPlayer, ExternalVelocity, DesiredVelocity, ActualVelocity, ColliderRadius,
                                   SpeedMax, TransformComponent>();
}

void ReplayMovementSystem::OnUpdate()
{
    auto& entities = EntityManager();
    auto fighter = FindPredictedFighter(entities, _identityMap);
    auto* entry = _history.TryGetFirstSnapshotToSimulate();
    // Membership guarantees the components that Move reads with Get, apart from the permissions,
    // which FindPredictedFighter has checked.
    if (!_mainCharacterGroup.Contains(fighter) || !entry)
        return;

    Move(fighter, entry->Snapshot);
    entities.Add<Component::ClientTime>(fighter).Value = entry->ClientTime;
    // Set even where Move returned early, or the same command would be taken again in the next
    // step.
    entry->IsSimulated = true;

    // Only the newest command is plotted, so a re-simulation adds one point and not one for each
    // replayed frame.
    if (_history.Plot && entry == &_history.CommandsSnapshotHistory().back())
        _history.Plot->Predicted.Add({entry->Snapshot.Frame, entities.Get<TransformComponent>(fighter).Position});
}

void ReplayMovementSystem::Move(Entity fighter, const CommandsSnapshot& commands)
{
    auto& entities = EntityManager();
    auto& permissions = entities.Get<ActionPermissions>(fighter);
    auto& desired = entities.Get<DesiredVelocity>(fighter);
    auto& external = entities.Get<ExternalVelocity>(fighter);

    // The server sends only the pose in the world, and steps begin at the local one.
    auto& transform = entities.Get<TransformComponent>(fighter);
    transform = TransformComponent::CreateCopy(transform);

    desired.Value = commands.MoveDirection * entities.Get<SpeedMax>(fighter).Value;
    // External velocity is not predicted. It is cleared before the check, so a fighter who may not
    // walk keeps no old value.
    external.Value = {0, 0};
    if (!permissions.AllowWalk)
        return;

    Shared::System::ProcessActualVelocity(external, desired, entities.Get<ActualVelocity>(fighter),
                                          entities.Get<ColliderRadius>(fighter), transform,
                                          float(Lib::Engine::Clock::FixedStep()));
    if (permissions.AllowManualRotate)
        transform.Face(entities, WantedFacing(commands, desired.Value));
}

}
