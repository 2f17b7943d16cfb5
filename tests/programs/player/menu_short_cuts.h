#pragma once

#include "tests/programs/player/commands.h"

// What the main screen's interruptions wait for, without the hours of playing.

namespace Walks
{

Action SetBattlesPlayed(Words& words);
Action ExpectRating(Words& words);

}
