#pragma once

#include "tests/programs/player/commands.h"

// For screens without game code, where nothing on the screen tells that a control has worked; and for making faults.

namespace Walks
{

Action TapTwice(Words& words);
Action WatchButton(Words& words);
Action ExpectClicks(Words& words);
Action ExpectValue(Words& words);
Action NoteNumber(Words& words);
Action ExpectNoted(Words& words);
Action SetCaption(Words& words);
Action Cover(Words& words);
Action SpoilButton(Words& words);

}
