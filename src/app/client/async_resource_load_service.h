#pragma once

#include "app/client/async_resource_state.h"
#include "app/scenes/i_scene_facade.h"
#include "core/bus/unsubscriber.h"
#include "engine/loop/own_fibers.h"

namespace App::Client
{

// Downloads what battles need while the player is in the menus. After a failure it offers a retry, but never during a
// switch of scenes, which hides all windows.
class AsyncResourceLoadService final : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    static constexpr std::string_view BATTLE_LABEL = "Battle";

    AsyncResourceLoadService();

    const Mechanic::Meta::StateProperty<Shared::States::AsyncResourceState>& State() const { return _state; }

    void Dispose() override;

private:
    void StartDownload();
    void ReleaseDownload();
    Lib::Engine::Fiber Track(Lib::Engine::PendingLoad<> download);
    void OnResolveStarted(const Lib::Scene::SceneResolveStartedMessage&) { _isSceneLoaded = false; }
    void OnResolved(const Lib::Scene::SceneResolvedMessage&);
    void OfferRetryIfDue();

    Mechanic::Meta::OwnedState<Shared::States::AsyncResourceState> _state;
    bool _isSceneLoaded = false;
    bool _isRetryDue = false;
    Lib::Basis::Unsubscriber _unsubscriber;
    Lib::Engine::FiberHandle _tracking;
    Lib::Engine::OwnFibers _fibers;
};

}
