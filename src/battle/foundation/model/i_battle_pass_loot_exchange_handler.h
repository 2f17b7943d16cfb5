#pragma once

#include "battle/foundation/components/loot_components.h"

namespace Mechanic::Battle::Impl::Server
{

// Counts towards the tasks of a player's battle pass.
class IBattlePassLootExchangeHandler
{
public:
    virtual ~IBattlePassLootExchangeHandler() = default;

    // for every looter, while the loot still lies there; those who are no human players don't count
    virtual void HandleLootCollect(Entity looter, Entity lootEntity,
                                   const Shared::Component::Loot::LootComponent& loot) = 0;
};

}
