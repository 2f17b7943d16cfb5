/*
 * Ties scenes and nodes to the frame loop: steps get a function to run, and the pause and focus
 * events get a listener. The functions take no scene or node, so they work on shared state such as
 * SceneList and the queue of awaited ends.
 */
#include "engine/scene/scene_steps.h"

#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/frame_calls.h"
#include "engine/scene/scene_loading.h"

namespace Lib::Engine
{

void InstallSceneSteps()
{
    SetStepWork(StepKind::AssetOperations, &RunAssetOperations);
    SetStepWork(StepKind::PendingStarts, &FrameCalls::RunStarts);
    SetStepWork(StepKind::BehaviourUpdates, &FrameCalls::RunUpdates);
    SetStepWork(StepKind::LateUpdates, &FrameCalls::RunLateUpdates);
    SetStepWork(StepKind::PendingDestructions, &RunDestructions);
    SetStepWork(StepKind::QuitCallbacks, &FrameCalls::SendQuitting);
    SetStepWork(StepKind::DestroyScenes, &DestroyAllScenes);
    PauseChanged().Add(&FrameCalls::SendPaused);
    FocusChanged().Add(&FrameCalls::SendFocus);
}

}
