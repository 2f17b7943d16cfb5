/*
 * Checks when two triggers fire and what they hand to their callback, by stepping an emitter
 * through its updates and by making a timer overdue by hand.
 */
#include "battle/foundation/components/trigger_components.h"

using namespace Mechanic::Battle::Impl::Shared::Component::Trigger;

TEST(ConeSpreadEmitter, FansItsShotsOut)
{
    using enum ConeSpreadEmitter::Origin;
    struct
    {
        ConeSpreadEmitter::Origin Origin;
        // A cone of 60 starts at -30 or 30: 5 shots lie 60 / 4 = 15 apart, 4 shots 60 / 3 = 20.
        int Count;
        std::vector<std::vector<float>> Angles; // of each tick
    } cases[] = {
        {Left, 5, {{-30}, {-15}, {0}, {15}, {30}}},
        {Right, 3, {{30}, {0}, {-30}}},
        {Centre, 5, {{0}, {-15, 15}, {-30, 30}}},
        {Centre, 4, {{0}, {-20, 20}, {-40}}},
        {CentreLeftRight, 4, {{0}, {-20}, {20}, {-40}}},
        {Left, 1, {{-30}}},
        {Centre, 1, {{0}}},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        ConeSpreadEmitter emitter(c.Count, 60, 0.75f, c.Origin);
        std::vector<std::vector<float>> angles;
        // An update that returns false adds no row; the limit of ten stops an emitter that goes on
        // firing.
        while (!emitter.IsFinished() && angles.size() < 10)
            if (emitter.Update(0.5f))
                emitter.Fire([&, &tick = angles.emplace_back()](float angle) { return tick.push_back(angle), true; });
        EXPECT_EQ(angles, c.Angles);
    }
}

TEST(RepeaterTimer, FiresSeveralTimesInATickAtAHighRate)
{
    RepeaterTimer timer(0.5f, 10);
    timer.SecondsToFire = -1;
    timer.Fire([] { return true; });
    EXPECT_EQ(timer.Fired, 3);
    // ends with its effect
    timer.SecondsToFire = -1;
    timer.Fire([] { return false; });
    EXPECT_EQ(timer.Fired, 4);
}
