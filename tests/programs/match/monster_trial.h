#pragma once

namespace Lib::Engine::Pathfinding
{
class BakedGraphProvider;
}

namespace Mechanic::Battle::Duels
{

// Sets a bot of each class against each monster of the open map's game, and prints how long it lasts, and what it does
// to one who stands still. Returns how many monsters don't play as they should.
int TryMonsters(const Lib::Engine::Pathfinding::BakedGraphProvider& graph);

}
