#pragma once

#include "tests/programs/player/commands.h"

namespace Walks
{

// COUNT: so often the own fighter winds up by his key and lets go. Just as many blows must be seen, each to its end.
Action Strike(Words& words);

}
