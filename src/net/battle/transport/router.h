#pragma once

#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "net/battle/protocol/calls/base_call.h"
#include "net/battle/protocol/events/base_event.h"
#include "net/battle/transport/connection_writer.h"

#include <functional>
#include <memory>
#include <vector>

namespace Api
{

using Protocol::Message::SharedCall;
using Protocol::Message::SharedEvent;
using EventWriter = Lib::Net::IConnectionWriter<SharedEvent>;

// Handles the calls of one player. Its end lets go of what it holds for him.
class IRoutingDomain
{
public:
    virtual ~IRoutingDomain() = default;

    // True when it took the call. The call is empty when this server does not know it.
    virtual bool ProcessCall(const SharedCall& call) = 0;
};

using RoutingDomainBuilder = std::function<std::unique_ptr<IRoutingDomain>(const Lib::Engine::Guid& client,
                                                                           const std::shared_ptr<EventWriter>& writer)>;

// Gives every player domains of his own, and each call to the first of them that takes it.
class Router
{
public:
    using DomainList = std::vector<RoutingDomainBuilder>;

    explicit Router(DomainList domainBuilders) : _domainBuilders(std::move(domainBuilders)) {}

    // Replaces the client's route; the old one ends first. A failing builder leaves him without a route.
    void AddConnection(const Lib::Engine::Guid& client, std::shared_ptr<EventWriter> writer);

    // False, with a line in the log, when nobody takes the call.
    bool ProcessCall(const Lib::Engine::Guid& client, const SharedCall& call);

    void RemoveConnection(const Lib::Engine::Guid& client);
    void RemoveAllConnections();

private:
    struct Route
    {
        std::shared_ptr<EventWriter> Writer;
        std::vector<std::unique_ptr<IRoutingDomain>> Domains; // as their builders
    };

    const DomainList _domainBuilders;
    Lib::Engine::Map<Lib::Engine::Guid, std::shared_ptr<Route>> _routes;
};

}
