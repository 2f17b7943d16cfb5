#pragma once

#include "tests/programs/player/walk.h"
#include "tests/programs/player/words.h"

// Both talk to the meta server as the same account on another device.

namespace Walks
{

// do held               the client's states hold the server's inventory, equipment and balances, within 3 seconds
// do held FIGURE T      and the target reads that figure, or begins with it, as "5/20" does
//
// Figures: gold, crystals, level ITEM_ID, color UID, class_level UID, tokens UID
Action ExpectHeld(Words& words);

// do elsewhere PATH BODY      posts the rest of the line; a refusal fails the walk
Action PostElsewhere(Words& words);

}
