#pragma once

#include "battle/foundation/replication/replicated_types.h"

#include <span>
#include <string>

namespace Lib::Engine::ECS::Serialization
{

// The components' names, and what the Serialize of each asks for, as a text. Peers whose texts differ misread each
// other's snapshots.
std::string WireFormOf(std::span<const ReplicatedType> components);

}
