#pragma once

#include "engine/base/random.h"
#include "net/battle/transport/client_connection.h"
#include "net/battle/transport/server_resource.h"

#include <deque>
#include <functional>
#include <memory>

namespace Rehearsal
{

// The network between one client and a server in its own process. It runs on the frames' clock, so equal runs lose the
// same messages.
class Line final : public Lib::Net::IServerResource,
                   public Lib::Net::IClientResource,
                   public std::enable_shared_from_this<Line>
{
public:
    // They may change at any time. Messages keep their order, and reliable ones are never lost.
    double DelaySeconds = 0; // of each direction
    int LossPercent = 0;

    // hands over what is due
    void Deliver();

    // The client loses its connection and all that is on the way.
    void Drop();

    std::shared_ptr<Lib::Net::IClientConnection> CreateConnection(const Lib::Engine::Guid& client) override;
    std::uint32_t Port() const override { return 0; }
    void Dispose() override {}

private:
    class Connection;
    class Writer;

    struct Message
    {
        double Due;
        Lib::Net::Payload Bytes;
    };

    void Send(std::deque<Message>& way, const Lib::Net::Payload& bytes, Lib::Engine::DeliveryMethod method);
    void DeliverCall(const Lib::Net::Payload& bytes);

    Lib::Engine::Guid _player;
    std::weak_ptr<Lib::Net::IClientConnection> _connection;
    bool _isConnecting = false;
    bool _isPlayerKnown = false;
    std::deque<Message> _toServer;
    std::deque<Message> _toClient;
    Lib::Engine::RandomStream _chance{1};
};

}
