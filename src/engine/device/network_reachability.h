#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Lib::Engine
{

// How the device gets to the internet.
enum class NetworkReachability : std::int32_t
{
    NotReachable = 0,
    ReachableViaCarrierDataNetwork = 1,
    ReachableViaLocalAreaNetwork = 2,
};
void Describe(Lib::Engine::EnumBuilder<NetworkReachability>& values);

}
