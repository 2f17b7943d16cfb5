#pragma once

#include "engine/base/receiver.h"
#include "engine/net/udp_manager.h"
#include "net/battle/transport/client_connection.h"

#include <cstdint>
#include <string>

namespace Lib::Net::GlobalUdp
{

class EventPoller;

// The owner may drop it in any of its notices, so raising one is the last thing that a function here does.
class ClientUdpConnection final : public IClientConnection,
                                  public Engine::Receiver,
                                  public std::enable_shared_from_this<ClientUdpConnection>
{
public:
    ClientUdpConnection(std::uint32_t number, const Engine::Guid& client, const std::string& battleId,
                        const std::string& address, std::uint32_t port, std::shared_ptr<EventPoller> poller);
    ~ClientUdpConnection() override;

    void Call(const Payload& message, Engine::DeliveryMethod deliveryMethod) override;
    void Dispose() override;

private:
    void Close();

    void HandleReceived(const std::shared_ptr<Engine::Peer>& peer, std::span<const std::uint8_t> frame,
                        Engine::DeliveryMethod deliveryMethod);
    void HandleConnected(const std::shared_ptr<Engine::Peer>& peer);
    void HandleDisconnected(const std::shared_ptr<Engine::Peer>& peer, Engine::DisconnectReason reason);
    void HandleLatency(const std::shared_ptr<Engine::Peer>& peer, int milliseconds);
    void HandleNetworkError(Engine::SocketError error);

    const std::shared_ptr<EventPoller> _poller;
    const std::shared_ptr<Engine::UdpManager> _netClient;
    const std::shared_ptr<Engine::Peer> _connectedPeer;
    std::vector<std::uint8_t> _frame; // begins with the same identity in every call
};

}
