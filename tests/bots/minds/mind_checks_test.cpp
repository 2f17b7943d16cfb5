/*
 * Builds content from small assets in memory and checks the faults reported for goals, presets and
 * tasks that no bot could carry out. A row gives the text of one new asset and the fault it should
 * cause, and the build's whole list is compared, so a second, unexpected fault fails the row as
 * well. A fault names the asset, then the path of the field, then what was expected and found.
 */
#include "engine/assets/content_build.h"
#include "start_up.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

TEST(MindChecks, NameWhatNoBotCouldFollow)
{
    StartProgram(0, nullptr);
    // The tasks that the goals below refer to. They are part of every row's build, so they must
    // cause no faults themselves.
    const std::map<std::string, std::string> others{
        {"Preloaded/Rest.asset", R"({ "$type": "BotCompoundTask" })"},
        {"Preloaded/Gather.asset", R"({ "$type": "BotSquadCompoundTask" })"},
    };
    // These three beginnings are left open, and a row ends them with two braces: the first closes
    // the inner object, the second the asset.
    const std::string goal = R"({ "$type": "BotGoal", "RootTask": "Preloaded/Rest", "Consideration": )";
    const std::string move =
        R"({ "$type": "BotPrimitiveTask", "_operator": { "$type": "OperatorChangeMovementMode", "_mode": )";
    const std::string address =
        R"({ "$type": "BotSquadPrimitiveTask", "_effect": { "$type": "EffectSetBotOrdersTargets", "_botType": )";
    // Sound rows stand beside faulty ones to show where the line runs: a radius is fine for
    // FollowCurrentTarget but not for ToPosition, and Other is a member of the squad while Leader
    // and AllFollowers aren't accepted. A preference with weight 0 counts as none, since it could
    // not be drawn. Faults inside lists carry their index, as in Considerations[0].
    const struct
    {
        std::string Text, Fault; // no fault: sound
    } cases[] = {
        {goal + R"({ "$type": "ConstConsideration" } })", ""},
        {R"({ "$type": "BotGoal", "RootTask": "Preloaded/Rest" })",
         "Consideration: expected a consideration, found none"},
        {R"({ "$type": "BotGoal", "Consideration": { "$type": "ConstConsideration" } })",
         "RootTask: expected a task, found none"},
        {goal + R"({ "$type": "MaxConsideration", "Considerations": [{ "$type": "OneMinusConsideration" }] } })",
         "Consideration.Considerations[0]._consideration: expected a consideration, found none"},
        {goal + R"({ "$type": "AverageConsideration" } })",
         "Consideration.Considerations: expected something to take the average of, found nothing"},
        {R"({ "$type": "BotPreset" })", "_preferencesVariants: expected preferences with a weight, found none"},
        {R"({ "$type": "BotPreset", "_preferencesVariants": [{ "_weight": 0, "Preferences": ":Calm" }],
              "$nested": { "Calm": { "$type": "BotPreferences" } } })",
         "_preferencesVariants: expected preferences with a weight, found none"},
        {R"({ "$type": "ZoneIsSmallConsideration", "_bigZoneRadius": 0 })",
         "_bigZoneRadius: expected a distance to divide by, found 0"},
        {R"({ "$type": "BotCompoundTask", "_methods": [{ "Name": "walk", "_subtasks": [null] }] })",
         "_methods: expected a subtask in walk, found none"},
        {R"({ "$type": "BotPrimitiveTask", "_preconditions": [{ "$type": "ConditionNot<BotContext>" }] })",
         "_preconditions: expected a condition, found none"},
        {move + R"("FollowCurrentTarget", "_radius": 5 } })", ""},
        {move + R"("ToPosition", "_radius": 5 } })", "_operator._radius: expected no radius for ToPosition, found 5"},
        {move + R"("ToCurrentTarget", "_waitForReachingTarget": true } })",
         "_operator._waitForReachingTarget: expected no waiting for ToCurrentTarget, found true"},
        {address + R"("Other" } })", ""},
        {address + R"("AllFollowers" } })", "_effect._botType: expected members of the squad, found AllFollowers"},
        {address + R"("Leader" } })", "_effect._botType: expected members of the squad, found Leader"},
        {R"({ "$type": "BotSquadGoal", "Task": "Preloaded/Gather" })",
         "Consideration: expected a consideration, found none"},
        {R"({ "$type": "BotSquadGoal", "Consideration": { "$type": "BotSquadConstConsideration" } })",
         "Task: expected a root task, found none"},
    };
    for (auto& c : cases)
    {
        // Copied anew for each row, so the asset of one row can't leak into the next.
        MemoryFolder source(others), build;
        source.Files["Preloaded/New.asset"] = c.Text;
        std::vector<std::string> faults;
        // An empty fault leaves the list empty, which demands a build without faults.
        if (!c.Fault.empty())
            faults.push_back("Preloaded/New.asset: " + c.Fault);
        EXPECT_EQ(BuildContent(source, build).Faults, faults) << c.Text;
    }
}
