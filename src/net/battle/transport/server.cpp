/*
 * Connects the events of a server resource to a router. A connecting client gets a route whose
 * writer encodes events into payloads; a request is decoded, offered to that route and answered
 * with the router's verdict; a disconnect removes the route. The handlers share ownership of the
 * router and do not refer to the Server object.
 */
#include "net/battle/transport/server.h"

#include "core/struct/map_exception.h"
#include "engine/base/disposable.h"
#include "net/battle/protocol/message_mappers.h"
#include "net/battle/transport/peer_log.h"
#include "net/battle/transport/skipped_message.h"

namespace Api
{

using Lib::Engine::DeliveryMethod;
using Lib::Engine::Guid;
using Lib::Net::IConnectionWriter;
using Lib::Net::Payload;

namespace
{

class SerializableWriter final : public EventWriter
{
public:
    explicit SerializableWriter(std::shared_ptr<IConnectionWriter<Payload>> core) : _core(std::move(core)) {}

    void Send(const SharedEvent& event, DeliveryMethod deliveryMethod) override
    {
        _core->Send(Protocol::Global::EventEncoder().Map(event), deliveryMethod);
    }

private:
    const std::shared_ptr<IConnectionWriter<Payload>> _core;
};

void ProcessRequest(Router& router, const Guid& client, const Payload& payload, IConnectionWriter<bool>& reply)
{
    // The answer is sent after decoding and routing, so a MapException from either leaves the
    // request without one. Exceptions of other types pass through to whoever raised the event.
    try
    {
        const SharedCall call = Protocol::Global::CallDecoder().Map(payload);
        reply.Send(router.ProcessCall(client, call), DeliveryMethod::ReliableOrdered);
    }
    catch (const Lib::Struct::MapException& error)
    {
        if (Lib::Net::PeerLog::Admits(client))
            Lib::Net::LogSkippedMessage("Server", error);
    }
}

}

Lib::Engine::Delegate<void()> Server::BindRouter(const std::shared_ptr<Router>& router)
{
    const auto handlers = std::make_shared<Lib::Engine::CompositeDisposable>();
    handlers->Add(
        _resource->OnRequest.Add([router](const Guid& client, const Payload& payload, IConnectionWriter<bool>& reply) {
            ProcessRequest(*router, client, payload, reply);
        }));
    handlers->Add(_resource->OnConnect.Add(
        [router](const Guid& client, const std::shared_ptr<IConnectionWriter<Payload>>& writer) {
            router->AddConnection(client, std::make_shared<SerializableWriter>(writer));
        }));
    handlers->Add(_resource->OnDisconnect.Add([router](const Guid& client) { router->RemoveConnection(client); }));

    // Routes go first, then the handlers. The delegate holds both by shared pointer, so it does
    // not need the Server that made it.
    return [router, handlers] {
        router->RemoveAllConnections();
        handlers->Dispose();
    };
}

}
