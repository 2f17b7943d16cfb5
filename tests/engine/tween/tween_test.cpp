/*
 * Checks tweens and sequences by moving one float, X, and reading it after frames of 0.1 s, so the
 * expected lists show the value frame by frame. Callbacks go into the shared event list, which
 * shows their order. Further tests tie tweens to nodes and their transforms, and the ease
 * functions are checked without a frame loop.
 */
#include "engine/tween/sequence.h"
#include "engine/tween/tween.h"
#include "tests/engine/scene/recorder.h"

#include <cmath>

namespace Lib::Engine
{

namespace
{

class TweenTest : public SceneTest
{
protected:
    TweenTest()
    {
        // Each test starts with a new tween step, and the one frame without time is used up here,
        // so that the first 0.1 s of a test counts in full.
        InstallTweenStep();
        RunFrame(0); // game time stands still in the first one
    }

    // drops what still moves X
    ~TweenTest() override { InstallTweenStep(); }

    Tween MoveX(float end, double seconds)
    {
        // The functions hold the fixture itself, so no tween may outlive it. Linear makes values
        // easy to work out: 40 in 0.4 s is 10 per frame.
        return TweenTo([this] { return X; }, [this](float x) { X = x; }, end, seconds).SetEase(Ease::Linear);
    }

    Delegate<void()> Noted(const char* what)
    {
        return [what] { events.emplace_back(what); };
    }

    Tween Watched(Tween tween)
    {
        return tween.OnPlay(Noted("play")).OnStep(Noted("step")).OnComplete(Noted("complete")).OnKill(Noted("kill"));
    }

    // X after so many frames of 0.1 s
    std::vector<int> Frames(int count)
    {
        std::vector<int> values;
        for (int i = 0; i < count; ++i)
        {
            RunFrame(0.1);
            // Rounded, so small errors of float sums don't show in the lists.
            values.push_back(static_cast<int>(std::lround(X)));
        }
        return values;
    }

