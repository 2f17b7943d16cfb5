#pragma once

#include "tests/programs/player/commands.h"

namespace Walks
{

// CLASS: the battle tutorial of that start class, on the walk's clock. The client starts without a meta server, and
// reaches the tutorial's server without a network.
Action OpenLesson(Words& words);

}
