#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/identity/identity.h"
#include "config/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Loot
{

// An item on the ground. Clothes keep their looks and colour.
struct LootComponent
{
    ResourceId<Configs::LootConfig> ConfigId;
    std::uint16_t Level;
    ResourceId<Configs::AItemModelConfigBase> Model;
    ResourceId<Configs::ItemColorConfig> Color;

    void Serialize(INetworkStream& stream)
    {
        ConfigId.Serialize(stream);
        stream.Process(Level);
        Model.Serialize(stream);
        Color.Serialize(stream);
    }
};

// Who dropped it: nobody, a fighter or an actor.
struct LootOriginComponent
{
    Component::Identity Identity;
    bool IsBot;
    bool IsDummy;
    ResourceId<Configs::Actor::ActorConfig> ActorConfig;
};

// What a fighter has dropped, and doesn't pick up again for a while.
struct IgnoringLoot
{
    ResourceId<Configs::LootConfig> ConfigId;
    std::uint16_t Level;
    // in game time, in seconds
    float DroppedAt;

    // the same loot, whenever it was dropped
    bool operator==(const IgnoringLoot& other) const { return ConfigId == other.ConfigId && Level == other.Level; }
};

}
