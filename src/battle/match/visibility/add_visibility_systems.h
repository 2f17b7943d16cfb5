#pragma once

#include "battle/foundation/battle_types.h"

namespace Lib::Engine::ECS
{
class World;
}

namespace Mechanic::Battle::Impl::Server
{
class IBattleStatisticsEmitter;
class IStatisticsDataProvider;
}

namespace Mechanic::Battle::Impl::Server::Visibility::BakedVisibility
{
class VisibilityGrid;
}

namespace Mechanic::Battle::Impl::Shared
{

class IVisibility;

// For a server's world that has its static data. Answers its VisibilitySystem. A world without a map has no grid.
IVisibility& AddVisibilitySystems(ECS::World& world, const Server::Visibility::BakedVisibility::VisibilityGrid* grid,
                                  Server::IBattleStatisticsEmitter& statistics, Server::IStatisticsDataProvider& data);

}
