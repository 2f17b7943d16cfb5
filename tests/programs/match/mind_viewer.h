#pragma once

#include "tests/programs/match/story.h"

#include <string>

namespace Mechanic::Battle::Staged
{

// Prints the record of one bot whenever his goal or plan changes, with that of his commander.
class MindViewer
{
public:
    // The fighters are numbered from 0, as they enter. The match must record its minds.
    MindViewer(Match& match, const Story& story, std::size_t number) : _match(match), _story(story), _number(number) {}

    void Observe();

private:
    Match& _match;
    const Story& _story;
    const std::size_t _number;
    std::string _shown;
};

}
