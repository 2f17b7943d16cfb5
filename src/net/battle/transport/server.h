#pragma once

#include "engine/base/delegate.h"
#include "net/battle/transport/router.h"
#include "net/battle/transport/server_resource.h"

#include <memory>

namespace Api
{

// Brings the players of a server resource to a router: their calls are decoded, routed and answered.
class Server
{
public:
    explicit Server(std::shared_ptr<Lib::Net::IServerResource> resource) : _resource(std::move(resource)) {}

    // Returns what ends it: all routes are removed, and the router hears no more.
    Lib::Engine::Delegate<void()> BindRouter(const std::shared_ptr<Router>& router);

private:
    const std::shared_ptr<Lib::Net::IServerResource> _resource;
};

}
