#pragma once

#include "engine/base/delegate.h"
#include "engine_support/scene/engine_singleton.h"
#include "server/managers/i_server_environment.h"

namespace Lib::Net
{
class IServerResource;
}

namespace Lib::Net::Statistics
{
class IStatisticsEventEmitter;
}

namespace App::Statistics
{
class StatisticsAutoDispatchBehavior;
}

namespace App::Server
{

// Joins a server's environment to the network and to telemetry.
class ServerApp final : public Lib::Engine::EngineSingleton<ServerApp>
{
public:
    // none before Run
    std::shared_ptr<IServerEnvironment> ServerEnvironmentInstance;

    void Run(std::shared_ptr<Lib::Net::IServerResource> resource, std::shared_ptr<IServerEnvironment> environment);

    // Where there is no such object, as in developers' programs, it drops all events.
    static std::shared_ptr<Lib::Net::Statistics::IStatisticsEventEmitter> StatEventEmitter();

    static void Describe(Lib::Engine::TypeBuilder<ServerApp>& type);

private:
    void OnDestroyed() override;

    Lib::Engine::Ref<Statistics::StatisticsAutoDispatchBehavior> _statEventDispatch;
    Lib::Engine::Delegate<void()> _unbindRouter;
};

}
