#include "engine/loop/frame_loop.h"

#include "engine/base/process.h"
#include "engine/base/release_later.h"
#include "engine/base/settings_store.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/fiber.h"
#include "engine/loop/posted_work.h"
#include "engine/loop/task.h"
#include "tests/support/recorded_log.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace
{

using namespace Lib::Engine;

class FrameLoopTest : public testing::Test
{
protected:
    void SetUp() override
    {
        std::filesystem::create_directories(Settings.parent_path());
        SettingsStore::SetInstance(std::make_unique<SettingsStore>(Settings));
        ResetLoop();
    }

    void TearDown() override
    {
        ResetLoop();
        SettingsStore::SetInstance(nullptr);
        std::filesystem::remove_all(Settings.parent_path());
    }

    auto Write(std::string name)
    {
        return [this, name] { Trace += name + " "; };
    }

    // as a battle world joins: its simulation last, its presentation first
    void AddWorld(const std::string& name)
    {
        auto loop = CurrentLoop();
        loop.Phase(PhaseKind::Initialization).Steps.push_back({StepKind::WorldInitialization, Write(name + ".init")});
        loop.Phase(PhaseKind::FixedUpdate).Steps.push_back({StepKind::WorldSimulation, Write(name + ".tick")});
        auto& late = loop.Phase(PhaseKind::PreLateUpdate).Steps;
        late.insert(late.begin(), {StepKind::WorldPresentation, Write(name + ".show")});
        InstallLoop(loop);
    }

    std::string Frame(double duration)
    {
        Trace.clear();
        RunFrame(duration);
        return Trace;
    }

    const std::filesystem::path Settings =
        std::filesystem::path(testing::TempDir()) / ("frame_loop_test." + std::to_string(getpid())) / "settings";
    std::string Trace;
};

TEST_F(FrameLoopTest, RunsEachFrameInOneOrder)
{
    AddWorld("a");
    AddWorld("b");
    SetStepWork(StepKind::SystemEvents, Write("events"));
    SetStepWork(StepKind::PendingStarts, Write("starts"));
    SetStepWork(StepKind::BehaviourUpdates, Write("updates"));
    SetStepWork(StepKind::LateUpdates, Write("late"));
    SetStepWork(StepKind::Drawing, Write("draw"));

    StartFiber(ProcessHost(), [this]() -> Fiber {
        while (true)
        {
            co_await NextFrame();
            Trace += "fiber ";
        }
    });
    RunTask([this]() -> Task<> {
        while (true)
        {
            co_await NextFrame();
            Trace += "task ";
            co_await EndOfFrame();
            Trace += "end ";
        }
    }).Forget();
    PostToMain(Write("posted"));

    const std::string begin = "a.init b.init ";
    const std::string rest = "events starts starts updates fiber task b.show a.show starts late draw end ";
    EXPECT_EQ(Frame(0), begin + "posted " + rest);
    EXPECT_EQ(Frame(0.066), begin + "events starts a.tick b.tick " + rest.substr(14));
    EXPECT_EQ(Frame(0.198), begin + "events starts a.tick b.tick a.tick b.tick a.tick b.tick " + rest.substr(14));
}

TEST_F(FrameLoopTest, KeepsEveryEditOfOneFrameForTheNext)
{
    SetStepWork(StepKind::BehaviourUpdates, [this] {
        if (Clock::FrameNumber() == 1)
        {
            AddWorld("a");
            AddWorld("b");
        }
    });
    EXPECT_EQ(Frame(0), "");
    EXPECT_EQ(Frame(0.066), "a.init b.init a.tick b.tick b.show a.show ");
}

TEST_F(FrameLoopTest, GoesOnAfterAFailingStep)
{
    RecordedLog log;
    SetStepWork(StepKind::BehaviourUpdates, [] { throw Error("broken"); });
    SetStepWork(StepKind::LateUpdates, Write("late"));
    EXPECT_EQ(Frame(0), "late ");
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"Exception: broken"});
}

TEST_F(FrameLoopTest, LosesNoTickAfterThirtyDays)
{
    Clock::SetLargestFrameStep(3600);
    RunFrame(0);
    for (int hour = 0; hour < 30 * 24; hour++)
        RunFrame(3600);
    Clock::SetLargestFrameStep(0.198);

    auto loop = CurrentLoop();
    int ticks = 0;
    double last = 0;
    loop.Phase(PhaseKind::FixedUpdate).Steps.push_back({StepKind::WorldSimulation, [&] {
                                                            if (ticks > 0)
                                                                EXPECT_NEAR(Clock::Now() - last, 0.066, 1e-8);
                                                            last = Clock::Now();
                                                            ticks++;
                                                        }});
    InstallLoop(loop);

    for (int frame = 0; frame < 2000; frame++)
        RunFrame(0.033);
    EXPECT_EQ(ticks, 1000);
}

