/*
 * Players who are casting or concentrating are checked against the enemy players around them, and
 * an interrupt event is created for those who have one too near. Nothing is ended here: the events
 * only name the player, and other systems act on them. Both checks share IsEnemyNear and differ in
 * the component that holds the permission and the distance.
 */
#include "battle/abilities/casting/interrupt_by_distance_system.h"

#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Casting::CastingComponent;
using Component::Motion::Status::ConcentrationStatus;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;

void InterruptByDistanceSystem::OnCreate()
{
    _playersWithCasting = MakeQuery().All<TransformComponent, TagAlive, TagPlayer, InRealWorld, CastingComponent>();
    _playersWithConcentration =
        MakeQuery().All<TransformComponent, TagAlive, TagPlayer, InRealWorld, ConcentrationStatus>();
}

void InterruptByDistanceSystem::OnUpdate()
{
    // The flag is tested first, so casts that distance can't interrupt cost no search. A player
    // who casts and concentrates at once can get both events in one update.
    _playersWithCasting.ForEach([&](Entity player, CastingComponent& casting) {
        if (casting.AllowInterruptByDistance && IsEnemyNear(player, casting.InterruptDistance))
            EventComponentSystem::CreateEvent(EntityManager(), Events::Payload::InterruptCastingEvent{player},
                                              EventClientImportance::NotImportant);
    });
    _playersWithConcentration.ForEach([&](Entity player, ConcentrationStatus& concentration) {
        if (concentration.AllowInterruptByDistance && IsEnemyNear(player, concentration.InterruptDistance))
            EventComponentSystem::CreateEvent(EntityManager(), Events::Payload::InterruptConcentrationEvent{player},
                                              EventClientImportance::NotImportant);
    });
}

// Needs a player with a TransformComponent, which both queries guarantee. Without a list of actors
// around him nobody counts as near.
bool InterruptByDistanceSystem::IsEnemyNear(Entity player, float distance)
{
    auto* actors = _visibility.GetActorsAroundPlayer(player);
    if (!actors)
        return false;

    auto& entities = EntityManager();
    auto position = entities.Get<TransformComponent>(player).Position;
    return std::ranges::any_of(*actors, [&](Entity actor) {
        // the list is some ticks old: who is in it may be gone
        auto* place = entities.Find<TransformComponent>(actor);
        // The conditions stop at the first that fails, so visibility is asked last, for living
        // enemy players within reach. The distance itself still counts as near: with a limit of 5,
        // an enemy 3 away on one axis and 4 on the other interrupts.
        return place && entities.Has<TagPlayer>(actor) && entities.Has<TagAlive>(actor) &&
               entities.Has<InRealWorld>(actor) && glm::distance(position, place->Position) <= distance &&
               IsEnemies(entities, player, actor) && _visibility.IsVisible(player, actor);
    });
}

}
