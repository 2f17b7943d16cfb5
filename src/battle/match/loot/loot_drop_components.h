#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Server::Component::Loot
{

// what an actor drops when it dies
struct LootContainer
{
    ResourceId<Shared::Configs::LootDropTable> LootDropTableId;
};

// what starts at its place then
struct OnDeathEffect
{
    ResourceId<Shared::Configs::EffectConfig> OnDeathEffectConfig;
};

// Of the death zone's present stage; tables roll only what belongs to it. One per world.
struct LootCategory
{
    std::uint32_t Value;
};

}
