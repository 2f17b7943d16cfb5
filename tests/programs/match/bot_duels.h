#pragma once

#include "battle/match/ground/baked_graph_provider.h"
#include "tests/programs/match/tally.h"

namespace Mechanic::Battle::Staged
{

// One fight for each pairing of the yardsticks, on a clearing of the open map. Both have their class's first gear; the
// tally's seed picks the classes.
void PlayDuels(const Lib::Engine::Pathfinding::BakedGraphProvider& graph, Tally& tally);

}
