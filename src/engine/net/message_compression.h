#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace Lib::Engine
{

// No message can claim more than this, however small it is when packed.
constexpr std::size_t LongestMessage = 65536;

// Compresses a MessagePack message of 64 bytes or more, also where that makes it longer: peers expect it.
// A message that is too long is an ArgumentError.
std::vector<std::uint8_t> PackMessage(std::span<const std::uint8_t> message);

// The length that a compressed message claims to have, at most LongestMessage; 0 for anything else. It unpacks nothing.
std::size_t StatedLength(std::span<const std::uint8_t> bytes);

// The message as it was; one that was not compressed is returned unchanged. FormatError when its content
// is damaged or claims too much.
std::vector<std::uint8_t> UnpackMessage(std::span<const std::uint8_t> bytes);

}
