#pragma once

#include "tests/programs/player/commands.h"

namespace Walks
{

// The battle tutorial.
//
//     lesson open CLASS  of that start class, on the walk's clock: the client starts without a meta server, and its
//                        tutorial server is reached without a network
//     lesson at STAGE    waits until that stage is the current one, and its hint and controls are there
Action ReadLesson(Words& words);

}
