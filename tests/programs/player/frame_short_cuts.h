#pragma once

#include "tests/programs/player/walk.h"

namespace Walks
{

class Words;

// How evenly the picture moves, for walks in a window.
Action TimeFrames(Words& words);
Action TellFrameRate(Words& words);

Action LengthenFrames(Words& words);

// How long he waits from "Battle" to the island. The stopwatch rests while he chooses.
Action SwitchStopwatch(Words& words);
Action TellWayToIsland(Words& words);

}
