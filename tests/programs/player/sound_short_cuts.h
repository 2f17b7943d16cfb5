#pragma once

#include "tests/programs/player/commands.h"

namespace Walks
{

// NAME SECONDS: records what the lines below it let the player hear. At its end it writes NAME.wav and NAME.png, its
// wave and spectrum, and prints its levels and each start of a clip, with the gain of each ear and whether it was cut
// off.
Action Listen(Words& words);

// Waits for the end of the last recording, and checks it:
//
//     heard KEY COUNT [left, right]    the key has started so often; on the whole louder in that ear. Where luck has a
//                                      say, COUNT is "some"
//     heard only KEY...                nothing else is to be heard at its end
//     heard nothing                    it holds zeros
//     heard clean                      no sample is cut off, and the wave has no step
//     heard below NAME DECIBELS        its mean lies so far below that of an earlier recording
Action ExpectHeard(Words& words);

}
