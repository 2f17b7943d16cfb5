#include "client/battle/hud/deployment/deploy_view.h"

#include "core/bus/message_pub_sub.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "ui/modals/message_views.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;
using Lib::Basis::AddTo;
using Lib::Basis::MessagePubSub;

static constexpr double RefreshSeconds = 1;

void DeployView::OnEnabled()
{
    _model.HandleEnable();
    _deployAction.Init([] { MessagePubSub::Instance().Publish<DeployMessage>({}); });
}

void DeployView::OnStarted()
{
    _model.HandleStart();

    // the subscriptions end before this view does
    AddTo(_model.IsDeploying.Subscribe([this](bool) { HandleIsDeploying(); }), _unsubscriber);
    AddTo(_model.DeploySettings.Subscribe([this](const std::shared_ptr<DeployModel::Record>& settings) {
        HandleIsDeploying();
        if (settings)
            ShowSettings(*settings);
    }),
          _unsubscriber);
}

void DeployView::OnDisabled()
{
    _model.HandleDisable();
    std::exchange(_autoDeployTimerFiber, {}).Stop();
    std::exchange(_updateCurrentDeployData, {}).Stop();
    _unsubscriber.UnsubscribeAll();
}

void DeployView::HandleIsDeploying()
{
    const auto& settings = _model.DeploySettings.Value();
    if (!settings)
        return;

    if (_model.IsDeploying.Value())
    {
        // later records never correct the countdown: it would jump
        if (!_autoDeployTimerFiber)
            _autoDeployTimerFiber = StartFiber(*this, AutoDeployTimer(settings->TimeLeftUntilAutoDeploy));
        if (!_updateCurrentDeployData)
            _updateCurrentDeployData = StartFiber(*this, UpdateDeploymentState());
        return;
    }

    if (!_autoDeployTimerFiber)
        ShowTimeLeft(settings->TimeLeftUntilAutoDeploy);
    if (CanRunFibers() && !_counterFiber.IsRunning())
        _counterFiber = StartFiber(*this, ShowCounterPopup());
}

void DeployView::ShowSettings(const DeployModel::Record& settings)
{
    _hasSelectedSpawnpoint.Init(DeployModel::HasSelectedPoint(settings));
    _deploySettings.Init(settings);
}

void DeployView::ShowTimeLeft(float seconds) { _timeLeft.Init(std::to_string(TruncTo<int>(std::max(0.0f, seconds)))); }

Fiber DeployView::AutoDeployTimer(float timeLeft)
{
    while (timeLeft > 0)
    {
        const auto delta = static_cast<float>(Clock::UnscaledDelta());
        timeLeft -= delta;
        ShowTimeLeft(timeLeft);
        _timerIcon->SetLocalEuler(_timerIcon->LocalEuler() + Vector3(0, 0, _rotationSpeed * delta));
        co_await NextFrame();
    }
}

Fiber DeployView::UpdateDeploymentState()
{
    while (true)
    {
        co_await Seconds(RefreshSeconds);
        if (auto* facade = DeployModel::Facade())
            facade->GetDeploySettings();
    }
}

Fiber DeployView::ShowCounterPopup()
{
    using namespace UI::ModalWindows;

    const auto counter = ShowModal<CounterPopupModalView::CounterPopupModal>();
    // It ends after this frame's fibers. Left to them, this screen would flash up for a frame where it stood.
    counter->OnHiding().Add({this, &DeployView::LeaveWhenReady});
    co_await Until([&] { return !counter->IsShownOrInQueue(); });
    while (CanRunFibers())
    {
        LeaveWhenReady();
        co_await NextFrame();
    }
}

void DeployView::LeaveWhenReady()
{
    auto* facade = DeployModel::Facade();
    if (!CanRunFibers() || (facade && !facade->BattleScope().WorldReadyToPlay()))
        return;

    Node().SetActive(false); // which stops the fibers
    MessagePubSub::Instance().Publish<DeployViewHidden>({});
    if (auto* statistics = Statistics::Client::ClientStatisticsInitializer::FindFacade())
        statistics->DeployedToBattle(_model.HasConfirmed());
}

void DeployView::Describe(TypeBuilder<DeployView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_deployAction),
        FIELD(_deploySettings),
        FIELD(_hasSelectedSpawnpoint),
        FIELD(_timeLeft),
        FIELD(_timerIcon, .Required = true),
        FIELD(_rotationSpeed),
    });
}

}
