#pragma once

#include "battle/foundation/model/i_visibility.h"

namespace Lib::Engine::ECS
{
class World;
}

namespace Lib::Engine::Pathfinding
{
class BakedGraphProvider;
}

namespace Mechanic::Battle::Impl::Server::Bots
{

struct BotBattle
{
    bool HasTeams;
    // humans and bots together
    std::int32_t PlayerCount;
    // what bots think, for developers
    bool IsRecorded = false;
};

// Bots' minds: what gives them their navigation targets and casts. Ground and visibility must outlive the world.
void AddMindSystems(ECS::World& world, const Lib::Engine::Pathfinding::BakedGraphProvider& ground,
                    Shared::IVisibility& visibility, BotBattle battle);

}
