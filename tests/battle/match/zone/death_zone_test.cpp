#include "battle/foundation/components/death_zone_components.h"
#include "config/scenarios/death_zone_config.h"
#include "engine/base/format.h"
#include "engine/loop/clock.h"
#include "tests/battle/match/rules_test.h"

#include <glm/geometric.hpp>
#include <string_view>

namespace Mechanic::Battle::Staged::Testing
{

using Component::DeathZone::DeathZone;

class Zone : public RulesTest
{
protected:
    DeathZone& Circle() { return Entities().GetSingleton<DeathZone>(); }
};

TEST_F(Zone, ClosesStageByStageAndNeverOutrunsAFighter)
{
    Begin(0);
    Lines phases;
    double closing = 0;
    for (int tick = 1; tick < TicksOf(440); ++tick)
    {
        auto before = Circle();
        Run();
        auto& now = Circle();

        float edgeWay =
            before.CurrentRadius - now.CurrentRadius + glm::distance(before.CurrentPosition, now.CurrentPosition);
        ASSERT_LE(edgeWay, 2.71 * Clock::FixedStep());
        ASSERT_LE(glm::distance(now.CurrentPosition, now.NextPosition) + now.NextRadius, now.CurrentRadius + 0.001f);
        if (before.IsChanging != now.IsChanging)
        {
            phases.push_back(
                Format("{0} {1} {2}", now.CurrentIteration, now.IsChanging ? "leaves" : "at", now.CurrentRadius));
            // players see each tick
            EXPECT_GE(now.CurrentTimerTimeLeft, 25) << phases.back();
        }
        if (before.EffectId != now.EffectId)
            closing = tick * Clock::FixedStep();
    }

    EXPECT_EQ(phases, (Lines{"0 leaves 230", "1 at 140", "1 leaves 140", "2 at 80", "2 leaves 80", "3 at 46",
                             "3 leaves 46", "4 at 16", "4 leaves 16"}));
    // each of the ten phases takes a tick or two more
    EXPECT_NEAR(closing, 426, 1);
    EXPECT_EQ(Circle().CurrentRadius, 0);
    EXPECT_EQ(Circle().EffectId, Game().DeathZone->GetDeathZoneEffectId(5));
    EXPECT_NE(Circle().CurrentPosition, Middle);
}

TEST_F(Zone, JumpsWhereAChangeTakesNoTime)
{
    auto& first = Game().DeathZone->StableStages[0];
    first.PauseTime = first.ChangeTime = 0;
    Begin(0);
    auto next = Circle().NextPosition;

    Run(4);
    EXPECT_EQ(Circle().CurrentIteration, 1);
    EXPECT_EQ(Circle().CurrentRadius, 140);
    EXPECT_EQ(Circle().CurrentPosition, next);
}

TEST_F(Zone, StaysWhereNobodyCouldStand)
{
    Scenario().LockDeathZoneStartPosition = true;
    Scenario().DeathZoneStartPosition = {100, 100};
    Begin(0);
    EXPECT_EQ(Circle().CurrentPosition, Vector2(100, 100));
    EXPECT_EQ(Circle().NextPosition, Vector2(100, 100));
}

TEST_F(Zone, HurtsOnceASecond)
{
    // a letter for each half second: in, on the edge, out
    const struct
    {
        std::string_view Way;
        int Hits;
    } cases[] = {{"iiiii", 0}, {"eeeee", 0}, {"ooooo", 3}, {"oiiii", 1}, {"ioioi", 2}};
    for (auto& c : cases)
    {
        Begin(1);
        auto fighter = AddFighter(0);
        Run();
        int hits = 0;
        for (char where : c.Way)
        {
            Put(fighter, Middle + Vector2(where == 'i' ? 229 : where == 'e' ? 230 : 230.01f, 0));
            for (int tick = 0; tick < TicksOf(0.5); ++tick)
            {
                auto before = HealthOf(fighter);
                Run();
                hits += HealthOf(fighter) < before;
            }
        }
        EXPECT_EQ(hits, c.Hits) << c.Way;
    }
}

TEST_F(Zone, ForgetsWhoStruckLongBefore)
{
    for (auto [seconds, isForgotten] : {std::pair(9.0, false), {11.0, true}})
    {
        Begin(2);
        auto victim = AddFighter(0), rival = AddFighter(1);
        Run();
        Entities().Set(victim, LastActingOnMe{rival, {}, {}, float(Clock::Now())});
        Run(TicksOf(seconds));
        Put(victim, Middle + Vector2(231, 0));
        Run(2);
        EXPECT_EQ(Entities().Get<LastActingOnMe>(victim).Value == Entity::Null, isForgotten) << seconds;
    }
}

}
