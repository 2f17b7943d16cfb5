#pragma once

#include "battle/foundation/components/commands.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Mechanic::Battle::Duels
{

using Impl::Shared::Component::Commands::CommandsSnapshot;

// A duel in a text file, one event per line:
//
//     # tick  fighter    action  event     direction
//     12      Barbarian  Attack  Pressed   1 0
//     30      Ranger     Move    Pressed   0 -1
//     44      Ranger     Potion1 Released
//
// Fighters are named after their classes. Actions are the buttons of the battle, Move, and the consumables from Potion0
// on. A direction may be left out; Move without one stops the fighter.
struct ScriptEvent
{
    int Tick = 0;
    std::string Fighter;
    std::string Action;
    Mechanic::Inventory::Model::AbilityActionEventEnum Event{};
    std::optional<Vector2> Direction;
};

// "(1, 0.25)"
std::string TextOf(Vector2 place);

// A line that makes no sense is an ArgumentError.
std::vector<ScriptEvent> ReadScript(const std::string& path);

// Turns the events of one player into what his client sends. A button says that it is held until its release, and then
// that it is idle. One that is only ever released is never idle: it uses its ability at once.
class Phone
{
public:
    void Handle(const ScriptEvent& event);

    // of the next tick
    CommandsSnapshot TakeRecord();

private:
    using AbilityEvent = Impl::Shared::Component::Commands::AbilityEvent;

    std::int32_t _frame = 0;
    Vector2 _move{0, 0};
    std::map<Mechanic::Inventory::Model::AbilityActionEnum, AbilityEvent> _heldButtons;
    CommandsSnapshot _next;
};

}
