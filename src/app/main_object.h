#pragma once

#include "app/network_holder.h"
#include "app/network_reachability_handler.h"
#include "app/server_wrapper.h"
#include "engine_support/scene/engine_singleton.h"

#include <optional>

namespace App
{

namespace Client
{
class ClientApp;
}

// The root of the main scene. When the configs are there it starts the roles that the settings ask for, and from then
// on drives them: in each frame first the network, then the server.
class Main final : public Lib::Engine::EngineSingleton<Main>
{
public:
    static constexpr std::string_view SceneAddress = "Scenes/Main";

    // Its node is authored inactive, so that nothing of a client wakes on a battle server.
    Lib::Engine::Ref<App::Client::ClientApp> Client;
    Lib::Engine::Ref<App::Server::ServerApp> Server;

    // A second time it only starts the client anew, as after a developer has chosen other servers.
    void Launch();

    static void Describe(Lib::Engine::TypeBuilder<Main>& type);

private:
    void OnStarted() override;
    void OnQuitting() override;
    void OnDestroyed() override;

    Lib::Engine::Fiber LaunchAfterPreload();
    void StartServer();
    void StartClient();
    Lib::Engine::Fiber RunRoles();

    NetworkHolder _networkHolder;
    std::optional<NetworkReachabilityHandler> _reachabilityHandler;
    std::optional<ServerWrapper> _serverWrapper;
    Lib::Engine::FiberHandle _updateRoutine;
};

}
