#pragma once

#include <cstdint>
#include <vector>

namespace Lib::Net
{

// An encoded call or event.
using Payload = std::vector<std::uint8_t>;

}
