#include "app/scenes/scene_load_handles.h"

#include "app/boot/loading_texts.h"
#include "app/scenes/scene_resolver.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "ui/modals/loading_screen_view.h"

#include <algorithm>

namespace Lib::Scene
{

using namespace Engine;
using App::Statistics::Client::ClientStatisticsEmitterFacade;
using App::Statistics::Client::ClientStatisticsInitializer;

namespace
{

void Report(void (ClientStatisticsEmitterFacade::*event)(std::string_view), std::string_view sceneName)
{
    if (auto* statistics = ClientStatisticsInitializer::FindFacade())
        (statistics->*event)(sceneName);
}

void ThrowIfFailed(const SceneLoad& load)
{
    if (load.HasSucceeded())
        return;
    UI::ModalWindows::LoadingScreenView::ShowNotice(App::Boot::LoadingErrorText());
    throw Error("Scene loading failed!", load.Error());
}

void DropIfWaiting(const std::shared_ptr<SceneInstance>& scene)
{
    if (scene && scene->State() == SceneState::Waiting)
        UnloadScene(scene);
}

}

void DelayedActivationSceneLoadHandle::Start()
{
    _load = LoadScene(SceneResolver::SceneLodestoreName(_name), _mode, false);
    _load.OnCompleted({this, &DelayedActivationSceneLoadHandle::OnLoadEnded});
    Report(&ClientStatisticsEmitterFacade::SceneLoadStart, _name);
}

void DelayedActivationSceneLoadHandle::Abandon()
{
    StopReceiving();
    if (auto scene = std::exchange(_waitingScene, nullptr))
        DropIfWaiting(scene);
    else if (!_load.IsDone())
        _load.OnCompleted([](SceneLoad load) { DropIfWaiting(load.Result()); });
}

float DelayedActivationSceneLoadHandle::Progress() const
{
    constexpr float shareOfLoad = 0.8f;
    return _isActive ? 1 : shareOfLoad * _load.PercentComplete();
}

void DelayedActivationSceneLoadHandle::AllowSceneActivation()
{
    _isActivationAllowed = true;
    ActivateIfDue();
}

void DelayedActivationSceneLoadHandle::OnLoadEnded(SceneLoad load)
{
    ThrowIfFailed(load);
    _waitingScene = load.Result();
    ActivateIfDue();
    Report(&ClientStatisticsEmitterFacade::SceneLoadComplete, _name);
    OnLoaded.Raise();
}

void DelayedActivationSceneLoadHandle::ActivateIfDue()
{
    if (_isActivationAllowed && _waitingScene)
        ActivateScene(std::exchange(_waitingScene, nullptr))
            .OnCompleted({this, &DelayedActivationSceneLoadHandle::OnActivationEnded});
}

void DelayedActivationSceneLoadHandle::OnActivationEnded(SceneLoad activation)
{
    ThrowIfFailed(activation);
    _isActive = true;
    Report(&ClientStatisticsEmitterFacade::SceneActivated, _name);
    OnCompleted.Raise();
}

AggregateSceneLoadHandle::AggregateSceneLoadHandle(const std::vector<std::string>& sceneNames)
{
    if (sceneNames.empty())
        throw ArgumentError("A facade needs a scene.");

    for (auto& name : sceneNames)
    {
        auto* before = _parts.empty() ? nullptr : &_parts.back();
        auto& part = _parts.emplace_back(name, before ? SceneMode::Additive : SceneMode::Single);
        part.OnCompleted.Add({this, &AggregateSceneLoadHandle::OnPartCompleted});
        if (before)
            before->OnLoaded.Add({&part, &DelayedActivationSceneLoadHandle::Start});
    }
    _parts.front().Start();
}

void AggregateSceneLoadHandle::Abandon()
{
    for (auto& part : _parts)
        part.Abandon();
}

bool AggregateSceneLoadHandle::IsDone() const { return std::ranges::all_of(_parts, &ISceneLoadProgress::IsDone); }

float AggregateSceneLoadHandle::Progress() const
{
    float sum = 0;
    for (auto& part : _parts)
        sum += part.Progress();
    return sum / static_cast<float>(_parts.size());
}

void AggregateSceneLoadHandle::AllowSceneActivation()
{
    for (auto& part : _parts)
        part.AllowSceneActivation();
}

void AggregateSceneLoadHandle::OnPartCompleted()
{
    if (IsDone())
        OnCompleted.Raise();
}

}
