#include "app/client/client_app.h"

#include "app/client/async_resource_load_service.h"
#include "app/client/client_environment.h"
#include "app/client/client_ui_host.h"
#include "app/client/last_second_frame_rate_component.h"
#include "app/notifications/notification_manager.h"
#include "app/scenes/scene_resolver.h"
#include "client/battle/facade/battle_facade.h"
#include "config/app_settings/app_settings.h"
#include "core/bus/app_messages.h"
#include "core/bus/message_pub_sub.h"
#include "engine/base/checked.h"
#include "engine/base/release_later.h"
#include "engine/base/type_name.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/guard.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace App::Client
{

using namespace Lib::Engine;
using App::Settings::AppSettings;
using Lib::Basis::MessagePubSub;
using Lib::Scene::FacadePtr;
using Mechanic::Battle::Tutorial::BattleTutorialManager;
using Statistics::Client::ClientStatisticsInitializer;

static void ReportTutorialStep(std::string_view stageUid, BattleTutorialManager::StepStatus status)
{
    if (auto* statistics = ClientStatisticsInitializer::FindFacade())
        statistics->BattleTutorialStep(stageUid, status);
}

ClientApp::ClientApp() : _sceneResolver(std::make_unique<Lib::Scene::SceneResolver>(*this)) {}
ClientApp::~ClientApp() = default;

void ClientApp::OnCreated()
{
    EngineSingleton::OnCreated();
    _uiHost = std::make_unique<ClientUiHost>();
    AppSettings::AccountFlags = [] { return InstanceExists() ? &Instance().ABTestingFlags() : nullptr; };
    BattleTutorialManager::ReportStep = &ReportTutorialStep;
}

void ClientApp::Run(std::unique_ptr<ClientEnvironment> environment)
{
    EndRun();
    auto& run = *_environments.emplace_back(std::move(environment));

    ScheduleFirstRunNotifications();
    Settings.Load();
    GraphicsSettingsManager.Initialize();
    Notifications::NotificationStateChecker().Check(NotificationManager());

    _assetLoadService = std::make_unique<AsyncResourceLoadService>();
    AddStateProvider(_assetLoadService->State());
    _sceneResolver->Resolve(run.InitFacade(_abContext));
}

// The current facade stays: its scenes are still on the screen.
void ClientApp::EndRun()
{
    _sceneResolver->DisposePendingFacade();
    if (_assetLoadService)
        _assetLoadService->Dispose();
    if (!_environments.empty())
        _environments.back()->Dispose();
}

void ClientApp::ScheduleFirstRunNotifications()
{
    auto& device = ClientStatistics().LocalStatistics;
    if (device.HasScheduledFirstLaunchNotifications())
        return;
    NotificationManager().ScheduleFirstRunNotifications();
    device.SetHasScheduledFirstLaunchNotifications(true);
}

const FacadePtr& ClientApp::PendingFacade() const { return _sceneResolver->PendingFacade(); }

void ClientApp::ReplaceScene(const FacadePtr& facade)
{
    if (auto* previous = _facade.get())
    {
        auto* battle = dynamic_cast<Battle::BattleFacade*>(previous);
        _comesFromFinishedBattle = battle && battle->HasResult();
        if (_comesFromFinishedBattle && !battle->IsTutorial())
            ++_countOfBattlesInSession;
        Guard(this, [&] { previous->Dispose(); });
    }
    ReleaseLater(std::exchange(_facade, facade));
    for (; _environments.size() > 1; _environments.erase(_environments.begin()))
        ReleaseLater(std::move(_environments.front()));

    if (facade->SceneName() == AppSettings::SCENE_NAME_META)
        GraphicsSettingsManager.ChangeGraphicsSettingsToMeta();
    else if (facade->SceneName() == AppSettings::SCENE_NAME_BATTLE)
        GraphicsSettingsManager.ChangeGraphicsSettingsToBattle();
    facade->OnSceneLoaded();
}

void ClientApp::ThrowNoFacade(const std::type_info& facade)
{
    throw CastError("Facade " + ShortTypeName(facade) + " is not available!");
}

const Receiver& ClientApp::StateOf(const std::type_info& state) const
{
    const auto found = _stateProviders.find(state);
    if (found == _stateProviders.end() || !found->second.Find())
        throw ArgumentError("Unknown state property: " + ShortTypeName(state) + " !");
    return *found->second.Find();
}

Statistics::Client::ClientStatisticsEmitterFacade& ClientApp::ClientStatistics() const
{
    return ClientStatisticsInitializer::Instance().Facade();
}

Notifications::NotificationManager& ClientApp::NotificationManager() const { return *_notificationManager; }

void ClientApp::OnPaused(bool isPaused)
{
    MessagePubSub::Instance().Publish<AppClosedStatusMessage>(AppClosedStatusMessage(isPaused));
    if (auto* statistics = ClientStatisticsInitializer::FindFacade())
        isPaused ? statistics->AppClosed() : statistics->AppOpened();
}

void ClientApp::OnQuitting()
{
    MessagePubSub::Instance().Publish<AppClosedStatusMessage>(
        AppClosedStatusMessage(AppClosedStatusMessage::State::Closed));
    if (auto* statistics = ClientStatisticsInitializer::FindFacade())
        statistics->AppClosed();
}

void ClientApp::OnDestroyed()
{
    _sceneResolver->DisposePendingFacade();
    if (_facade)
        Guard(this, [&] { _facade->Dispose(); });
    EndRun();
    GraphicsSettingsManager.Dispose();
    Settings.Dispose();
    AppSettings::AccountFlags = nullptr;
    BattleTutorialManager::ReportStep = nullptr;
    EngineSingleton::OnDestroyed();
}

void ClientApp::Describe(TypeBuilder<ClientApp>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_notificationManager, .Required = true),
        FIELD(LastSecondFrameRateComponent, .Required = true),
    });
}

}
