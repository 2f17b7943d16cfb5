#include "engine/net/udp_peer.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"
#include "engine/net/udp_exchange.h"

#include <fmt/format.h>

namespace Lib::Engine
{

void Describe(EnumBuilder<DeliveryMethod>& values)
{
    values.Define({VALUE(Unreliable), VALUE(ReliableUnordered), VALUE(Sequenced), VALUE(ReliableOrdered),
                   VALUE(ReliableSequenced)});
}

void Describe(EnumBuilder<ConnectionState>& values)
{
    values.Define({VALUE(Connecting), VALUE(Connected), VALUE(Disconnected)});
}

Peer::Peer(int number, std::string endPoint, std::weak_ptr<UdpExchange> exchange, const UdpRequest& request)
    : _number(number),
      _endPoint(std::move(endPoint)),
      _exchange(std::move(exchange)),
      _request(request)
{}

ConnectionState Peer::State() const
{
    const auto exchange = _exchange.lock();
    return exchange && !exchange->IsClosed() ? _state : ConnectionState::Disconnected;
}

void Peer::Send(std::span<const std::uint8_t> bytes, DeliveryMethod method)
{
    if (!IsReliable(method) && method != DeliveryMethod::Unreliable && method != DeliveryMethod::Sequenced)
        throw ArgumentError(fmt::format("Delivery method {} is not supported.", static_cast<int>(method)), "method");
    if (const auto longest = IsReliable(method) ? LongestReliable : LongestUnreliable; bytes.size() > longest)
        throw ArgumentError(fmt::format("A message of {} bytes is too long: {} is the limit.", bytes.size(), longest),
                            "bytes");

    const auto exchange = _exchange.lock();
    if (!exchange || State() == ConnectionState::Disconnected)
        return;

    // The receiver drops what is not newer than what it has: the message begins with its number.
    std::vector<std::uint8_t> message;
    message.reserve(bytes.size() + 2);
    if (method == DeliveryMethod::Sequenced)
    {
        ++_lastSequenced;
        message = {static_cast<std::uint8_t>(_lastSequenced), static_cast<std::uint8_t>(_lastSequenced >> 8)};
    }
    message.insert(message.end(), bytes.begin(), bytes.end());
    exchange->Send({_number, std::move(message), method});
}

}
