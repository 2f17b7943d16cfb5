#include "battle/match/ground/register_types.h"

#include "battle/match/ground/displaced_model_proxy.h"
#include "battle/match/ground/playable_area.h"
#include "battle/match/ground/player_start_position_behaviour.h"
#include "battle/match/ground/spawn_point_behaviours.h"
#include "battle/match/ground/world_positions.h"
#include "battle/match/visibility/building_view.h"
#include "battle/match/visibility/visibility_grid.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle
{

using namespace Impl::Shared;

template <class TConfig, class Table, class Marker>
static void AddMarker(Lib::Engine::TypeTable& types)
{
    types.Add<typename ASpawnPointTable<TConfig>::WeightedItem>();
    types.Add<ASpawnPointTable<TConfig>>();
    types.Add<Table>();
    types.Add<ASpawnPointBehaviourBase<TConfig>>();
    types.Add<Marker>();
}

void RegisterGroundTypes(Lib::Engine::TypeTable& types)
{
    AddMarker<Configs::Actor::ActorConfig, ActorSpawnPointTable, ActorSpawnPointBehaviour>(types);
    AddMarker<Configs::Actor::ChestConfig, ChestSpawnPointTable, ChestSpawnPointBehaviour>(types);
    AddMarker<Configs::Actor::MonsterConfig, MonsterSpawnPointTable, MonsterSpawnPointBehaviour>(types);
    AddMarker<Configs::LootConfig, LootSpawnPointTable, LootSpawnPointBehaviour>(types);
    types.Add<WorldPositionBehaviour>();
    types.Add<WorldPositionReferenceBehaviour>();
    types.Add<DisplacedModelProxy>();
    types.Add<PlayerStartPositionBehaviour>();
    types.Add<Lib::Engine::Pathfinding::PlayableArea>();

    using namespace App::Client::Battle::Views::Buildings;
    types.Add<RoofCollider>();
    types.Add<BuildingViewId>();
    types.Add<BuildingView>();

    using namespace Impl::Server::Visibility::BakedVisibility;
    types.Add<VisibilityGrid>();
}

}
