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
// - A call names its player. A peer speaks only for the one as whom it was let in.
// - A new peer may speak for a known player: that is how he comes back.
// - Only who knows the battle's id speaks for a human of it. Others may have his name until the battle is known.
// - In one Process the calls of an expected player may cost as much as to unpack 256 KB, and so may those of all others
//   together. Further ones are dropped unread: 300 packed bytes can cost half a millisecond.
// - A late call of his old peer moves his writer back there, until the next one of the new peer.
// - A player who isn't expected is forgotten with his last peer.
class GlobalUdpServerResource final : public IServerResource,
                                      public Engine::Receiver,
                                      public std::enable_shared_from_this<GlobalUdpServerResource>
{
public:
    // Throws an IoError when the port is taken.
    GlobalUdpServerResource(std::uint32_t port, const std::string& address, std::shared_ptr<EventPoller> poller);
    ~GlobalUdpServerResource() override;

    std::uint32_t Port() const override { return _port; }
    void Expect(const std::vector<Engine::Guid>& players, const std::string& battleId) override;
    void Dispose() override;

private:
    using RequestId = std::array<std::uint8_t, 16>;

    class IncomingConnection;
    class RequestConnection;

    struct Budget
    {
        std::uint64_t Round = 0; // of the poller, in which it was used last
        std::size_t Used = 0;    // in that round
    };

    void Close();

    void HandleRequested(const std::shared_ptr<Engine::Peer>& peer);
    void HandleDisconnected(const std::shared_ptr<Engine::Peer>& peer, Engine::DisconnectReason reason);
    void HandleReceived(const std::shared_ptr<Engine::Peer>& peer, std::span<const std::uint8_t> frame,
                        Engine::DeliveryMethod deliveryMethod);

    bool MaySpeak(const Engine::Peer& peer) const;
    void ForgetIfGone(const Engine::Guid& player);
    void Forget(const Engine::Guid& player);
    bool IsWithinBudget(const Engine::Guid& player, std::span<const std::uint8_t> call, Engine::DeliveryMethod method);
    void HandleCall(const std::shared_ptr<Engine::Peer>& peer, const Engine::Guid& player, const RequestId& requestId,
                    const Payload& call);

    const std::shared_ptr<EventPoller> _poller;
    const std::shared_ptr<Engine::UdpManager> _netManager;
    const std::uint32_t _port;
    std::unordered_map<Engine::Guid, std::shared_ptr<IncomingConnection>> _connections;
    std::unordered_map<int, std::shared_ptr<Engine::Peer>> _peers; // who may speak, by their numbers
    std::unordered_map<Engine::Guid, Budget> _budgets; // of the expected, and under no name that of all others
    std::string _watchword;
};

}
