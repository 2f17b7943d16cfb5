#pragma once

namespace Headless
{

// One battle server takes match after match on a simulated clock, each with new players: alone and in squads, on both
// maps. Every fifteenth is played to its end, the others are cut short. False when a player gets no result, or
// something of a battle stays.
bool PlaySeries(int matches);

}
