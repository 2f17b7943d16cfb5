/*
 * Connects an environment to the network and sets up the sending of statistics. Run stores the
 * environment, binds its router and keeps the function that undoes the binding; OnDestroyed uses
 * that function before it lets the environment go.
 */
#include "server/managers/server_app.h"

#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config_provider.h"
#include "engine/describe/type_builder.h"
#include "net/battle/transport/server.h"
#include "telemetry/upload/statistics_auto_dispatch_behavior.h"

namespace App::Server
{

using Mechanic::Battle::Impl::Shared::Configs::GameConfigProvider;

void ServerApp::Describe(Lib::Engine::TypeBuilder<ServerApp>& type)
{
    type.Define<SceneBehaviour>({FIELD(_statEventDispatch, .Required = true)});
}

void ServerApp::Run(std::shared_ptr<Lib::Net::IServerResource> resource,
                    std::shared_ptr<IServerEnvironment> environment)
{
    ServerEnvironmentInstance = std::move(environment);
    _statEventDispatch->Initialize(GameConfigProvider::Instance().GetGameConfig().ServerStatisticsConfig,
                                   Settings::AppSettings::GetStatisticsServerUriOverride());
    _unbindRouter = Api::Server(std::move(resource)).BindRouter(ServerEnvironmentInstance->InitRouter());
}

std::shared_ptr<Lib::Net::Statistics::IStatisticsEventEmitter> ServerApp::StatEventEmitter()
{
    if (InstanceExists())
        return Instance()._statEventDispatch->Emitter();
    return Lib::Net::Statistics::DummyStatisticsEventEmitter::Default();
}

void ServerApp::OnDestroyed()
{
    // The member is emptied before the call, so the routes are unbound at most once, and not at
    // all if Run never came. They go first because they lead into the environment.
    if (auto unbind = std::exchange(_unbindRouter, nullptr))
        unbind();
    ServerEnvironmentInstance.reset();
    EngineSingleton::OnDestroyed();
}

}
