#pragma once

#include "tests/programs/player/commands.h"

// What the main screen waits for, without the time that it takes.

namespace Walks
{

Action SetBattlesPlayed(Words& words);
Action FinishMetaTutorial(Words& words);
Action SkipGuide(Words& words);
Action ExpectScripts(Words& words);
Action DropQueue(Words& words);
Action ExpectRating(Words& words);

}
