#pragma once

#include "engine/base/guid.h"

#include <array>
#include <chrono>
#include <cstdint>
#include <cstring>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// How a client gets a place at a server, before the UDP library connects them.
//
// - A server answers a request without a good ticket with one, and keeps nothing. So nobody gets a place for an address
//   that isn't his, and nobody is sent more than he has sent.
// - The clients whom a server expects share a watchword with it, which never travels: a proof tells that they know it.
// - The library's own datagrams never begin like these: to it the first byte means compression, which we refuse.
namespace Lib::Engine
{

struct UdpAddress
{
    std::uint32_t Host = 0; // in the order of the network
    std::uint16_t Port = 0;

    bool operator==(const UdpAddress&) const = default;
};

// Who a client says he is.
struct UdpPass
{
    Guid Name;
    Guid Secret = {};           // later it proves that he is still the same
    std::string Watchword = {}; // of those whom the server expects
};

using UdpTicket = std::array<std::uint8_t, 4>;
using UdpProof = std::array<std::uint8_t, 32>;

// The datagrams, byte for byte.

struct UdpRequest
{
    std::array<std::uint8_t, 2> Head{0x7F, 'r'};
    std::array<std::uint8_t, 4> Key{}; // the build's
    UdpTicket Ticket{};                // zeros until the server has given one
    Guid Name;
    Guid Secret;
    UdpProof Proof{}; // that he knows the watchword: its HMAC-SHA256 over all before
};

struct UdpAnswer
{
    std::array<std::uint8_t, 2> Head{0x7F, 'a'};
    UdpTicket Ticket{};
};

template <class T>
std::optional<T> ReadHandshake(std::span<const std::uint8_t> datagram)
{
    static_assert(std::is_trivially_copyable_v<T> && alignof(T) == 1);
    T record;
    if (datagram.size() != sizeof record || std::memcmp(datagram.data(), record.Head.data(), record.Head.size()) != 0)
        return std::nullopt;
    std::memcpy(&record, datagram.data(), sizeof record);
    return record;
}

UdpProof MakeProof(const UdpRequest& request, std::string_view watchword);

// Anybody knows an empty watchword.
bool Knows(const UdpRequest& request, std::string_view watchword);

// The tickets of one server. Each is good for 10 to 20 seconds.
class UdpTickets
{
public:
    using Clock = std::chrono::steady_clock;

    UdpTicket For(const UdpAddress& address, Clock::time_point now) const { return Make(address, PeriodOf(now)); }
    bool IsGood(const UdpTicket& ticket, const UdpAddress& address, Clock::time_point now) const;

private:
    static std::int64_t PeriodOf(Clock::time_point now) { return now.time_since_epoch() / std::chrono::seconds(10); }
    UdpTicket Make(const UdpAddress& address, std::int64_t period) const;

    const Guid _secret = Guid::New();
};

}
