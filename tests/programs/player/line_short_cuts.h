#pragma once

#include "tests/programs/player/commands.h"

namespace Walks
{

// do try LINE          the line may fail, and then waits no longer than a player would; the walk goes on
Action Try(Words& words);

// do same NAME         notes all that can be read and pressed. The second time, also after a restart, it must be the
// same
Action ExpectSameScreen(Words& words);

// do home              a few presses must lead to the main screen, as when a monkey stops
Action GoHome(Words& words);

// Prints each new text of a window, a notice or the queue's error: what the player is told of the line's trouble.
void PrintNews(double time);

}
