#pragma once

#include "tests/programs/player/walk.h"
#include "tests/programs/player/words.h"

#include <span>

namespace Walks
{

// Reading happens before anything starts: it takes the words behind the name, and answers what the line will do.
struct Command
{
    std::string_view Name;
    Action (*Read)(Words& words);
};

// The next word names one of the table.
Action ReadOneOf(std::span<const Command> table, Words& words);

// A whole line.
Action ReadCommand(Words& words);

// What follows "do".
Action ReadShortCut(Words& words);

}
