#include "server/tutorial/battle_tutorial_manager.h"

#include "engine/base/checked.h"
#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"
#include "telemetry/client/client_event_base.h"

namespace Mechanic::Battle::Tutorial
{

static void Report(const ABattleTutorialStage& stage, BattleTutorialManager::StepStatus status)
{
    if (BattleTutorialManager::ReportStep)
        BattleTutorialManager::ReportStep(stage.StageUID, status);
}

void BattleTutorialManager::FinishStage(const Stage* stage)
{
    if (!stage || stage != _currentStage.Value())
        return Lib::Engine::EngineLog::Error(Lib::Engine::Format(
            "Attempting to stop stage {0}, which is not currently active", stage ? stage->ToString() : ""));

    _nextStep.Cancel();
    if (_tutorialText)
        _tutorialText->Hide();
    _currentStage.SetValue(nullptr);
    Report(*stage, StepStatus::Finished);

    if (stage->DelayAfterTheStage > 0)
        _nextStep.After(stage->DelayAfterTheStage, [this] { StartNextStage(); });
    else
        StartNextStage();
}

void BattleTutorialManager::StartNextStage()
{
    if (++_currentStageId >= std::ssize(_stages))
    {
        _isTutorialFinished = true;
        return;
    }

    auto& stage = Lib::Engine::Deref(_stages[std::size_t(_currentStageId)].get());
    stage.StageEntitiesMarker = _currentStageId;
    _currentStage.SetValue(&stage);
    Show(stage);
    Report(stage, StepStatus::Started);
}

// A banner has the text in it.
void BattleTutorialManager::Show(const Stage& stage)
{
    if (auto* banner = dynamic_cast<const ShowBannerStage*>(&stage))
    {
        if (banner->Banner)
            banner->Banner->Show(*banner);
        else
            _nextStep.After(banner->AutoCloseTimeSeconds, [this, banner] { FinishStage(banner); });
    }
    else if (auto hint = stage.TutorialMessageLocalizationId(); _tutorialText && !hint.empty())
        _tutorialText->SetText(hint);
}

void BattleTutorialManager::OnDestroyed()
{
    _nextStep.Cancel();
    EngineSingleton::OnDestroyed();
}

void BattleTutorialManager::Describe(Lib::Engine::TypeBuilder<BattleTutorialManager>& type)
{
    type.Define<Lib::Engine::SceneBehaviour>({FIELD(SpawnVfx), FIELD(_tutorialText), FIELD(_stages)});
}

}
