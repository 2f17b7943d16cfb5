#pragma once

#include "net/battle/protocol/message_union.h"
#include "net/battle/transport/server.h"
#include "net/battle/transport/server_resource.h"

namespace Headless
{

// Connects players to a server's router without a network: calls and events are encoded and handed over.
class LocalLine : private Lib::Net::IServerResource
{
public:
    using Guid = Lib::Engine::Guid;

    // Where the events of one player arrive. They wait until they are taken.
    struct Inbox final : Lib::Net::IConnectionWriter<Lib::Net::Payload>
    {
        void Send(const Lib::Net::Payload& event, Lib::Engine::DeliveryMethod) override { Events.push_back(event); }
        std::vector<Api::Protocol::Message::SharedEvent> Take();

        std::vector<Lib::Net::Payload> Events;
    };

    void Bind(std::shared_ptr<Api::Router> router);
    void Unbind() { _unbind(); }

    void Call(const Guid& player, const Api::Protocol::Message::SharedCall& call);
    void CallWithBytes(const Guid& player, const Lib::Net::Payload& call);
    Inbox& InboxOf(const Guid& player) { return *_inboxes.At(player); }
    void Disconnect(const Guid& player);

private:
    std::uint32_t Port() const override { return 0; }
    void Dispose() override {}

    Lib::Engine::Delegate<void()> _unbind;
    Lib::Engine::Map<Guid, std::shared_ptr<Inbox>> _inboxes;
};

}
