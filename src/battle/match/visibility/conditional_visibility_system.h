#pragma once

#include "battle/match/visibility/catch_actors_around_players_system.h"
#include "battle/match/visibility/entity_set.h"
#include "battle/match/visibility/visibility_grid.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Tells actors from the grid whether they stand in bushes or buildings, and counts down the time for which bushes don't
// hide them. Players learn of bushes in every tick; all else happens once in four, and only near a player.
class ConditionalVisibilitySystem final : public ECS::System
{
public:
    using VisibilityGrid = Server::Visibility::BakedVisibility::VisibilityGrid;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<VisibilitySystemGroup>().Before<DistanceVisibilitySystem>();
    }

    // without a grid nothing hides anybody
    ConditionalVisibilitySystem(const VisibilitySystemTimeSlicing& slicing,
                                const CatchActorsAroundPlayersSystem& actors, const VisibilityGrid* grid)
        : _slicing(slicing),
          _actors(actors),
          _grid(grid)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void UpdateActorsAround(Entity player);
    void UpdateActor(Entity actor, float deltaTime, bool withBuildings);

    const VisibilitySystemTimeSlicing& _slicing;
    const CatchActorsAroundPlayersSystem& _actors;
    Lib::Engine::Ref<const VisibilityGrid> _grid;
    ECS::Query _players;
    EntitySet _alreadyUpdatedEntities;
};

}
