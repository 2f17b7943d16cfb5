#pragma once

#include "engine/describe/forward.h"
#include "engine/net/udp_handshake.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace Lib::Engine
{

class UdpExchange;

// How a message travels. The kinds never hold each other up: a lost reliable message delays no other kind.
enum class DeliveryMethod : std::int32_t
{
    Unreliable = 0,        // may get lost or come late, never twice
    ReliableUnordered = 1, // resent until it arrives, once
    Sequenced = 2,         // may get lost; what is older than the newest delivered one is dropped
    ReliableOrdered = 3,   // resent until it arrives, once, in the order of sending
    ReliableSequenced = 4, // not supported
};
void Describe(EnumBuilder<DeliveryMethod>& values);

constexpr bool IsReliable(DeliveryMethod method)
{
    return method == DeliveryMethod::ReliableUnordered || method == DeliveryMethod::ReliableOrdered;
}

enum class ConnectionState
{
    Connecting,
    Connected,
    Disconnected
};
void Describe(EnumBuilder<ConnectionState>& values);

// The other end of a connection. It is shared, compared and hashed by its pointer, and stays valid after
// the connection's end. All calls come from the main thread.
class Peer
{
public:
    static constexpr std::size_t LongestUnreliable = 1100;
    static constexpr std::size_t LongestReliable = 65536;

    Peer(int number, std::string endPoint, std::weak_ptr<UdpExchange> exchange, const UdpRequest& request = {});

    // from 0 per manager, never given twice
    int Number() const { return _number; }

    // "address:port"
    const std::string& EndPoint() const { return _endPoint; }

    // Of a server's peer: who he is. Nobody else speaks for that name at the same time.
    const Guid& Name() const { return _request.Name; }

    // Of a server's peer: whether he has proved it when he came.
    bool Knows(std::string_view watchword) const { return Engine::Knows(_request, watchword); }

    // changes when the manager raises the event, not before
    ConnectionState State() const;

    // Never waits. While the connection is being made, reliable messages are kept for it and others are
    // dropped; after its end all are dropped. A message that is too long is an ArgumentError.
    void Send(std::span<const std::uint8_t> bytes, DeliveryMethod method);

private:
    friend class UdpExchange;
    friend class UdpManager;

    const int _number;
    const std::string _endPoint;
    const std::weak_ptr<UdpExchange> _exchange;
    const UdpRequest _request; // with which he came
    ConnectionState _state = ConnectionState::Connecting;
    std::uint16_t _lastSequenced = 0;
    std::size_t _unpolled = 0; // bytes of messages not polled yet, guarded by the exchange
};

}
