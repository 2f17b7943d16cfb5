#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace Lib::Basis
{

std::array<std::uint8_t, 16> Md5(std::string_view src);

// the SHA-1 digest as 40 upper-case digits
std::string SHA1AsHexString(std::string_view src);

// two upper-case digits per byte
std::string ToHexString(std::span<const std::uint8_t> bytes);

}
