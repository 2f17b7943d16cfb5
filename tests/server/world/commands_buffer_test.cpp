#include "server/world/commands_buffer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Commands::AbilityEvent;

// Numbers are frames that arrive and "|" is a tick. A continuation acknowledges the negated frame that it follows.
//
// Behind a frame stands what the player does in it: h, i = the attack is held, idle; r, c = released, cancelled;
// w = another weapon; p = a potion.
class CommandsBufferTest : public testing::Test
{
protected:
    static constexpr std::string_view Letters = "hircw";

    static AbilityEvent EventOf(char letter)
    {
        using namespace Mechanic::Inventory::Model;
        using enum AbilityActionEventEnum;
        constexpr AbilityActionEventEnum kinds[] = {Pressed, Inactive, Released, Canceled, Inactive};
        return {letter == 'w' ? AbilityActionEnum::SwitchWeapon : AbilityActionEnum::Attack, std::nullopt,
                kinds[Letters.find(letter)]};
    }

    static CommandsSnapshot Read(const std::string& word)
    {
        CommandsSnapshot input;
        std::size_t digits = 0;
        input.Frame = std::stoi(word, &digits);
        for (char letter : word.substr(digits))
            if (letter == 'p')
                input.FiredConsumables.push_back({0});
            else
                input.FiredAbilities.push_back(EventOf(letter));
        return input;
    }

    static std::string Describe(const CommandsSnapshot& input)
    {
        auto text = std::to_string(input.Frame);
        for (auto& fired : input.FiredAbilities)
            text += *std::ranges::find_if(Letters, [&](char letter) {
                const auto event = EventOf(letter);
                return event.AbilityAction == fired.AbilityAction && event.Event == fired.Event;
            });
        return text + std::string(input.FiredConsumables.size(), 'p') + " ";
    }

    struct Case
    {
        const char *Arrivals, *Ticks;
    };

    static void Expect(std::initializer_list<Case> cases)
    {
        for (auto& c : cases)
        {
            CommandsBuffer buffer(std::make_unique<CommandsBufferClientSidePredictionStrategy>(2, 1));
            std::string ticks;
            std::istringstream words(c.Arrivals);
            for (std::string word; words >> word;)
                if (word == "|")
                    ticks += Describe(buffer.Take());
                else
                    buffer.Add(Read(word));
            EXPECT_EQ(ticks, c.Ticks) << c.Arrivals;
        }
    }
};

TEST_F(CommandsBufferTest, GivesEachTickOneFrame)
{
    Expect({
        {"1 | 2 | 3 |", "1 2 3 "},
        {"1 1 1 | 1 2 | 1 2 3 |", "1 2 3 "},   // each is sent three times
        {"1 | | | 2 |", "1 -1 -1 2 "},         // he walks on through a gap
        {"1 | 3 | | 2 |", "1 -1 3 -3 "},       // never after a newer one
        {"1 | 3 2 | |", "1 2 3 "},             // overtaken on the way
        {"1 2 3 4 | | |", "3 4 -4 "},          // a burst keeps its newest two
        {"500 | 1 | 2 |", "500 1 2 "},         // a new client counts anew
        {"2147483647 | 1 |", "2147483647 1 "}, // no overflow
    });
}

TEST_F(CommandsBufferTest, LetsEachPressCountOnce)
{
    Expect({
        {"1h | 2h | 3r | 4i |", "1h 2h 3r 4i "},
        {"1r 2 1r 2 3 1r 2 3 4 | |", "3r 4 "},           // the next frame takes it over, and no copy repeats it
        {"1p 2r 3w 4w 5c 6i 7i | |", "6rwwcip 7i "},     // in their order
        {"1h 2h 3h 4h | |", "3h 4h "},                   // what is held is told again
        {"1 | 3 | | 2r | 4 | 5 |", "1 -1 3 -3 4r 5 "},   // later than a newer frame
        {"1h | 3i | | 2r | 4i |", "1h -1h 3i -3 4i "},   // which has ended this cast already
        {"1h | | 2r | | 3p | |", "1h -1h 2r -2 3p -3 "}, // a gap repeats none
        {"1hr | |", "1hr -1 "},
        {"500r | 1r | 2 |", "500r 1r 2 "},
    });
}

}
