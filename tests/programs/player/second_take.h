#pragma once

#include "tests/programs/player/commands.h"

namespace Walks
{

// NAME PICTURE... but PICTURE: plays the walk once more, where this one of the stage stays where he was added, out of
// sight. The pictures must be the same to the pixel, except for the last, on which he is seen. Two runs of a walk on
// counted time are alike, so whatever differs is his.
Action ExpectUnseen(Words& words);

}
