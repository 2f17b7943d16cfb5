#pragma once

#include "engine/base/event_list.h"
#include "engine/base/guid.h"
#include "engine/net/udp_peer.h"
#include "net/battle/transport/payload.h"

#include <memory>

namespace Lib::Net
{

// A player's connection to a battle server. It is being made from the start, and used once: after its end
// the resource makes another one.
class IClientConnection
{
public:
    virtual ~IClientConnection() = default;

    Engine::EventList<> OnConnect;
    Engine::EventList<> OnDisconnect;
    Engine::EventList<const Payload&> OnMessage;
    Engine::EventList<int> OnLatency; // milliseconds, about twice a second

    // Never fails: what cannot be sent is lost.
    virtual void Call(const Payload& message, Engine::DeliveryMethod deliveryMethod) = 0;

    // Raises OnDisconnect, so an owner who wants no notice stops listening first.
    virtual void Dispose() = 0;
};

// One battle server, as a client knows it.
class IClientResource
{
public:
    virtual ~IClientResource() = default;
    virtual std::shared_ptr<IClientConnection> CreateConnection(const Engine::Guid& client) = 0;
};

}
