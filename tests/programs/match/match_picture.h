#pragma once

#include "tests/programs/match/options.h"
#include "tests/programs/match/story.h"

namespace Mechanic::Battle::Staged
{

// The match from above: the minimap, the safe circles, the fighters' paths and deaths, and the lines of the debug
// display. A close view also has those who stand there now. False when the file can't be written.
bool WriteMatchPicture(const MatchOptions& options, Match& match, const Story& story);

}
