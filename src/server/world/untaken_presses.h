#pragma once

#include "battle/foundation/components/commands.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

// Many frames of input come at once from a slow client, or after a line has stood still, and ticks take only some of
// them. What the player pressed in the others counts with the next one that is taken.
//
// - Each frame arrives several times, and its presses count once.
// - That a button is held is no press: the following frames tell it too.
class UntakenPresses
{
public:
    using CommandsSnapshot = Component::Commands::CommandsSnapshot;

    // Each copy that arrives, and the frame that the next tick expects.
    void Hear(const CommandsSnapshot& snapshot, std::int64_t nextFrame);

    // The tick's frame gets them, before its own.
    void HandTo(CommandsSnapshot& taken);

private:
    // What comes later than so many frames is too old, and nobody presses in more of them at once.
    static constexpr std::int64_t MostFrames = 8;

    std::vector<CommandsSnapshot> _frames; // those with a press, by number. One that has counted is empty
    std::vector<Component::Commands::AbilityEvent> _lastHeldOrIdle; // what the last tick's frame told of its buttons
};

}
