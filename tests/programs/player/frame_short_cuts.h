#pragma once

#include "tests/programs/player/walk.h"

namespace Walks
{

class Words;

// How evenly the picture moves, for walks in a window.
Action TimeFrames(Words& words);
Action TellFrameRate(Words& words);

}
