#pragma once

#include <cstdint>
#include <span>

namespace Lib::Engine
{

// Looks at each datagram before the UDP library does, which trusts its peers too much: 48 KB of forged fragments make
// it reserve 260 MB, and for each message that is repeated far ahead of its turn it walks all that wait for theirs.
//
// - Refused are datagrams that no peer of ours sends: incomplete or compressed ones, those with more than 32 messages,
//   messages of more than 64 fragments, and kinds of messages that we don't use.
// - Reliable messages that are more than 256 ahead of their turn are taken out; they are sent again. `newest` has the
//   number of the last one in order on each channel. Channels beyond it have no such limit.
// - Refused is what isn't sealed with the number of the connection, which only its two ends know. Else whoever forges
//   an address could speak in another's name, or end his connection. The seal is the library's checksum, and requests
//   for a connection have the number 0.
//
// Answers how long the datagram is afterwards: 0 when it is refused.
std::size_t FilterDatagram(std::span<std::uint8_t> datagram, std::span<const std::uint16_t> newest,
                           std::uint32_t connection);

// The slot that the datagram claims to come from; beyond all slots for connection requests.
std::size_t SlotOfDatagram(std::span<const std::uint8_t> datagram);

}
