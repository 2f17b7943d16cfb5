#pragma once

#include "tests/programs/player/walk.h"
#include "tests/programs/player/words.h"

namespace Walks
{

// do monkey COUNT [killing]      taps, drags, types and presses the back key at random, in menus and battles
//
// Every now and then it stops. Then a few presses must lead to the main screen, where client and meta server hold the
// same, or the battle must go on. It follows --seed; in company a run of the same seed is similar, not the same.
//
// When it is killing, meta server, battle server and client die by turns, one a minute, and start again. Some die while
// the answer to a purchase, a crate or a finished match is under way.
//
// Outside battles it doesn't wait for its frames. Where it quits the game, it starts it again. When a battle of
// `do stage open` is over, it opens the next one.
Action LetMonkeyPlay(Words& words);

}