TEST_F(FrameLoopTest, CutsAndScalesGameTimeOnly)
{
    struct
    {
        double Duration, Scale, Delta, UnscaledDelta;
        int Ticks;
    } frames[] = {
        {5, 1, 0, 0, 0}, // nothing came before the first frame
        {5, 1, 0.198, 5, 3}, {0.1, 0, 0, 0.1, 0}, {0.066, 0.5, 0.033, 0.066, 0}, {0.066, 0.5, 0.033, 0.066, 1},
    };
    int ticks = 0;
    auto loop = CurrentLoop();
    loop.Phase(PhaseKind::FixedUpdate).Steps.push_back({StepKind::WorldSimulation, [&] { ticks++; }});
    InstallLoop(loop);

    for (auto& frame : frames)
    {
        ticks = 0;
        Clock::SetTimeScale(frame.Scale);
        RunFrame(frame.Duration);
        EXPECT_DOUBLE_EQ(Clock::Delta(), frame.Delta);
        EXPECT_DOUBLE_EQ(Clock::UnscaledDelta(), frame.UnscaledDelta);
        EXPECT_EQ(ticks, frame.Ticks);
    }
}

TEST_F(FrameLoopTest, PausesPhonesOnly)
{
    auto before = Platform();
    for (auto kind : {PlatformKind::Standalone, PlatformKind::Phone})
    {
        ResetLoop();
        SetPlatform(kind);
        FocusChanged().Add([this](bool isFocused) { Trace += isFocused ? "focused " : "unfocused "; });
        PauseChanged().Add([this](bool isPaused) { Trace += isPaused ? "paused " : "resumed "; });
        SetStepWork(StepKind::BehaviourUpdates, Write("update"));
        Frame(0);

        bool isPhone = kind == PlatformKind::Phone;
        ReportHidden(true);
        ReportFocus(false);
        EXPECT_EQ(Frame(0.01), isPhone ? "unfocused paused update " : "unfocused update ");
        EXPECT_EQ(Frame(10), isPhone ? "" : "update ");

        // the window is heard while nothing else runs
        SetStepWork(StepKind::SystemEvents, [] {
            ReportHidden(false);
            ReportFocus(true);
        });
        EXPECT_EQ(Frame(10), isPhone ? "resumed focused update " : "focused update ");
        EXPECT_DOUBLE_EQ(Clock::UnscaledDelta(), isPhone ? 20 : 10);
        EXPECT_DOUBLE_EQ(Clock::Delta(), 0.198);
    }
    SetPlatform(before);
}

TEST_F(FrameLoopTest, EndsInOrder)
{

    struct Local
    {
        std::string& Trace;
        std::string Name;
        ~Local() { Trace += Name + " "; }
    };
    for (std::string name : {"older", "newer"})
        RunTask([this, name]() -> Task<> {
            Local local{Trace, name};
            co_await RunTask([]() -> Task<> { co_await NextFrame(); });
            co_await Frames(1000);
            Trace += "never ";
        }).Forget();

    SetStepWork(StepKind::QuitCallbacks, Write("callbacks"));
    Quitting().Add(Write("quitting"));
    SetStepWork(StepKind::DestroyScenes, [this] {
        Trace += "scenes ";
        SettingsStore::Instance().Set("last", "words");
    });
    SetStepWork(StepKind::BehaviourUpdates, [] {
        if (Clock::FrameNumber() == 3)
        {
            RequestQuit(0);
            RequestQuit(7);
            RequestQuit(8);
        }
    });
    SetStepWork(StepKind::EndOfFrame, Write("frame"));

    EXPECT_EQ(RunLoop(), 7);
    EXPECT_EQ(Trace, "frame frame frame callbacks quitting scenes newer older ");
    EXPECT_EQ(SettingsStore(Settings).Get("last", ""), "words");
}

TEST_F(FrameLoopTest, AHurriedFrameFollowsWithoutAPause)
{
    SetVerticalSyncCount(0);
    SetTargetFrameRate(1);
    SetStepWork(StepKind::BehaviourUpdates, [] {
        HurryNextFrame();
        if (Clock::FrameNumber() == 60)
            RequestQuit();
    });
    const double start = Clock::RealNow();
    RunLoop();
    EXPECT_LT(Clock::RealNow() - start, 30);
}

}
