#pragma once

#include "core/bus/reactive_property.h"
#include "engine/loop/delayed_call.h"
#include "engine_support/scene/engine_singleton.h"
#include "server/tutorial/tutorial_stages.h"

#include <functional>
#include <memory>
#include <optional>

namespace App::Statistics::Client::Events
{
enum class StepStatus : std::int32_t;
}

namespace Mechanic::Battle::Tutorial
{

// Runs the script of the tutorial's scene, one stage after the other, from the scene's start on. The server's systems
// say when a stage is done; the HUD follows the current one.
class BattleTutorialManager final : public Lib::Engine::EngineSingleton<BattleTutorialManager>
{
public:
    using Stage = ABattleTutorialStage;
    using StepStatus = App::Statistics::Client::Events::StepStatus;

    // A client hands these on to its telemetry.
    static inline std::function<void(std::string_view stageUid, StepStatus status)> ReportStep;

    Lib::Engine::Ref<Tutorial::SpawnVfx> SpawnVfx;
    // where the HUD's pointer leads
    std::optional<Lib::Engine::Vector2> TargetPosition;

    const std::vector<std::unique_ptr<Stage>>& Stages() const { return _stages; }

    // none between two stages
    const Lib::Basis::IReadOnlyReactiveProperty<const Stage*>& CurrentStage() const { return _currentStage; }
    template <class T>
    const T* CurrentStageAsType() const
    {
        return dynamic_cast<const T*>(_currentStage.Value());
    }

    // Any but the current one is refused with an error entry.
    void FinishStage(const Stage* stage);
    bool IsTutorialFinished() const { return _isTutorialFinished; }

    bool IsDontDestroyOnLoad() const override { return false; }

    static void Describe(Lib::Engine::TypeBuilder<BattleTutorialManager>& type);

private:
    void OnStarted() override { StartNextStage(); }
    void OnDestroyed() override;

    void StartNextStage();
    void Show(const Stage& stage);

    Lib::Engine::Ref<ATutorialText> _tutorialText;
    std::vector<std::unique_ptr<Stage>> _stages;

    Lib::Basis::ReactiveProperty<const Stage*> _currentStage;
    std::int32_t _currentStageId = -1;
    bool _isTutorialFinished = false;
    // the end of a pause, or of a banner that isn't there
    Lib::Engine::DelayedCall _nextStep;
};

}
