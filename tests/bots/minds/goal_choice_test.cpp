/*
 * Checks which goal a bot's preset leads to for a given view of the world, and two small helpers
 * beside it. No perception runs: Reset writes a calm blackboard, a row's Fill changes what matters
 * to it, and ChooseGoal reads everything through _context. The context is set up before Fill runs,
 * so changes have to be made in place in _seen, _state and _team.
 */
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "bots/goals/bot_goal_systems.h"
#include "bots/goals/considerations.h"
#include "bots/perception/bot_blackboard.h"
#include "bots/perception/bot_team.h"
#include "tests/battle/match/rules_test.h"

#include <functional>
#include <limits>

namespace Mechanic::Battle::Staged::Testing
{

using namespace Impl::Server::Bots;

// One bot of the game's presets, with a blackboard that is filled by hand.
class GoalChoice : public RulesTest
{
protected:
    void Reset()
    {
        Begin(2);
        _bot = AddFighter(0);
        _enemy = AddFighter(1, Middle + Vector2(30, 0));
        Run();
        _state = {};
        _team = {.Leader = _enemy};
        _seen = {};
        _seen.BotPosition = Middle;
        // A calm start: a wide zone with its edge 100 away. A negative distance, as in one of the
        // rows, means that the bot is outside.
        _seen.DeathZone.CurrentRadius = 200;
        _seen.DistanceToDeathZone = 100;
        _context.EntityManager = &Entities();
        _context.SetupForBot(_bot, _seen, _state);
    }

    ActorWithData At(Entity actor, float distance)
    {
        // The actor is moved first, as the data made from it afterwards takes its distance from
        // where it stands.
        Put(actor, Middle + Vector2(distance, 0));
        return {actor, Entities(), Middle};
    }
    // Fills the list and the single nearest player with the same data, so the two can't contradict
    // each other.
    void SeeEnemy(float distance) { _seen.VisiblePlayersNear = {*(_seen.NearestPlayer = At(_enemy, distance))}; }
    void Hurt(Entity fighter) { HealthOf(fighter) /= 10; }

    Entity _bot, _enemy;
    BotBlackboard _seen;
    BotTeam _team;
    BotWorldState _state;
    BotUtilityContext _context;
};

TEST_F(GoalChoice, TakesTheBestOfTheFirstGroupThatHasAUse)
{
    auto seeBoar = [&] { _seen.NearestMob = At(AddActor("Boar"), 10); };
    // Rows build on each other. An enemy at 5 is fought, a bot with a tenth of its health flees
    // from him, and in a zone of radius 40 it fights after all. A leader doesn't follow himself,
    // so he roams. A preset without a fitting goal gives null, written as "none".
    const struct
    {
        const char* Preset;
        std::function<void()> Fill;
        std::string Goal;
    } cases[] = {
        {"Regular", [] {}, "Roam"},
        {"Regular", seeBoar, "HuntMob"},
        {"Regular", [&] { seeBoar(), SeeEnemy(5); }, "FightPlayer"},
        {"Regular", [&] { SeeEnemy(5), _seen.DistanceToDeathZone = -1; }, "ReachSafety"},
        {"Regular", [&] { SeeEnemy(5), Hurt(_bot); }, "Flee"},
        {"Regular", [&] { SeeEnemy(5), Hurt(_bot), _seen.DeathZone.CurrentRadius = 40; }, "FightPlayer"},
        // too far to begin a fight, or to go on with a chase
        {"Regular", [&] { SeeEnemy(10); }, "Roam"},
        {"Regular", [&] { Hurt(_bot); }, "Recover"},
        // near the edge the group of gains is open only to who is at it already
        {"Regular", [&] { seeBoar(), _seen.DistanceToDeathZone = 20; }, "Roam"},
        {"Regular",
         [&] { seeBoar(), _seen.DistanceToDeathZone = 20, _state.CurrentMovementTarget = _seen.NearestMob->Actor; },
         "HuntMob"},
        {"Regular", [&] { seeBoar(), Entities().DestroyEntity(_seen.NearestMob->Actor); }, "Roam"},
        {"RegularInTeam", [&] { _seen.Team = &_team; }, "FollowLeader"},
        {"RegularInTeam", [&] { _seen.Team = &_team, _team.Leader = _bot; }, "Roam"},
        {"RegularInTeam", [&] { SeeEnemy(5), _seen.CurrentOrder = BotOrder::RaiseTeammateOrder(_enemy, 2); },
         "RaiseTeammate"},
        {"Tutorial", [] {}, "none"},
    };
    for (auto& c : cases)
    {
        Reset();
        c.Fill();
        auto* goal = ChooseGoal(ConfigAt<Configs::BotPreset>(Format("Bots/Presets/{0}", c.Preset)), _context);
        EXPECT_EQ(goal ? goal->Name() : "none", c.Goal) << "row " << &c - cases;
    }
}

TEST(NormalizedUtility, StaysBetweenZeroAndOne)
{
    // NaN fails every comparison, so its result depends on how the limits are tested; it has to
    // come out as 1.
    for (auto [given, kept] :
         {std::pair(-3.0f, 0.0f), {0.25f, 0.25f}, {7.0f, 1.0f}, {std::numeric_limits<float>::quiet_NaN(), 1.0f}})
        EXPECT_EQ(NormalizedUtility(given).Value(), kept) << given;
}

TEST(BotDebugState, CountsRepeatedPlansAndForgetsTheOldest)
{
    Debugger::BotDebugState record;
    // Plans 0 to 25 are 26 entries, one more than is kept, so "0" drops out. The repeated "25"
    // raises the counter of the last entry instead of pushing out "1".
    for (int plan = 0; plan <= 25; ++plan)
        record.AddPlanToHistory(std::to_string(plan));
    record.AddPlanToHistory("25");

    // Stops the test on a wrong size, as front and back of an empty list are undefined.
    ASSERT_EQ(record.PlanHistory.size(), 25u);
    EXPECT_EQ(record.PlanHistory.front().Text, "1");
    EXPECT_EQ(record.PlanHistory.back().Counter, 2);
}

}