    float X = 0;
};

using Values = std::vector<int>;

}

TEST_F(TweenTest, MovesInLoops)
{
    // The frame that lands on the end of a loop already shows the start of the next one, so a
    // restart reads 30, 0 and never 40 in between. After the last loop X stays at the end, and a
    // count of -1 goes on for good.
    struct
    {
        int Count;
        TweenLoops Kind;
        Values Expected;
    } cases[] = {
        {1, TweenLoops::Restart, {10, 20, 30, 40, 40, 40}},
        {2, TweenLoops::Restart, {10, 20, 30, 0, 10, 20, 30, 40, 40}},
        {2, TweenLoops::BackAndForth, {10, 20, 30, 40, 30, 20, 10, 0, 0}},
        {-1, TweenLoops::BackAndForth, {10, 20, 30, 40, 30, 20, 10, 0, 10, 20}},
    };
    for (auto& c : cases)
    {
        X = 0;
        auto tween = MoveX(40, 0.4).SetLoops(c.Count, c.Kind);
        EXPECT_EQ(Frames(static_cast<int>(c.Expected.size())), c.Expected) << c.Count;
        EXPECT_EQ(tween.IsActive(), c.Count < 0);
        // Also called on tweens that have already ended.
        tween.Kill();
    }
}

TEST_F(TweenTest, ASequencePlaysItsPartsInTime)
{
    // A part reads its start value when its turn comes: the second MoveX goes from 20 back to 0,
    // not from the 0 at the time it was made. Played backwards, a sequence also runs its pauses in
    // reverse, so the nested case reaches 0 at 0.5 s and waits until 0.6 s. An ease on the whole
    // bends the time of its parts: at a quarter, 40 * (1 - 0.75^2) = 17.5, which rounds to 18.
    struct
    {
        const char* What;
        std::function<Sequence()> Make;
        Values Expected;
    } cases[] = {
        {"parts in a row, the second from where the first ends",
         [&] { return MakeSequence().Append(MoveX(20, 0.2)).AppendInterval(0.1).Append(MoveX(0, 0.2)); },
         {10, 20, 20, 10, 0, 0}},
        {"nested, back and forth",
         [&] {
             auto inner = MakeSequence().Append(MoveX(20, 0.2));
             return MakeSequence().AppendInterval(0.1).Append(inner).SetLoops(2, TweenLoops::BackAndForth);
         },
         {0, 10, 20, 10, 0, 0, 0}},
        {"restarted with the pause before the start value",
         [&] { return MakeSequence().AppendInterval(0.2).Append(MoveX(20, 0.2)).SetLoops(2); },
         {0, 0, 10, 0, 0, 0, 10, 20}},
        {"a looping part",
         [&] {
             return MakeSequence().Append(MoveX(10, 0.1).SetLoops(2, TweenLoops::BackAndForth)).Append(MoveX(5, 0.1));
         },
         {10, 0, 5, 5}},
        {"its ease bends the whole", // 40 * (1 - (1 - t)^2)
         [&] { return MakeSequence().Append(MoveX(20, 0.2)).Append(MoveX(40, 0.2)).SetEase(Ease::OutQuad); },
         {18, 30, 38, 40}},
    };
    for (auto& c : cases)
    {
        X = 0;
        auto sequence = c.Make();
        EXPECT_EQ(Frames(static_cast<int>(c.Expected.size())), c.Expected) << c.What;
        EXPECT_FALSE(sequence.IsActive()) << c.What;
    }
}

TEST_F(TweenTest, CallbacksOfASequenceRunWhenTheyArePassed)
{
    auto sequence =
        MakeSequence().AppendCallback(Noted("start")).AppendInterval(0.1).AppendCallback(Noted("end")).SetLoops(2);
    sequence.OnStep(Noted("step"));
    Frames(1);
    // One loop lasts exactly one frame, so this frame also passes the start of the second loop.
    // The next frame has no loop after it and ends with the step.
    EXPECT_EQ(TakeEvents(), (Events{"start", "end", "step", "start"}));
    Frames(1);
    EXPECT_EQ(TakeEvents(), (Events{"end", "step"}));
}

TEST_F(TweenTest, ATweenWithoutTimeEndsInTheNextStep)
{
    auto tween = Watched(MoveX(5, 0));
    EXPECT_EQ(X, 0);
    // Nothing moves before the next step runs, so a value set in between is still overwritten with
    // the end value.
    X = 3;
    Frames(1);
    EXPECT_EQ(X, 5);
    EXPECT_EQ(TakeEvents(), (Events{"play", "step", "complete", "kill"}));
}

TEST_F(TweenTest, AKilledTweenStaysOrJumpsToItsEnd)
{
    // One frame brings X to 10. Completing jumps to 40 and reports step and complete, while the
    // silent form jumps and reports only the kill.
    struct
    {
        TweenEnd End;
        int X;
        Events Expected;
    } cases[] = {
        {TweenEnd::AsItStands, 10, {"kill"}},
        {TweenEnd::Complete, 40, {"step", "complete", "kill"}},
        {TweenEnd::CompleteSilently, 40, {"kill"}},
    };
    for (auto& c : cases)
    {
        X = 0;
        auto tween = Watched(MoveX(40, 0.4)).SetId("group");
        Frames(1);
        TakeEvents();
        // An id that matches nothing must leave the tween alone; otherwise the kill below would
        // find none.
        KillTweens("other", c.End);
        KillTweens("group", c.End);
        EXPECT_EQ(TakeEvents(), c.Expected);
        EXPECT_EQ(std::lround(X), c.X);
        EXPECT_EQ(Frames(1), Values{c.X});
    }
}

TEST_F(TweenTest, FollowsItsNode)
{
    auto& node = MakeNode("Node");
    MoveX(100, 1).LinkTo(node, WhenNodeIsOff::Pause);
    Frames(1);
    node.SetActive(false);
    EXPECT_EQ(Frames(2), (Values{10, 10}));
    node.SetActive(true);
    // The tween goes on from 10; the 0.2 s spent switched off are not made up for.
    EXPECT_EQ(Frames(2), (Values{20, 30}));

    // killed, although the node is on again in the same frame
    auto tween = MoveX(0, 1).LinkTo(node);
    node.SetActive(false);
    node.SetActive(true);
    Frames(1);
    EXPECT_FALSE(tween.IsActive());

    // ends with its object, without an error
    auto& transform = node.GetTransform();
    // Reads and writes through members of the transform, so it has to notice that the object is
    // gone before it calls them.
    auto moving = TweenTo(transform, &Transform::LocalPosition, &Transform::SetLocalPosition, {1, 0, 0}, 1);
    DestroyNow(node);
    Frames(1);
    EXPECT_FALSE(moving.IsActive());
}

TEST_F(TweenTest, TweensOfDifferentAxesShareAValue)
{
    auto& transform = MakeNode("Node").GetTransform();
    auto move = [&](Vector3 end, TweenOptions options) {
        return TweenTo(transform, &Transform::LocalPosition, &Transform::SetLocalPosition, end, 0.3, options)
            .SetEase(Ease::Linear);
    };
    transform.SetLocalPosition({1, 1, 1});
    // Only the named axis of the end value counts, so the nines elsewhere are ignored. If a tween
    // wrote the whole vector back from its own start, it would undo the other one.
    move({4, 9, 9}, {.Axis = TweenAxis::X});
    move({9, 9, 1}, {.Axis = TweenAxis::Y, .Snapping = true}).SetRelative();
    Frames(1);
    // After a third of the time x is 1 + 3 / 3 = 2. The relative y goes 9 up from 1, so it is at 1
    // + 9 / 3 = 4 and ends at 10.
    EXPECT_LT(glm::distance(transform.LocalPosition(), Vector3(2, 4, 1)), 1e-5f);
    Frames(2);
    EXPECT_EQ(transform.LocalPosition(), Vector3(4, 10, 1));
}

TEST_F(TweenTest, APunchEndsWhereItBegan)
{
    X = 7;
    TweenPunch([&] { return X; }, [&](float x) { X = x; }, 100, 1, 1);
    // The swing goes out in the given direction, then past the start to the other side, and is
    // back at 7 when the second is over.
    auto values = Frames(10);
    EXPECT_GT(values[2], 50);
    EXPECT_LT(values[6], 0);
    EXPECT_EQ(values[9], 7);
}

TEST(Ease, RunsFromZeroToOneWithoutTurningBack)
{
    // Walks the eases by number, so one placed after InOutCirc would not be checked.
    for (int i = 0; i <= static_cast<int>(Ease::InOutCirc); ++i)
    {
        auto ease = static_cast<Ease>(i);
        EXPECT_EQ(Eased(0, ease), 0);
        EXPECT_EQ(Eased(1, ease), 1);
        // Rounding in the sum can take t + 0.01 a hair beyond 1, so the functions have to hold
        // there too.
        for (double t = 0; t < 1; t += 0.01)
            EXPECT_LE(Eased(t, ease), Eased(t + 0.01, ease)) << i << " at " << t;
    }
    // OutQuad at one half is 1 - 0.5^2 = 0.75, and three quarters of the way from 10 to 20 is
    // 17.5.
    EXPECT_FLOAT_EQ(EasedValue(10, 20, 0.5f, Ease::OutQuad), 17.5f);
    // In the first half the curve is 4 * t^3, here 4 * 0.015625.
    EXPECT_DOUBLE_EQ(Eased(0.25, Ease::InOutCubic), 0.0625);
}

}
