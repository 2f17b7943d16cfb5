#pragma once

#include <cstdint>
#include <optional>
#include <span>

namespace Lib::Engine
{

// Looks at each datagram before the UDP library does, which trusts its peers too much: 48 KB of forged
// fragments make it reserve 260 MB, and it lets everybody connect.
//
// Refused are datagrams that no peer of ours sends: incomplete or compressed ones, messages of more than
// 64 fragments, kinds of messages that we don't use, and connection requests without the key. Without a
// key no request is let through.
bool IsAcceptableDatagram(std::span<const std::uint8_t> datagram, std::optional<std::uint32_t> key);

// The slot that the datagram claims to come from; beyond all slots for connection requests.
std::size_t SlotOfDatagram(std::span<const std::uint8_t> datagram);

}
