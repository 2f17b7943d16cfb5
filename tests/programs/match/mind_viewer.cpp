/*
 * Prints what one chosen bot is thinking, but only when it has changed. Observe looks up his debug
 * record and builds a text from his goal and newest plan entry; if it equals the stored one,
 * nothing is printed. Otherwise a headline follows, then his record and that of his team's
 * commander.
 */
#include "tests/programs/match/mind_viewer.h"

#include "battle/foundation/components/life_components.h"
#include "bots/debugging/bot_debug_state.h"
#include "bots/goals/bot_goal.h"
#include "engine/base/checked.h"

#include <fmt/format.h>

#include <ranges>
#include <utility>

namespace Mechanic::Battle::Staged
{

using Impl::Server::Bots::Debugger::ABotDebugState;

static std::string WithoutTags(std::string text)
{
    for (std::size_t start; (start = text.find('<')) != text.npos;)
        text.erase(start, text.find('>', start) - start + 1);
    return text;
}

// without the empty lines, and those about nobody
static void PrintState(const ABotDebugState& record)
{
    for (auto& line : record.CurrentState)
        for (auto piece : std::views::split(line.Text, '\n'))
            if (std::string text(piece.begin(), piece.end()); !text.empty() && !text.ends_with("Entity.Null"))
                fmt::print("{:{}}{}\n", "", 4 + 2 * line.Indent, line.Utility ? WithoutTags(text) : text);
}

void MindViewer::Observe()
{
    // Until that many fighters have entered, there is nothing to show.
    if (_number >= _story.Lives().size())
        return;
    auto& life = _story.Lives()[_number];
    auto& records = Lib::Engine::Deref(_match.Battle().World().FindSystem<Impl::Shared::System::BotDebugStateHolder>());
    auto* record = records.BotToDebugState.Find(life.Fighter);
    if (!record || record->PlanHistory.empty())
        return;

    auto* goal = _match.GoalOf(life.Fighter);
    auto doing = life.FallTime ? "falls to " + life.Killer : goal ? goal->Name() : "no goal";
    // Only goal and latest plan are compared, so a change in the commander's record alone prints
    // nothing.
    auto shown = doing + record->PlanHistory.back().Text;
    if (std::exchange(_shown, shown) == shown)
        return;

    fmt::print("{} {} ({}, {}{}) at {:.0f},{:.0f} with {} health: {}\n", MinutesOf(_story.Duration()), record->BotName,
               record->PresetName, record->PreferencesName, record->IsLeader ? ", leader" : "", life.Path.back().x,
               life.Path.back().y,
               _match.Battle().Entities().Get<Impl::Shared::Component::Stats::Health>(life.Fighter).Value, doing);
    // The fallen get just the headline. His text stays the same afterwards unless the plan history
    // grows, so it normally appears once.
    if (life.FallTime)
        return;
    PrintState(*record);
    if (auto* commander = records.CommanderToDebugState.Find(record->Team))
    {
        fmt::print("  his commander:\n");
        PrintState(*commander);
    }
}

}
