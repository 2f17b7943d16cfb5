#include "app/main_object.h"

#include "app/client/client_app.h"
#include "app/client/client_environment.h"
#include "config/app_settings/app_settings.h"
#include "config/resources/resource_provider.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error_message.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/application.h"
#include "engine/loop/guard.h"
#include "server/managers/server_app.h"
#include "server/managers/server_environment.h"
#include "server/managers/tutorial_server_environment.h"
#include "ui/modals/message_views.h"

namespace App
{

using namespace Lib::Engine;
using Logging::DebugLogger;
using Settings::AppSettings;
using NoNetworkPopup = UI::ModalWindows::InformPopupModalView::NetworkReachabilitySetting;

void Main::Describe(TypeBuilder<Main>& type)
{
    type.Define<SceneBehaviour>({FIELD(Client, .Required = true), FIELD(Server, .Required = true)});
}

void Main::OnStarted() { StartFiber(*this, LaunchAfterPreload()); }

Fiber Main::LaunchAfterPreload()
{
    // a preload that fails ends a server; a client shows that it doesn't get on
    co_await Until([] { return Resources::ResourceProvider::Instance().IsLoadingFinished(); });
    _reachabilityHandler.emplace(AppSettings::ShouldRunClient() ? std::make_shared<NoNetworkPopup>() : nullptr);
    Launch();
}

void Main::Launch()
{
    if (_updateRoutine)
        return StartClient();

    try
    {
        StartServer();
        StartClient();
    }
    catch (...)
    {
        DebugLogger::LogError(MessageOf(std::current_exception()));
        return RequestQuit(1);
    }
    _updateRoutine = StartFiber(*this, RunRoles());
}

void Main::StartServer()
{
    if (AppSettings::ShouldRunServer())
        _serverWrapper.emplace(*Server, _networkHolder, std::make_shared<Server::ServerEnvironment>());
    else if (AppSettings::ShouldRunTutorialServer())
        _serverWrapper.emplace(*Server, _networkHolder, std::make_shared<Server::TutorialServerEnvironment>());
}

void Main::StartClient()
{
    if (!AppSettings::ShouldRunClient())
        return;
    Client->Node().SetActive(true);
    Client->Run(std::make_unique<App::Client::ClientEnvironment>(_networkHolder));
}

// Each step by itself: an error must not end the routine, and with it the server.
Fiber Main::RunRoles()
{
    while (true)
    {
        if (_reachabilityHandler)
            Guard(this, [&] { _reachabilityHandler->Update(); });
        if (_serverWrapper)
            Guard(this, [&] { _serverWrapper->PrepareForCalls(); });
        Guard(this, [&] { _networkHolder.Process(); });
        if (_serverWrapper)
            Guard(this, [&] { _serverWrapper->Update(); });
        co_await NextFrame();
    }
}

// Before the scenes go: the battle's world still needs its map.
void Main::OnQuitting()
{
    StopFibers();
    if (!_serverWrapper)
        return;
    _serverWrapper->TearDown();
    _serverWrapper->WaitForReports();
}

void Main::OnDestroyed()
{
    if (_serverWrapper)
        _serverWrapper->TearDown();
    EngineSingleton::OnDestroyed();
}

}
