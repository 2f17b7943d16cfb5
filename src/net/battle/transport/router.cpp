/*
 * Keeps one route per client id and offers a call to the route's domains in the order of their
 * builders until one returns true. Routes are held by shared pointer, so one that is replaced or
 * removed during a call stays alive until that call returns.
 */
#include "net/battle/transport/router.h"

#include "core/logging/debug_logger.h"
#include "engine/base/type_name.h"
#include "net/battle/transport/peer_log.h"

namespace Api
{

using Lib::Engine::Guid;

namespace
{

std::string TypeNameOf(const Protocol::Message::Calls::IBaseCall* call)
{
    return call ? Lib::Engine::ShortTypeName(typeid(*call)) : "none";
}

}

void Router::AddConnection(const Guid& client, std::shared_ptr<EventWriter> writer)
{
    // The old domains are let go before the builders run, so the two sets do not overlap.
    RemoveConnection(client);

    const auto route = std::make_shared<Route>(std::move(writer));
    for (const RoutingDomainBuilder& build : _domainBuilders)
        route->Domains.push_back(build(client, route->Writer));
    // Stored only once all builders have returned, so no half-built route can be found.
    _routes.Set(client, route);
}

bool Router::ProcessCall(const Guid& client, const SharedCall& call)
{
    // a domain may end the route while it handles the call
    if (const auto* found = _routes.Find(client))
        for (const auto route = *found; const auto& domain : route->Domains)
            if (domain->ProcessCall(call))
                return true;

    if (Lib::Net::PeerLog::Admits(client))
        Lib::Engine::Logging::DebugLogger::LogError(Lib::Engine::Format(
            "Unable to process \"{0}\" call {1} - Route not found!", client, TypeNameOf(call.get())));
    return false;
}

void Router::RemoveConnection(const Guid& client)
{
    const auto* found = _routes.Find(client);
    if (!found)
        return;

    // out of the map first: what a domain does at its end finds no half route
    const auto route = *found;
    _routes.Remove(client);
}

void Router::RemoveAllConnections()
{
    // Removing changes the map, so the ids are collected first. An id that has gone meanwhile is
    // simply not found.
    std::vector<Guid> clients;
    for (const auto& route : _routes)
        clients.push_back(route.Key);
    for (const Guid& client : clients)
        RemoveConnection(client);
}

}
