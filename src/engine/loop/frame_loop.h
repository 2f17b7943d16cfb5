#pragma once

#include "engine/base/delegate.h"

#include <vector>

// One frame is a list of phases, each a list of steps. The list is a value: battle worlds add their steps
// to a copy and install it, a server takes out what only a screen needs.

namespace Lib::Engine
{

enum class PhaseKind
{
    Initialization,
    EarlyUpdate,
    FixedUpdate, // runs as often as a whole fixed step fits into game time
    PreUpdate,
    Update,
    PreLateUpdate,
    PostLateUpdate
};

// In the order of the frame. PendingStarts stands in three phases.
enum class StepKind
{
    WorldInitialization,

    PostedWork,
    AssetOperations,
    SystemEvents, // also input: "pressed this frame" holds for the whole frame
    InvisibleRenderers,
    ClearIntermediateRenderers,
    PendingStarts,

    WorldSimulation,

    PointerEvents,

    BehaviourUpdates,
    Fibers,
    Tasks,
    StreamTimers,
    Tweens,

    WorldPresentation,
    Animators,
    ParticlesBegin,
    LateUpdates,

    PendingDestructions,
    CanvasLayout,
    ParticlesEnd, // before the cameras look for what they see
    Renderers,
    Audio,
    Drawing,
    EndOfFrame,

    // in no phase: these run once, when the program ends
    QuitCallbacks,
    DestroyScenes,

    Count
};

// A step with an action calls it. One without does the work of its kind.
struct LoopStep
{
    StepKind Kind;
    Delegate<void()> Action;
};

struct LoopPhase
{
    PhaseKind Kind;
    std::vector<LoopStep> Steps;
};

struct FrameLoop
{
    std::vector<LoopPhase> Phases;

    LoopPhase& Phase(PhaseKind kind);
};

// A copy of the loop installed last, also when it has not run yet.
FrameLoop CurrentLoop();

// All steps of a frame, without worlds.
FrameLoop DefaultLoop();

// Takes effect with the next frame: one in progress keeps the loop it began with. So a step that was taken
// out may be called once more, and must then do nothing.
void InstallLoop(FrameLoop loop);

// What steps of this kind do. Upper layers say so in one written place at start-up; the loop's own work
// (posted work, fibers, tasks, timers, releases) follows what is installed here.
void SetStepWork(StepKind kind, Delegate<void()> work);

// Runs one frame, `duration` seconds after the one before.
void RunFrame(double duration);

// The state before the first frame: the default loop without installed work, clocks at zero, no fibers,
// tasks, posted work, hooks or listeners of application events. Tests begin with it.
void ResetLoop();

}
