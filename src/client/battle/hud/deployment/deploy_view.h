#pragma once

#include "client/battle/hud/deployment/deploy_model.h"
#include "client/battle/hud/hud_names.h"
#include "ui/views/initializable_ref.h"

namespace App::Client::Battle::Views
{

// The screen before a battle. It covers the HUD until the player has been deployed, the count has run and his fighter
// is there; then it switches its node off.
class DeployView final : public SceneBehaviour
{
public:
    DeployModel& Model() { return _model; }

    static void Describe(TypeBuilder<DeployView>& type);

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnDestroyed() override { _model.HandleDestroy(); }

    void HandleIsDeploying();
    void ShowSettings(const DeployModel::Record& settings);
    void ShowTimeLeft(float seconds);

    Lib::Engine::Fiber AutoDeployTimer(float timeLeft);
    Lib::Engine::Fiber UpdateDeploymentState();
    Lib::Engine::Fiber ShowCounterPopup();
    void LeaveWhenReady();

    Lib::Engine::UI::ActionInitializableRef _deployAction;
    Lib::Engine::UI::InitializableRef<DeployModel::Record> _deploySettings;
    Lib::Engine::UI::BoolInitializableRef _hasSelectedSpawnpoint;
    Lib::Engine::UI::StringInitializableRef _timeLeft;
    Ref<RectTransform> _timerIcon;
    float _rotationSpeed = 1; // degrees in a second

    DeployModel _model;
    Lib::Engine::FiberHandle _autoDeployTimerFiber;
    Lib::Engine::FiberHandle _updateCurrentDeployData;
    Lib::Engine::FiberHandle _counterFiber;
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
