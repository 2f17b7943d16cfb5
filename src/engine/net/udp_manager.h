#pragma once

#include "engine/base/event_list.h"
#include "engine/net/socket_error.h"
#include "engine/net/udp_handshake.h"
#include "engine/net/udp_peer.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Lib::Engine
{

class UdpExchange;
class UdpHost;
struct UdpEvent;

struct UdpSettings
{
    std::string Key;          // exactly 4 bytes; a server ignores clients that have another one
    int TimeoutMs = 2000;     // a peer that is silent for so long is gone
    int PingMs = 500;         // also the period of latency reports
    int Attempts = 5;         // connection requests
    int AttemptDelayMs = 500; // Attempts * AttemptDelayMs later an unanswered connection has failed
    int UpdateMs = 1;         // messages wait so long for others, to share their datagram

    // for developers: messages take 50 to 65 ms longer, 5 % of the datagrams get lost
    bool SimulateLatency = false;
    bool SimulateLoss = false;
};

enum class DisconnectReason
{
    ConnectFailed,
    TimedOut,
    ClosedByPeer,
    Overflow,
    Replaced // his name belongs to somebody else
};
void Describe(EnumBuilder<DisconnectReason>& values);

// One UDP socket with its peers: a server's, or a client's with one server. A thread of its own sends,
// resends, answers and pings, so connections live on while the main thread is busy for seconds. A server's sleeps
// while it is polled often and not flooded.
//
// - Everything here belongs to the main thread, and events are raised only inside Poll.
// - A peer's events come in this order: requested, connected, messages and latencies, disconnected.
// - A handler may stop the manager, destroy it, and make and connect another one.
class UdpManager
{
public:
    explicit UdpManager(UdpSettings settings);
    ~UdpManager();

    // Accepts players, and answers the port: for 0 it takes a free one. Throws IoError when the port is taken.
    //
    // The address is the one that players know. A machine with several might else answer from another one, which nobody
    // heeds. If it isn't the machine's own, as behind a router, the server listens on all.
    int Listen(int port, const std::string& address = "0.0.0.0");

    // The connection is made from any free port while the caller goes on.
    std::shared_ptr<Peer> Connect(const std::string& address, int port, const UdpPass& pass = {});

    // For whom a server keeps places from now on. UdpGuests tells what that means. Without a watchword the names are
    // enough.
    void Expect(std::vector<Guid> names, std::string watchword = {});

    // Raises the events that wait when it is called. A handler's error is logged, and the next event follows.
    void Poll();

    // Sends without delay what a server has said since it was polled.
    void Flush();

    // Takes leave of all peers, closes the socket and raises nothing, not even events that wait already.
    void Stop();

    // A server let a client with the right key in.
    EventList<const std::shared_ptr<Peer>&> ConnectionRequested;
    EventList<const std::shared_ptr<Peer>&> PeerConnected;

    // The bytes live as long as the call.
    EventList<const std::shared_ptr<Peer>&, std::span<const std::uint8_t>, DeliveryMethod> DataReceived;

    // The smoothed time of a round trip in milliseconds, at least 1.
    EventList<const std::shared_ptr<Peer>&, int> LatencyUpdated;

    // The last event of a peer.
    EventList<const std::shared_ptr<Peer>&, DisconnectReason> PeerDisconnected;

    // Only while a peer is connected, and the same error at most every 500 ms.
    EventList<SocketError> NetworkError;

private:
    void Raise(const UdpEvent& event);
    void RequireStart(int port) const;

    const UdpSettings _settings;
    const std::shared_ptr<UdpExchange> _exchange;
    std::unique_ptr<UdpHost> _host;
};

}
