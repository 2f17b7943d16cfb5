#pragma once

#include "engine/net/udp_manager.h"

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>

// What a datagram of the battle connection holds:
//
//   call     player id (16), number of the player's connection (4, little-endian), request id (16), the call
//   event    16 zeros, the event
//   reply    request id (16), 1 when somebody handled the call, else 0
namespace Lib::Net::GlobalUdp
{

inline constexpr std::size_t IdBytes = 16;
inline constexpr std::size_t IdentityBytes = 20; // player id and connection number
inline constexpr std::size_t CallHeaderBytes = 36;

// as the developer's settings stand now
Engine::UdpSettings MakeUdpSettings();

// How a battle server knows this device again. It doesn't tell the secret of the login, from which it is made.
Engine::Guid DeviceProof();

// What the humans of a battle share with its server. The meta server tells it to both before they meet, and writes ids
// in more than one way.
std::string WatchwordOf(const std::string& battleId);

// What cannot be sent is logged, and lost.
void SendFrame(Engine::Peer& peer, std::span<const std::uint8_t> frame, Engine::DeliveryMethod deliveryMethod);

}
