#include "engine/device/network_reachability.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void Describe(Lib::Engine::EnumBuilder<NetworkReachability>& values)
{
    values.Define({VALUE(NotReachable), VALUE(ReachableViaCarrierDataNetwork), VALUE(ReachableViaLocalAreaNetwork)});
}

}
