#include "net/battle/transport/client_udp_connection.h"

#include "core/logging/debug_logger.h"
#include "net/battle/transport/battle_frame.h"
#include "net/battle/transport/event_poller.h"

#include <algorithm>

namespace Lib::Net::GlobalUdp
{

namespace
{

// Of the errors that a manager reports, only a datagram that is too long harms nothing but itself.
bool IsFatal(Engine::SocketError error) { return error != Engine::SocketError::MessageSize; }

}

ClientUdpConnection::ClientUdpConnection(std::uint32_t number, const Engine::Guid& client, const std::string& battleId,
                                         const std::string& address, std::uint32_t port,
                                         std::shared_ptr<EventPoller> poller)
    : _poller(std::move(poller)),
      _netClient(std::make_shared<Engine::UdpManager>(MakeUdpSettings())),
      _connectedPeer(
          _netClient->Connect(address, static_cast<int>(port), {client, DeviceProof(), WatchwordOf(battleId)}))
{
    const auto id = client.ToBytes();
    _frame.assign(id.begin(), id.end());
    for (int shift = 0; shift < 32; shift += 8)
        _frame.push_back(static_cast<std::uint8_t>(number >> shift));

    _netClient->DataReceived.Add({this, &ClientUdpConnection::HandleReceived});
    _netClient->PeerConnected.Add({this, &ClientUdpConnection::HandleConnected});
    _netClient->PeerDisconnected.Add({this, &ClientUdpConnection::HandleDisconnected});
    _netClient->LatencyUpdated.Add({this, &ClientUdpConnection::HandleLatency});
    _netClient->NetworkError.Add({this, &ClientUdpConnection::HandleNetworkError});
    _poller->Add(_netClient);
}

ClientUdpConnection::~ClientUdpConnection() { Close(); }

void ClientUdpConnection::Close()
{
    _netClient->Stop();
    _poller->RemoveManager(_netClient);
}

void ClientUdpConnection::Dispose()
{
    Close();
    OnDisconnect.Raise();
}

void ClientUdpConnection::Call(const Payload& message, Engine::DeliveryMethod deliveryMethod)
{
    const auto requestId = Engine::Guid::New().ToBytes();
    _frame.resize(IdentityBytes);
    _frame.insert(_frame.end(), requestId.begin(), requestId.end());
    _frame.insert(_frame.end(), message.begin(), message.end());
    SendFrame(*_connectedPeer, _frame, deliveryMethod);
}

void ClientUdpConnection::HandleReceived(const std::shared_ptr<Engine::Peer>&, std::span<const std::uint8_t> frame,
                                         Engine::DeliveryMethod)
{
    // only events begin with zeros; nobody waits for the replies
    if (frame.size() < IdBytes || std::ranges::any_of(frame.first(IdBytes), [](auto byte) { return byte != 0; }))
        return;

    const auto body = frame.subspan(IdBytes);
    _poller->Enqueue(
        [self = shared_from_this(), message = Payload(body.begin(), body.end())] { self->OnMessage.Raise(message); });
}

void ClientUdpConnection::HandleConnected(const std::shared_ptr<Engine::Peer>& peer)
{
    Engine::EngineLog::Info("[Client] Connected to end point: {0}", peer->EndPoint());
    OnConnect.Raise();
}

void ClientUdpConnection::HandleDisconnected(const std::shared_ptr<Engine::Peer>&, Engine::DisconnectReason)
{
    Dispose();
}

void ClientUdpConnection::HandleLatency(const std::shared_ptr<Engine::Peer>&, int milliseconds)
{
    OnLatency.Raise(milliseconds);
}

void ClientUdpConnection::HandleNetworkError(Engine::SocketError error)
{
    if (!IsFatal(error))
        return;
    Engine::Logging::DebugLogger::LogError(
        Engine::Format("[Client] OnNetworkError, SocketError is {0}. Disconnecting.", error));
    Dispose();
}

}
