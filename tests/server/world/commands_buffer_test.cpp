#include "server/world/commands_buffer.h"

#include <gtest/gtest.h>

#include <sstream>

namespace Mechanic::Battle::Impl::Shared::System
{

// Numbers are frames that arrive and "|" is a tick. A continuation acknowledges the negated frame that it follows.
TEST(CommandsBuffer, GivesEachTickOneFrame)
{
    struct
    {
        const char *Arrivals, *Acknowledged;
    } cases[] = {
        {"1 | 2 | 3 |", "1 2 3 "},
        {"1 1 1 | 1 2 | 1 2 3 |", "1 2 3 "},   // each is sent three times
        {"1 | | | 2 |", "1 -1 -1 2 "},         // he walks on through a gap
        {"1 | 3 | | 2 |", "1 -1 3 -3 "},       // never after a newer one
        {"1 | 3 2 | |", "1 2 3 "},             // overtaken on the way
        {"1 2 3 4 | | |", "3 4 -4 "},          // a burst keeps its newest two
        {"500 | 1 | 2 |", "500 1 2 "},         // a new client counts anew
        {"2147483647 | 1 |", "2147483647 1 "}, // no overflow
    };
    for (auto& c : cases)
    {
        CommandsBuffer buffer(std::make_unique<CommandsBufferClientSidePredictionStrategy>(2, 1));
        std::string acknowledged;
        std::istringstream words(c.Arrivals);
        for (std::string word; words >> word;)
        {
            if (word == "|")
            {
                acknowledged += std::to_string(buffer.Take().Frame) + " ";
                continue;
            }
            CommandsSnapshot input;
            input.Frame = std::stoi(word);
            buffer.Add(input);
        }
        EXPECT_EQ(acknowledged, c.Acknowledged) << c.Arrivals;
    }
}

}
