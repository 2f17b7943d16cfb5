#include "battle/match/visibility/add_visibility_systems.h"

#include "battle/match/visibility/bushes_systems.h"
#include "battle/match/visibility/conditional_visibility_system.h"
#include "battle/match/visibility/set_actors_visibility_to_human_players_system.h"
#include "battle/match/visibility/visibility_statistics_system.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared
{

IVisibility& AddVisibilitySystems(ECS::World& world, const Server::Visibility::BakedVisibility::VisibilityGrid* grid,
                                  Server::IBattleStatisticsEmitter& statistics, Server::IStatisticsDataProvider& data)
{
    using namespace System;
    auto& teams = world.ProvideSystem<TeammateSystem>();
    auto& slicing = world.AddSystem<VisibilitySystemTimeSlicing>();
    auto& actors = world.AddSystem<CatchActorsAroundPlayersSystem>(slicing, world.ProvideSystem<SpatialBucketSystem>());
    auto& distances = world.AddSystem<DistanceVisibilitySystem>(slicing, actors);
    auto& visibility = world.AddSystem<VisibilitySystem>(actors, distances, teams);
    world.AddSystem<SetActorsVisibilityToHumanPlayersSystem>(slicing, actors, visibility, teams);
    world.AddSystem<BushesVisibilityStatusSystem>();
    world.AddSystem<VisibilityEventsSystem>();
    world.AddSystem<ConditionalVisibilitySystem>(slicing, actors, grid);
    world.AddSystem<VisibilityStatisticsSystem>(actors, visibility, statistics, data);
    return visibility;
}

}
