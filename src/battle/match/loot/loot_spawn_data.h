#pragma once

#include "battle/foundation/components/loot_components.h"

namespace Mechanic::Battle::Impl::Server::Loot
{

// Loot that is still in the air.
struct LootSpawnData
{
    ResourceId<Shared::Configs::LootConfig> LootConfigId{};
    Vector2 Position{};
    Shared::Component::Loot::LootOriginComponent Origin{};
    std::uint16_t Level = 0;
    // none for the item's own
    Shared::Configs::AItemModelConfigBase* Model = nullptr;
    Shared::Configs::ItemColorConfig* Color = nullptr;

    // as it will lie on the ground
    Shared::Component::Loot::LootComponent ToComponent() const;
};

}
