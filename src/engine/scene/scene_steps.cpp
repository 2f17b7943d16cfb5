#include "engine/scene/scene_steps.h"

#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/scene_loading.h"

namespace Lib::Engine
{

void InstallSceneSteps()
{
    SetStepWork(StepKind::AssetOperations, &RunSceneOperations);
    SetStepWork(StepKind::PendingStarts, &LifeCycle::RunStarts);
    SetStepWork(StepKind::BehaviourUpdates, &LifeCycle::RunUpdates);
    SetStepWork(StepKind::LateUpdates, &LifeCycle::RunLateUpdates);
    SetStepWork(StepKind::PendingDestructions, &RunDestructions);
    SetStepWork(StepKind::QuitCallbacks, &LifeCycle::SendQuitting);
    SetStepWork(StepKind::DestroyScenes, &DestroyAllScenes);
    PauseChanged().Add(&LifeCycle::SendPaused);
    FocusChanged().Add(&LifeCycle::SendFocus);
}

}
