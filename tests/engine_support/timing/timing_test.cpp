#include "engine_support/timing/fiber_delayed_executor.h"
#include "engine_support/timing/glidex_extension.h"
#include "engine_support/timing/time_sliced_updater.h"
#include "engine_support/timing/utility.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "tests/engine_support/support_test.h"

namespace Lib::Engine
{

namespace
{

using TimingTest = SupportTest;

}

TEST_F(TimingTest, UpdatesAreSpreadOverThePeriod)
{
    std::vector<std::string> updates;
    bool needsUpdate = true;
    TimeSlicedUpdater<int> updater(
        1, [&](int item) { updates.push_back(Format("{0} at {1}", item, std::round(Clock::Now() * 1000) / 1000)); },
        [&](int) { return needsUpdate; });

    const int items[] = {0, 1, 2, 3};
    auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i)
        {
            RunFrame(0.125);
            updater.Update(items);
        }
        return std::exchange(updates, {});
    };
    EXPECT_EQ(run(12), (Events{"1 at 0.25", "2 at 0.5", "3 at 0.75", "0 at 1", "1 at 1.25", "2 at 1.5"}));

    // what was passed over is due at once, and then keeps its phase
    needsUpdate = false;
    run(8);
    needsUpdate = true;
    EXPECT_EQ(run(2), (Events{"0 at 2.625", "1 at 2.625", "2 at 2.625", "3 at 2.625", "3 at 2.75"}));
}

TEST_F(TimingTest, ADelayedActionCanBeCancelled)
{
    auto& executor = Utils::FiberDelayedExecutor::CreatePermanentInstance();
    int runs = 0;
    auto run = [&] { runs++; };
    auto first = executor.Execute(run, TimeSpan::FromSeconds(0.15));
    auto second = executor.Execute(run, TimeSpan::FromSeconds(0.15));
    EXPECT_NE(first, second);
    executor.Cancel(first);
    RunFrame(0.1);
    EXPECT_EQ(runs, 0);
    RunFrame(0.1);
    EXPECT_EQ(runs, 1);
    executor.Cancel(second);
}

TEST_F(TimingTest, AWeakTweenLeavesOtherCallbacksAlone)
{
    float value = 0;
    auto move = [&](const char* what) {
        return TweenTo([&] { return value; }, [&](float x) { value = x; }, 1, 1).OnKill([what] {
            events.emplace_back(what);
        });
    };
    auto first = move("first"), second = move("second");
    WeakTweenPtr<> held(first);
    held.SetTween(second);
    first.Kill();
    EXPECT_EQ(TakeEvents(), Events{"first"});
    EXPECT_EQ(held.Tween(), second);

    held.Kill(true);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(TakeEvents(), Events{"second"});
    EXPECT_FALSE(held.Tween().IsActive());
}

TEST_F(TimingTest, AFiberWaitsForTheEndOfATween)
{
    auto& node = MakeNode("Panel");
    auto group = node.AddComponent<CanvasGroup>();
    StartFiber(ProcessHost(), [&]() -> Fiber {
        co_await TweenTo(*group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0.0f, 0.2);
        node.SetActive(false);
    });
    RunFrame(0.1);
    EXPECT_FLOAT_EQ(group->Alpha(), 0.25f);
    RunFrame(0.1);
    EXPECT_TRUE(node.IsActive());
    RunFrame(0.1);
    EXPECT_FALSE(node.IsActive());
}

TEST_F(TimingTest, AJumpEndsAtItsEndOnAllAxes)
{
    struct
    {
        int Jumps;
        TweenAxis Axis;
        Vector3 Highest;
    } cases[] = {
        {0, TweenAxis::Y, {2, 8, 4}},
        {1, TweenAxis::X, {7, 3, 4}},
        {1, TweenAxis::Z, {2, 3, 9}},
    };
    for (auto& c : cases)
    {
        auto& transform = MakeNode("Jumper").GetTransform();
        transform.SetLocalPosition({1, 1, 1});
        auto jump = GlidexExtension::DOJump(transform, {2, 3, 4}, 5, c.Jumps, 1, c.Axis).SetEase(Ease::Linear);
        Vector3 highest(0);
        while (jump.IsActive())
        {
            RunFrame(0.05);
            highest = glm::max(highest, transform.Position());
        }
        EXPECT_LT(glm::distance(transform.Position(), Vector3(2, 3, 4)), 1e-4f) << glm::length(transform.Position());
        EXPECT_LT(glm::distance(highest, c.Highest), 1.0f) << highest.x << " " << highest.y << " " << highest.z;
    }
}

TEST_F(TimingTest, ATimerReportsItsWholeDurationOnce)
{
    std::vector<float> reports;
    auto note = [&](float seconds) { reports.push_back(seconds); };
    StartFiber(ProcessHost(), Utils::Utility::StartTimerWithGivenStartProgress(2, 1, note, 3));
    EXPECT_EQ(reports, std::vector{2.0f});

    reports.clear();
    Utils::Utility::StartTimerWithProgress(0.2f, note).Forget();
    EXPECT_TRUE(reports.empty());
    for (int i = 0; i < 4; ++i)
        RunFrame(0.15);
    EXPECT_EQ(reports, (std::vector{0.75f, 1.5f}));
}

}
