/*
 * Checks when fibers wait, go on and end, and that their locals are destroyed exactly once. A test
 * starts fibers on a Host, steps the loop with RunFrame and compares the marks that the fibers
 * leave in Trace, from their statements or from destructors. A fiber runs at once up to its first
 * wait and is bound to its host: stopping the host's fibers, deactivating the host or destroying
 * it ends them.
 */
#include "engine/loop/fiber.h"

#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/task.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace
{

using namespace Lib::Engine;

struct Host : FiberHost
{
    bool IsActive = true;
    bool CanRunFibers() const override { return IsActive; }

    void Deactivate()
    {
        // The flag must change first: StopFibers destroys locals, and one of them may try to start
        // a new fiber, which the host has to refuse by then.
        IsActive = false;
        StopFibers();
    }
};

class FiberTest : public testing::Test
{
protected:
    void SetUp() override { ResetLoop(); }

    // Marks its own destruction, so the trace shows the order in which a routine's locals end.
    struct Local
    {
        std::string& Trace;
        std::string Name;
        ~Local() { Trace += "~" + Name + " "; }
    };

    // Waits one frame, then fails or begins a wait so long that no test gets past it.
    Fiber Inner(bool fails)
    {
        Local local{Trace, "inner"};
        co_await NextFrame();
        if (fails)
            throw Error("inner failed");
        co_await Seconds(1000);
        Trace += "never ";
    }

    Fiber Outer(bool innerFails)
    {
        Local first{Trace, "first"};
        Local second{Trace, "second"};
        // When Inner fails or is stopped, Outer ends here as well. The locals go from the inside
        // out: inner, second, first.
        co_await Inner(innerFails);
        Trace += "never ";
    }

    std::string Trace;
    std::unique_ptr<Host> TheHost = std::make_unique<Host>();
};

TEST_F(FiberTest, EndsEachLocalOnceHoweverItEnds)
{
    struct
    {
        const char* Name;
        bool InnerFails;
        std::function<void(FiberHandle)> End;
        std::string Expected = "~inner ~second ~first ";
    } cases[] = {
        {"stopped", false, [](FiberHandle fiber) { fiber.Stop(); }},
        {"stopped twice", false, [](FiberHandle fiber) { fiber.Stop(), fiber.Stop(); }},
        {"host stops its fibers", false, [this](FiberHandle) { TheHost->StopFibers(); }},
        {"host deactivated", false, [this](FiberHandle) { TheHost->Deactivate(); }},
        {"host destroyed", false, [this](FiberHandle) { TheHost.reset(); }},
        {"nested one fails", true, [](FiberHandle) { RunFrame(0); }},
        {"goes on", false, [](FiberHandle) { RunFrame(0); }, ""},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        Trace.clear();
        TheHost = std::make_unique<Host>();
        auto fiber = StartFiber(*TheHost, Outer(c.InnerFails));
        // Takes Inner past its first wait, to the long one or to its failure. No time passes in
        // these frames, so the long wait cannot end by itself.
        RunFrame(0);
        c.End(fiber);
        // A further frame must add nothing to the trace of a fiber that has ended.
        RunFrame(0);

        EXPECT_EQ(Trace, c.Expected) << c.Name;
        EXPECT_EQ(fiber.IsRunning(), c.Expected.empty()) << c.Name;
        // Being stopped is silent; only the failure is logged, once for the whole nest.
        EXPECT_EQ(log.Lines().size(), c.InnerFails ? 1u : 0u) << c.Name;
        // The handle stays true after the end and even after the host is gone; IsRunning tells
        // whether the fiber still goes on.
        EXPECT_TRUE(fiber);
    }
}

// A fiber may end itself in many ways while it runs; each time it reaches its next wait and no further.
TEST_F(FiberTest, StopsItselfAtItsNextWait)
{
    FiberHandle self;
    std::function<void()> ways[] = {
        [&] { self.Stop(); },
        [&] { TheHost->Deactivate(); },
        [&] { TheHost.reset(); },
    };
    for (auto& stop : ways)
        for (bool inCondition : {false, true})
        {
            Trace.clear();
            TheHost = std::make_unique<Host>();
            self = StartFiber(*TheHost, [&]() -> Fiber {
                Local local{Trace, "local"};
                // StartFiber returns at this wait, so self is set before the first way uses it.
                co_await NextFrame();
                if (inCondition)
                    co_await Until([&] { return stop(), true; });
                stop();
                Trace += "on ";
                // Would go on at once in a running fiber, since the condition is already met; a
                // stopped one ends here.
                co_await Until([] { return true; });
                Trace += "never ";
            });
            RunFrame(0);
            EXPECT_EQ(Trace, inCondition ? "~local " : "on ~local ");
            EXPECT_FALSE(self.IsRunning());
        }
}

TEST_F(FiberTest, StartsNothingOnAHostThatTurnsInactive)
{
    RecordedLog log;
    struct Restart
    {
        FiberHost& Host;
        std::string& Trace;
        ~Restart()
        {
            // The handle becomes a bool: false if the host refused the fiber.
            bool isStarted(StartFiber(Host, []() -> Fiber { co_await NextFrame(); }));
            Trace += isStarted ? "restarted " : "refused ";
        }
    };
    StartFiber(*TheHost, [&]() -> Fiber {
        Restart local{*TheHost, Trace};
        co_await NextFrame();
    });
    // Destroys the waiting fiber, and its local then tries to start another on the same host. The
    // refusal leaves one line in the log.
    TheHost->Deactivate();
    EXPECT_EQ(Trace, "refused ");
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(FiberTest, WaitsEndInTheirFrame)
{
    struct Countdown
    {
        int Left;
        // True while steps are left. Countdown{2} answers true in frames 1 and 2 and false in
        // frame 3, where the wait ends.
        bool Advance() { return Left-- > 0; }
    };
    // Frame n begins at (n - 1) * 0.1 s of real time, so 0.1 s are over in frame 2. Game time runs
    // at half that speed, 0, 0.05, 0.1, and gets there in frame 3.
    struct
    {
        const char* Name;
        std::function<Fiber()> Wait;
        std::int64_t EndsIn; // frames of 0.1 s, started in frame 1 at 0 s
    } cases[] = {
        {"next frame", []() -> Fiber { co_await NextFrame(); }, 2},
        {"three frames", []() -> Fiber { co_await Frames(3); }, 4},
        {"no time", []() -> Fiber { co_await Seconds(0); }, 2},
        {"game time", []() -> Fiber { co_await Seconds(0.1); }, 3}, // the time scale is one half
        {"real time", []() -> Fiber { co_await RealSeconds(0.1); }, 2},
        {"end of frame", []() -> Fiber { co_await EndOfFrame(); }, 1},
        {"two ends of frames", []() -> Fiber { co_await EndOfFrame(), co_await EndOfFrame(); }, 2},
        {"met condition", []() -> Fiber { co_await Until([] { return true; }); }, 1},
        {"condition", []() -> Fiber { co_await Until([] { return Clock::FrameNumber() == 3; }); }, 3},
        {"stepped object", []() -> Fiber { co_await Stepped(Countdown{2}); }, 3},
        {"nested", []() -> Fiber { co_await []() -> Fiber { co_await NextFrame(); }(); }, 2},
    };
    for (auto& c : cases)
    {
        ResetLoop();
        Clock::SetTimeScale(0.5);
        // Stays 0 if the wait never ends, which matches no case.
        std::int64_t ended = 0;
        SetStepWork(StepKind::BehaviourUpdates, [&] {
            // The work is called in each frame, but the fiber must start once, inside frame 1, for
            // the numbers in the table to hold.
            if (Clock::FrameNumber() == 1)
                StartFiber(*TheHost, [&]() -> Fiber {
                    co_await c.Wait();
                    ended = Clock::FrameNumber();
                });
        });
        // Enough for the longest wait, which ends in frame 4.
        for (int frame = 0; frame < 6; frame++)
            RunFrame(0.1);
        EXPECT_EQ(ended, c.EndsIn) << c.Name;
    }
}

TEST_F(FiberTest, GoesOnInTheOrderOfTheWaits)
{
    // The routine holds copies of name and frames, since it goes on long after this call has
    // returned.
    auto wait = [this](std::string name, int frames) {
        return [this, name, frames]() -> Fiber {
            co_await Frames(frames);
            Trace += name;
            co_await NextFrame();
            Trace += name;
        };
    };
    StartFiber(*TheHost, wait("a", 2));
    StartFiber(*TheHost, wait("b", 1));
    auto stopped = StartFiber(*TheHost, wait("c", 1));
    StartFiber(*TheHost, wait("d", 1));
    stopped.Stop();
    RunFrame(0);
    RunFrame(0);
    RunFrame(0);
    // Frame 1 gives "bd", as c was stopped. In frame 2, a comes first because its wait is older
    // than the new ones of b and d, which gives "abd". Frame 3 ends with "a".
    EXPECT_EQ(Trace, "bdabda");
}

TEST_F(FiberTest, RefusesTheCallOfALambdaWithCaptures)
{
    int count = 0;
    auto routine = [&count]() -> Fiber {
        co_await NextFrame();
        count++;
    };
    // Calling the lambda here gives a fiber that only refers to the captures and might outlive
    // them, so it is refused. Passing the lambda itself lets StartFiber keep it for as long as the
    // fiber needs it.
    EXPECT_THROW(StartFiber(*TheHost, routine()), ArgumentError);
    StartFiber(*TheHost, routine);
    RunFrame(0);
    EXPECT_EQ(count, 1);
}

// What a routine may take; these rules are checked by the compiler.
static_assert(AreSafeParameters<>);
// Values are copied into the routine, and a plain reference cannot bind to a temporary.
static_assert(AreSafeParameters<std::string, int, Host&>);
static_assert(AreSafeParameters<const Host&, std::string>); // a const member function
// A const reference may bind to a temporary that is gone after the first wait.
static_assert(!AreSafeParameters<const std::string&>);
// A const reference to a Host passes only in first place, where it may be the object of a member
// function.
static_assert(!AreSafeParameters<Host&, const Host&>);
static_assert(!AreSafeParameters<Host&, std::string&&>);
// A view is passed by value, but the text behind it is not copied.
static_assert(!AreSafeParameters<std::string_view>);

}
