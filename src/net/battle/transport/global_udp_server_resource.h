#pragma once

#include "engine/base/receiver.h"
#include "engine/net/udp_manager.h"
#include "net/battle/transport/server_resource.h"

#include <array>
#include <cstdint>
#include <unordered_map>

namespace Lib::Net::GlobalUdp
{

class EventPoller;

// Players on one UDP port.
//
// - A call names its player. A peer speaks for the first one that it names; his other calls are dropped, so
//   that one connection cannot fill the server with players.
// - A new peer may speak for a known player: that is how he comes back.
// - In one Process the calls of a peer may unpack to 256 KB. Further ones are dropped unread: 300 packed bytes can
//   cost half a millisecond, and an honest player's largest call has under 10 KB.
// - A late call of his old peer moves his writer back there, until the next one of the new peer.
// - A player is forgotten a minute after his last peer has gone.
class GlobalUdpServerResource final : public IServerResource,
                                      public Engine::Receiver,
                                      public std::enable_shared_from_this<GlobalUdpServerResource>
{
public:
    static constexpr double SecondsUntilForgotten = 60;

    // Throws an IoError when the port is taken.
    GlobalUdpServerResource(std::uint32_t port, Engine::ListenOn addresses, std::shared_ptr<EventPoller> poller);
    ~GlobalUdpServerResource() override;

    std::uint32_t Port() const override { return _port; }
    void Dispose() override;

private:
    using RequestId = std::array<std::uint8_t, 16>;

    class IncomingConnection;
    class RequestConnection;

    struct Speaker
    {
        Engine::Guid Player; // all zero until he calls
        bool IsReported = false;

        std::uint64_t Round = 0;     // of the poller, in which he called last
        std::size_t StatedBytes = 0; // by his packed calls of that round
        bool IsFloodReported = false;
    };

    void Close();

    void HandleRequested(const std::shared_ptr<Engine::Peer>& peer);
    void HandleDisconnected(const std::shared_ptr<Engine::Peer>& peer, Engine::DisconnectReason reason);
    void HandleReceived(const std::shared_ptr<Engine::Peer>& peer, std::span<const std::uint8_t> frame,
                        Engine::DeliveryMethod deliveryMethod);

    void ForgetLater(const Engine::Guid& player);
    void ForgetUnlessBack(const Engine::Guid& player);

    bool MaySpeakFor(const Engine::Peer& peer, const Engine::Guid& player);
    bool IsWithinBudget(const Engine::Peer& peer, std::span<const std::uint8_t> call);
    void HandleCall(const std::shared_ptr<Engine::Peer>& peer, const Engine::Guid& player, const RequestId& requestId,
                    const Payload& call);

    const std::shared_ptr<EventPoller> _poller;
    const std::shared_ptr<Engine::UdpManager> _netManager;
    const std::uint32_t _port;
    std::unordered_map<Engine::Guid, std::shared_ptr<IncomingConnection>> _connections;
    std::unordered_map<int, Speaker> _peers; // by the peer's number
};

}
