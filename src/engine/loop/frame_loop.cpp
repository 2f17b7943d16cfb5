/*
 * Drives the program one frame at a time: RunFrame moves the frame clock on, then walks the phases
 * of the installed loop and runs their steps in order. A step with an action calls it; one without
 * runs the work that upper layers registered for its kind, then the loop's own, such as posted
 * work, fibers or tasks. The installed loop, the table of registered work and the in-frame flag
 * are shared without a lock, so they belong to the main thread.
 */
#include "engine/loop/frame_loop.h"

#include "engine/base/error.h"
#include "engine/base/process.h"
#include "engine/base/release_later.h"
#include "engine/loop/application.h"
#include "engine/loop/fiber.h"
#include "engine/loop/frame_clock.h"
#include "engine/loop/guard.h"
#include "engine/loop/loop_state.h"
#include "engine/loop/posted_work.h"
#include "engine/loop/streams/timers.h"
#include "engine/loop/task.h"
#include "engine/loop/wait_list.h"

#include <algorithm>
#include <array>
#include <cassert>
#include <memory>

namespace Lib::Engine
{
namespace
{

// Gives the pointer by reference so that InstallLoop can replace it; the first use fills it with
// the default loop.
std::shared_ptr<const FrameLoop>& InstalledLoop()
{
    static auto loop = std::make_shared<const FrameLoop>(DefaultLoop());
    return loop;
}

std::array<Delegate<void()>, static_cast<std::size_t>(StepKind::Count)>& StepWork()
{
    static std::array<Delegate<void()>, static_cast<std::size_t>(StepKind::Count)> work;
    return work;
}

bool isInFrame = false;

void RunInstalledWork(StepKind kind)
{
    // at() throws for StepKind::Count, which has no slot. A kind without installed work holds an
    // empty delegate and is skipped.
    if (auto& work = StepWork().at(static_cast<std::size_t>(kind)))
        Guard(nullptr, work);
}

void RunOwnWork(StepKind kind)
{
    switch (kind)
    {
    case StepKind::PostedWork:
        return RunPostedWork();
    case StepKind::SystemEvents:
        return RaiseApplicationEvents();
    case StepKind::Fibers:
        return fiberWaits.Run();
    case StepKind::Tasks:
        taskWaits.Run();
        return RunContinuations();
    case StepKind::StreamTimers:
        return RunStreamTimers();
    case StepKind::PendingDestructions:
        return DestroyReleased();
    case StepKind::EndOfFrame:
        // first the waits: one that begins in the rest of this step means the next frame
        endOfFrameWaits.Run();
        return RunContinuations();
    default:
        return;
    }
}

void RunSteps(const LoopPhase& phase)
{
    for (auto& step : phase.Steps)
    {
        // An action replaces the work of its kind: a PostedWork step with an action would leave
        // the posted list alone. Each step is guarded by itself, so an error in one does not keep
        // the next from running.
        if (step.Action)
            Guard(nullptr, step.Action);
        else
            RunStepWork(step.Kind);
    }
}

}

LoopPhase& FrameLoop::Phase(PhaseKind kind)
{
    // Finds the first phase of that kind. The reference points into Phases, so do not keep it
    // across a change of that vector.
    auto phase = std::ranges::find(Phases, kind, &LoopPhase::Kind);
    if (phase == Phases.end())
        throw KeyNotFoundError("The frame loop has no such phase.");
    return *phase;
}

FrameLoop DefaultLoop()
{
    auto phase = [](PhaseKind kind, std::initializer_list<StepKind> steps) {
        LoopPhase result{kind, {}};
        for (auto step : steps)
            result.Steps.push_back({step, {}});
        return result;
    };

    using enum StepKind;
    return {{
        // Worlds decode here what the last frame received, before anything uses it.
        phase(PhaseKind::Initialization, {}),
        phase(PhaseKind::EarlyUpdate, {PostedWork, AssetOperations, SystemEvents, InvisibleRenderers,
                                       ClearIntermediateRenderers, PendingStarts}),
        phase(PhaseKind::FixedUpdate, {}),
        phase(PhaseKind::PreUpdate, {PointerEvents}),
        phase(PhaseKind::Update, {PendingStarts, BehaviourUpdates, Fibers, Tasks, StreamTimers, Tweens}),
        phase(PhaseKind::PreLateUpdate, {Animators, ParticlesBegin, PendingStarts, LateUpdates}),
        phase(PhaseKind::PostLateUpdate,
              {PendingDestructions, CanvasLayout, ParticlesEnd, Renderers, Audio, Drawing, EndOfFrame}),
    }};
}

FrameLoop CurrentLoop() { return *InstalledLoop(); }

void InstallLoop(FrameLoop loop)
{
    assert(IsMainThread());
    InstalledLoop() = std::make_shared<const FrameLoop>(std::move(loop));
}

void SetStepWork(StepKind kind, Delegate<void()> work)
{
    StepWork().at(static_cast<std::size_t>(kind)) = std::move(work);
}

void RunStepWork(StepKind kind)
{
    // The two halves are guarded apart, so the loop's own work runs even when the installed work
    // throws.
    RunInstalledWork(kind);
    Guard(nullptr, [&] { RunOwnWork(kind); });
}

void RunFrame(double duration)
{
    assert(IsMainThread());
    // A step that calls RunFrame gets this error; the Guard around the step catches it and the
    // outer frame goes on.
    if (isInFrame)
        throw InvalidOperationError("A frame cannot run inside another one.");
    isInFrame = true;

    auto& clock = CurrentFrameClock();
    // Counted before the pause check. A negative duration counts as zero, so -0.5 passes 0 ns and
    // time does not run backwards.
    clock.PassTime(std::max<std::int64_t>(0, ToNanoseconds(duration)));

    // a paused program only listens for the event that wakes it
    if (IsPaused())
        RunInstalledWork(StepKind::SystemEvents);

    // Asked after the events above: if they brought a window back, this same call goes on to run a
    // whole frame.
    if (!StaysPaused())
    {
        clock.BeginFrame();
        // A copy of the pointer keeps this loop alive and unchanged while a step installs another
        // one.
        auto loop = InstalledLoop();
        for (auto& phase : loop->Phases)
        {
            if (phase.Kind != PhaseKind::FixedUpdate)
                RunSteps(phase);
            else
                while (clock.BeginFixedStep())
                    RunSteps(phase);
        }
    }
    isInFrame = false;
}

void ResetLoop()
{
    ProcessHost().StopFibers();
    DropTasks();
    // Waits for running jobs and drops the finishes they post, so none of them reaches the first
    // frame after the reset.
    StopWorkers();
    ResetStreamTimers();
    DestroyReleased();
    StepWork() = {};
    InstallLoop(DefaultLoop());
    CurrentFrameClock() = {};
    ResetApplication();
}

}
