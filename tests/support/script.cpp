/*
 * Turns the text of a duel into events, and the events of one fighter into a snapshot for each
 * tick. ReadScript refuses unknown actions and events, and Phone::Handle relies on that. Handle
 * gathers what has happened since the last snapshot, and TakeRecord hands it out together with the
 * lasting state. Phone looks at neither tick nor fighter, so its caller picks the events and calls
 * TakeRecord once a tick, after Handle.
 */
#include "tests/support/script.h"

#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/describe/class_info.h"

#include <cstdio>
#include <sstream>

namespace Mechanic::Battle::Duels
{

using namespace Mechanic::Inventory::Model;
using Lib::Engine::ArgumentError;

static constexpr std::string_view Move = "Move", Potion = "Potion";

template <class E>
static std::optional<E> FindValue(const std::string& name)
{
    auto* value = Lib::Engine::TypeData<E>.Enum->Find(name);
    return value ? std::optional(E(value->Number)) : std::nullopt;
}

static bool IsAction(const std::string& name)
{
    // Exactly one digit may follow: Potion0 to Potion9 pass, Potion and Potion10 do not. Handle
    // reads only the last character as the number.
    if (name.starts_with(Potion))
        return name.size() == Potion.size() + 1 && name.back() >= '0' && name.back() <= '9';
    return name == Move || FindValue<AbilityActionEnum>(name);
}

std::string TextOf(Vector2 place)
{
    char text[64];
    std::snprintf(text, sizeof text, "(%.4g, %.4g)", double(place.x), double(place.y));
    return text;
}

std::vector<ScriptEvent> ReadScript(const std::string& path)
{
    std::vector<ScriptEvent> events;
    std::istringstream lines(Lib::Engine::Files::ReadText(path));
    int number = 0;
    for (std::string line; std::getline(lines, line);)
    {
        ++number;
        // Without a '#', find gives npos, and substr then takes the whole line.
        std::istringstream words(line.substr(0, line.find('#')));
        ScriptEvent event;
        std::string kind;
        if (!(words >> event.Tick))
        {
            // Reaching the end without a number means a blank line or a mere comment. A word in
            // place of the tick stops earlier and is an error.
            if (words.eof())
                continue;
            throw ArgumentError(Lib::Engine::Format("{0}:{1}: a line begins with a tick.", path, number));
        }
        words >> event.Fighter >> event.Action >> kind;
        auto known = FindValue<AbilityActionEventEnum>(kind);
        if (!IsAction(event.Action) || !known)
            throw ArgumentError(Lib::Engine::Format("{0}:{1}: there is no such button or event.", path, number));
        event.Event = *known;
        // Both numbers are needed: a line with only one leaves the direction empty.
        if (Vector2 direction; words >> direction.x >> direction.y)
            event.Direction = direction;
        events.push_back(event);
    }
    return events;
}

void Phone::Handle(const ScriptEvent& event)
{
    if (event.Action == Move)
    {
        // Lasts over later records until the next Move event, whether that says Pressed or
        // Released.
        _move = event.Direction.value_or(Vector2(0, 0));
        return;
    }
    if (event.Action.starts_with(Potion))
    {
        _next.FiredConsumables.push_back({static_cast<std::uint16_t>(event.Action.back() - '0')});
        return;
    }

    // The action must name a button, as ReadScript has checked; an event made by hand has to keep
    // to that.
    auto button = *FindValue<AbilityActionEnum>(event.Action);
    AbilityEvent state{button, event.Direction, event.Event};
    // A press is repeated in each record until another event of that button. The other events are
    // sent once, and turn the button idle only if it was pressed before.
    if (event.Event == AbilityActionEventEnum::Pressed)
        _heldButtons[button] = state;
    else
    {
        _next.FiredAbilities.push_back(state);
        if (auto held = _heldButtons.find(button); held != _heldButtons.end())
            held->second = {button, std::nullopt, AbilityActionEventEnum::Inactive};
    }
}

CommandsSnapshot Phone::TakeRecord()
{
    auto record = std::exchange(_next, {});
    record.Frame = ++_frame;
    record.MoveDirection = _move;
    // The count is taken before held states are appended, so only the events sent once are
    // searched. A button pressed for tick 1 and released for tick 3 sends Pressed, Pressed,
    // Released and then Inactive, never two states in one record.
    auto isReleased = [&, count = record.FiredAbilities.size()](AbilityActionEnum button) {
        for (std::size_t i = 0; i < count; ++i)
            if (record.FiredAbilities[i].AbilityAction == button)
                return true;
        return false;
    };
    for (auto& [button, state] : _heldButtons)
        if (!isReleased(button))
            record.FiredAbilities.push_back(state);
    return record;
}

}
