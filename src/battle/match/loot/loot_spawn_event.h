#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Events::Payload
{

struct LootSpawnEvent
{
    void Serialize(INetworkStream&) {}
};

}
