#pragma once

#include "tests/programs/player/walk.h"
#include "tests/programs/player/words.h"

#include <map>

// These talk to the meta server over a connection of their own.

namespace Walks
{

// do held               the client's states hold the server's inventory, equipment, balances and offers, in 3 seconds
// do held FIGURE T      and the target reads that figure, or begins with it, as "5/20" does
// do held pass          the same of the pass: its points, the rewards taken and the tasks
// do held contacts      his friends and those who ask to be, with what they are doing
// do held squad         his squad, and who in it is ready
// do held board [CLASS]  the leaderboard that he sees is that of the class, or else the overall one: places and points
// do held micro_league  his micro-league: its stage, his points in it, and whether its prize is taken
// do held scripts STATES   the server's states of the guide's four scripts, in their order
//
// Figures: gold, crystals, loot_points, level ITEM_ID, color UID, class_level UID, tokens UID, points (of the overall
// ladder)
Action ExpectHeld(Words& words);

// What the server answers to somebody who asks for all that is his: the path of each request, and its answer.
std::map<std::string, std::string> AskForAccount(Player& player);

// do elsewhere PATH BODY      posts the rest of the line; a refusal fails the walk
Action PostElsewhere(Words& words);

// do match PLACE KILLS      stands in for a battle and its server: the client queues unless he waits already, the
// result is booked, and the menus open anew with it. `meta --matchWait 0` saves the wait for other players.
Action StandInForMatch(Words& words);

}
