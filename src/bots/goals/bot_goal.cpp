/*
 * Checks the goals, considerations and presets in the content before bots use them, and reports
 * what the choosing code could not evaluate. CheckGoals walks the loaded assets; formulas are
 * trees, so CheckFormula calls itself for nested parts and lengthens the member path on the way
 * down.
 */
#include "bots/goals/bot_goal.h"

#include "bots/goals/considerations.h"
#include "bots/tasks/bot_tasks.h"
#include "engine/assets/content_checks.h"
#include "engine/base/format.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Server::Bots
{

using Lib::Engine::ContentInspection;
using Lib::Engine::Format;
using Shared::Configs::BotPreset;

void BotGoal::Describe(TypeBuilder<BotGoal>& type) { type.Define<ABotGoal>({FIELD(Consideration), FIELD(RootTask)}); }

// The path grows with the depth: the operand of a OneMinus in second place of a goal's list is
// reported as Consideration.Considerations[1]._consideration.
static void CheckFormula(ContentInspection& content, const Lib::Engine::Asset& owner, const std::string& member,
                         const IBotConsideration* formula)
{
    auto* leaf = dynamic_cast<const Consider*>(formula);
    if (!formula || (leaf && !leaf->Asset))
        return content.Report(owner, member, "a consideration", "none");

    if (auto* opposite = dynamic_cast<const OneMinusConsideration*>(formula))
        return CheckFormula(content, owner, member + "._consideration", opposite->_consideration.get());

    // Leaves and constants have no parts, so they are done here.
    auto* list = dynamic_cast<const BotListConsideration*>(formula);
    if (!list)
        return;
    // An average divides by the number of its parts, whereas an empty Sum or Max gives 0 and an
    // empty Multiply 1. The type is local to considerations.cpp, so it is told by its name, which
    // must match its GetName().
    if (list->Considerations.empty() && list->GetName() == "Average")
        content.Report(owner, member + ".Considerations", "something to take the average of", "nothing");
    for (std::size_t i = 0; i < list->Considerations.size(); ++i)
        CheckFormula(content, owner, Format("{0}.Considerations[{1}]", member, i), list->Considerations[i].get());
}

static void CheckPreset(ContentInspection& content, const BotPreset& preset)
{
    auto& variants = preset.PreferencesVariants;
    // An empty list of variants also fails here, as none of them has a weight.
    if (std::ranges::none_of(variants, [](auto& variant) { return variant.Weight > 0; }) ||
        std::ranges::any_of(variants, [](auto& variant) { return !variant.Preferences; }))
        content.Report(preset, "_preferencesVariants", "preferences with a weight", "none");

    for (std::size_t i = 0; i < preset.GoalsGroups.size(); ++i)
    {
        auto& group = preset.GoalsGroups[i];
        // A group's condition is optional: without one, ChooseGoal weighs the group
        // unconditionally.
        if (group.EnableGroupConsideration)
            CheckFormula(content, preset, Format("GoalsGroups[{0}].EnableGroupConsideration", i),
                         group.EnableGroupConsideration.get());
        // ChooseGoal dereferences each goal that it weighs, so a gap in the list is reported.
        if (std::ranges::count(group.Goals, nullptr) > 0)
            content.Report(preset, Format("GoalsGroups[{0}].Goals", i), "goals", "none among them");
    }
}

void CheckGoals(ContentInspection& content)
{
    content.ForEach<BotPreset>([&](BotPreset& preset) { CheckPreset(content, preset); });
    content.ForEach<BotGoal>([&](BotGoal& goal) {
        CheckFormula(content, goal, "Consideration", goal.Consideration.get());
        if (!goal.RootTask)
            content.Report(goal, "RootTask", "a task", "none");
    });
    content.ForEach<ABotConsideration>([&](ABotConsideration& consideration) {
        if (auto member = consideration.FindZeroDivisor(); !member.empty())
            content.Report(consideration, member, "a distance to divide by", "0");
    });
}

}
