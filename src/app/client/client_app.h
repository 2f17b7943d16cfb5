#pragma once

#include "app/client/graphics_settings_manager.h"
#include "app/scenes/i_scene_facade.h"
#include "config/ab/feature_switcher.h"
#include "engine/base/guid.h"
#include "engine_support/scene/engine_singleton.h"

#include <typeindex>
#include <unordered_map>

namespace Lib::Scene
{
class SceneResolver;
}

namespace App::Notifications
{
class NotificationManager;
}

namespace App::Statistics::Client
{
class ClientStatisticsEmitterFacade;
}

namespace App::Client
{

class AsyncResourceLoadService;
class ClientEnvironment;
class ClientUiHost;
class LastSecondFrameRateComponent;

// The client role: owns what lives as long as it runs, and the facade of the moment.
class ClientApp final : public Lib::Engine::EngineSingleton<ClientApp>, public Lib::Scene::ISceneHolder
{
public:
    Mechanic::Settings::Model::GameSettingsModel Settings;
    Client::GraphicsSettingsManager GraphicsSettingsManager{Settings};
    Lib::Engine::Ref<Client::LastSecondFrameRateComponent> LastSecondFrameRateComponent;

    ClientApp();
    ~ClientApp() override;

    // Each time from the start.
    void Run(std::unique_ptr<ClientEnvironment> environment);

    // none before the first switch of scenes is complete
    const Lib::Scene::FacadePtr& Facade() const { return _facade; }
    // the scene before was a battle that had a result
    bool ComesFromFinishedBattle() const { return _comesFromFinishedBattle; }
    const Lib::Scene::FacadePtr& PendingFacade() const;
    void ReplaceScene(const Lib::Scene::FacadePtr& facade) override;

    // The one that is being loaded, else the current one, if it is a T. Without one: none, or a CastError.
    template <class T>
    T* FindFacade() const
    {
        auto* pending = dynamic_cast<T*>(PendingFacade().get());
        return pending ? pending : dynamic_cast<T*>(_facade.get());
    }

    template <class T>
    T& GetFacade() const
    {
        if (auto* facade = FindFacade<T>())
            return *facade;
        ThrowNoFacade(typeid(T));
    }

    // States of the whole application. An unknown one is an ArgumentError.
    template <class T>
    const Mechanic::Meta::StateProperty<T>& GetStateProperty() const
    {
        return static_cast<const Mechanic::Meta::StateProperty<T>&>(StateOf(typeid(T)));
    }

    template <class T>
    void AddStateProvider(const Mechanic::Meta::StateProperty<T>& property)
    {
        _stateProviders[typeid(T)] = property.Handle();
    }

    // that of the latest run
    ClientEnvironment& Environment() const { return *_environments.back(); }

    Statistics::Client::ClientStatisticsEmitterFacade& ClientStatistics() const;

    Shared::ABTesting::IABTestingFlagsProvider& ABTestingFlags() { return _abContext; }
    const Shared::ABTesting::FeatureSwitcher& FeatureSwitcher() const { return _featureSwitcher; }
    Notifications::NotificationManager& NotificationManager() const;

    // those with a result since the start, without the tutorial
    std::int32_t CountOfBattlesInSession() const { return _countOfBattlesInSession; }

    // empty before the login
    Lib::Engine::Guid ProfileGuid() const { return _profileGuid; }
    void SetProfileGuid(Lib::Engine::Guid guid) { _profileGuid = guid; }

    static void Describe(Lib::Engine::TypeBuilder<ClientApp>& type);

private:
    void OnCreated() override;
    void OnPaused(bool isPaused) override;
    void OnQuitting() override;
    void OnDestroyed() override;

    void ScheduleFirstRunNotifications();
    void EndRun();
    const Lib::Engine::Receiver& StateOf(const std::type_info& state) const;
    [[noreturn]] static void ThrowNoFacade(const std::type_info& facade);

    Lib::Engine::Ref<Notifications::NotificationManager> _notificationManager;

    Shared::ABTesting::ABTestingContext _abContext;
    const Shared::ABTesting::FeatureSwitcher _featureSwitcher{_abContext};
    std::unique_ptr<ClientUiHost> _uiHost;
    // The last one runs. One before it stays as long as the facade that it has made.
    std::vector<std::unique_ptr<ClientEnvironment>> _environments;
    std::unique_ptr<AsyncResourceLoadService> _assetLoadService;
    const std::unique_ptr<Lib::Scene::SceneResolver> _sceneResolver;
    Lib::Scene::FacadePtr _facade;
    bool _comesFromFinishedBattle = false;
    std::unordered_map<std::type_index, Lib::Engine::ReceiverHandle> _stateProviders;
    std::int32_t _countOfBattlesInSession = 0;
    Lib::Engine::Guid _profileGuid;
};

}
