#pragma once

#include "tests/programs/player/commands.h"

namespace Walks
{

// relay on             the client enters its solo battle anew, through a relay
// relay cut, mend      which lets nothing pass, and all again
Action UseRelay(Words& words);

// kill NAME            ends a program without warning
// kill client          and starts this one again, as "restart" does
Action Kill(Words& words);

// Waits until all that the server tells of has its view, none has two, and the camera is on the own fighter.
Action ExpectViews(Words& words);

}
