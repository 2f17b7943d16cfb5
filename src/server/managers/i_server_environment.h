#pragma once

#include <memory>

namespace Api
{
class Router;
}

namespace Mechanic::Battle::Impl::Server
{
class IBattleManager;
}

namespace App::Server
{

// Owns all that a process needs to serve battles. The calls come in this order.
class IServerEnvironment
{
public:
    virtual ~IServerEnvironment() = default;

    virtual Mechanic::Battle::Impl::Server::IBattleManager& GetBattleManager() = 0;

    // before the port is opened; what takes long goes on in later frames
    virtual void InitializeAsync() = 0;

    // Its routes must be removed before the environment ends.
    virtual std::shared_ptr<Api::Router> InitRouter() = 0;

    // once in a frame, after the network has been polled
    virtual void OnUpdate() = 0;

    virtual void OnDestroy() = 0;

    // for which the process should wait before it ends
    virtual std::size_t UnansweredReports() const = 0;
};

}
