/*
 * Copies what the baked grid holds for an actor's position into his components, and runs down the
 * time for which bushes don't hide him. A tick walks the players who aren't long dead. On his
 * turn, a player also gets his buildings and brings up to date the non-players on his list. One
 * set, shared by the players of a round, keeps an actor near several of them from being updated
 * twice.
 */
#include "battle/match/visibility/conditional_visibility_system.h"

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Server::Visibility::BakedVisibility::VisibilityGridCell;

void ConditionalVisibilitySystem::OnCreate()
{
    _players = MakeQuery().All<TransformComponent, TagPlayer, VisionRadius, VisibilityRadius>().None<TagLongDead>();
}

void ConditionalVisibilitySystem::OnUpdate()
{
    // The first player's turn opens a new round. Emptied more often, the set would let an actor
    // near players of different slices lose his time twice.
    if (_slicing.IsTurnOf(0))
        _alreadyUpdatedEntities.Clear();

    int index = 0;
    _players.ForEach([&](Entity player) {
        const bool isHisTurn = _slicing.IsTurnOf(index++);
        UpdateActor(player, Time().Delta, isHisTurn);
        if (isHisTurn)
            UpdateActorsAround(player);
    });
}

void ConditionalVisibilitySystem::UpdateActorsAround(Entity player)
{
    // Players are left out because OnUpdate serves them in every tick. For the others one step
    // stands for a whole round: with four slices and ticks of 0.05 s it takes off 0.2 s.
    for (Entity actor : _actors.ActorsAround(player))
        if (!EntityManager().Has<TagPlayer>(actor) && _alreadyUpdatedEntities.Add(actor))
            UpdateActor(actor, Time().Delta * VisibilitySystemTimeSlicing::TIME_SLICES_COUNT, true);
}

void ConditionalVisibilitySystem::UpdateActor(Entity actor, float deltaTime, bool withBuildings)
{
    auto& entities = EntityManager();
    auto* transform = entities.Find<TransformComponent>(actor);
    if (!transform)
        return;
    auto* found = _grid ? _grid->GetCell(transform->Position) : nullptr;
    // With no grid or no cell the empty cell is written, so that bushes and buildings he has left
    // don't stick to him.
    const VisibilityGridCell cell = found ? *found : VisibilityGridCell{};

    auto& visibility = entities.Get<VisibilityRadius>(actor);
    visibility.InsideBushes = cell.InsideBushes;
    visibility.VisibleInBushesSeconds -= deltaTime;
    if (!withBuildings)
        return;

    if (auto* located = entities.Find<LocatedInsideBuildings>(actor))
        located->Value = cell.LocatedInsideBuildings;
    if (auto* canSee = entities.Find<CanSeeInsideBuildings>(actor))
        canSee->VisibleBuildingsIds = cell.CanSeeInsideBuildings;
}

}
