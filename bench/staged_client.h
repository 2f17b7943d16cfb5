#pragma once

#include "app/client/client_app.h"
#include "bench/bar.h"
#include "engine/base/folders.h"
#include "engine/base/process.h"
#include "engine/base/random.h"
#include "engine/device/screen.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/graphics.h"
#include "engine/scene/scene_loading.h"
#include "start_up.h"
#include "tests/support/rehearsal/stage.h"

// The real client off the screen, at 1280 x 720 and without a meta server, for benchmarks that stage battles for it.
// Every frame has the same game time, however long it takes.
class StagedClient
{
public:
    // Of a frame until it is drawn, without the steps in which the server works.
    struct Cost
    {
        double Passed = 0;      // seconds, as all times
        double Processor = 0;   // of all cores
        double Thread = 0;      // of the main thread
        double OnIdleCores = 0; // what would pass if nobody else used the machine
        double Allocations = 0;
    };

    explicit StagedClient(double frameSeconds) : _frameSeconds(frameSeconds) {}

    void Start(double (*allocationsSoFar)())
    {
        using namespace Lib::Engine;
        _allocationsSoFar = allocationsSoFar;
        auto folders = CurrentFolders();
        folders.Content = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "data";
        SetFolders(folders);

        static char name[] = "bench", offline[] = "-disableMeta";
        static char* arguments[] = {name, offline};
        SetPlatform(PlatformKind::Phone);
        StartProgram(2, arguments, GraphicsMode::OffScreen);
        Screen::Width = Screen::FirstWidth;
        Screen::Height = Screen::FirstHeight;
        Random::Reseed(1);
        StartGameContent();
        LoadScene(BootScene, SceneMode::Single);
        Await(Rehearsal::Stage::ObstacleToOpening);
    }

    std::unique_ptr<Rehearsal::Stage> OpenStage(const Rehearsal::Plan& plan)
    {
        auto stage = std::make_unique<Rehearsal::Stage>(plan);
        Await([&] { return stage->Obstacle(); });
        if (!std::exchange(_leavesOutServer, true))
            LeaveOutServer();
        return stage;
    }

    void LeaveBattle()
    {
        Rehearsal::Stage::Leave();
        Await(Rehearsal::Stage::ObstacleToOpening);
    }

    Cost Frame()
    {
        _cost = {};
        Count(-1);
        Lib::Engine::RunFrame(_frameSeconds);
        Lib::Engine::FinishDrawing();
        Count(1);
        _cost.OnIdleCores = SecondsOnIdleCores(_cost.Thread, _cost.Processor - _cost.Thread);
        return _cost;
    }

    static void Quit()
    {
        Lib::Engine::RequestQuit();
        Lib::Engine::RunLoop();
    }

private:
    void Await(const std::function<std::string()>& obstacle)
    {
        for (const double end = ProcessorSeconds() + 300; !obstacle().empty(); Frame())
            if (ProcessorSeconds() > end)
                throw Lib::Engine::TimeoutError(obstacle());
    }

    // -1 begins a stretch that counts, 1 ends it
    void Count(double sign)
    {
        _cost.Passed += sign * SecondsOf(CLOCK_MONOTONIC);
        _cost.Processor += sign * ProcessorSeconds();
        _cost.Thread += sign * ThreadSeconds();
        _cost.Allocations += sign * _allocationsSoFar();
    }

    // It ticks in the fixed steps, and the stage is a fiber.
    void LeaveOutServer()
    {
        using namespace Lib::Engine;
        const LoopStep pause{StepKind::PendingStarts, [this] { Count(1); }};
        const LoopStep resume{StepKind::PendingStarts, [this] { Count(-1); }};

        auto loop = CurrentLoop();
        auto& fixed = loop.Phase(PhaseKind::FixedUpdate).Steps;
        fixed.insert(fixed.begin(), pause);
        fixed.push_back(resume);
        auto& update = loop.Phase(PhaseKind::Update).Steps;
        const auto fibers = update.insert(std::ranges::find(update, StepKind::Fibers, &LoopStep::Kind), pause);
        update.insert(fibers + 2, resume);
        InstallLoop(std::move(loop));
    }

    const double _frameSeconds;
    double (*_allocationsSoFar)() = nullptr;
    Cost _cost;
    bool _leavesOutServer = false;
};
