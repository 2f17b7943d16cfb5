#pragma once

#include <string>
#include <string_view>

namespace Lib::Engine
{

// The SHA-256 of some bytes, in 64 hexadecimal digits.
std::string DigestOf(std::string_view bytes);

}
