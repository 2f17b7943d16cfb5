#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "engine/base/ordered_map.h"

#include <cstdint>
#include <optional>

namespace Mechanic::Battle::Model
{

// How many of each a client prepares before the battle.
struct BattleSettings
{
    std::optional<Lib::Engine::Map<ResourceId<Impl::Shared::Configs::Actor::ActorConfig>, std::int32_t>>
        MonsterToPreloadCount;
    std::optional<Lib::Engine::Map<Impl::Shared::Component::Inventory::Card, std::int32_t>> CardsToPreloadCount;

    static BattleSettings CreateEmpty() { return {.MonsterToPreloadCount{{}}, .CardsToPreloadCount{{}}}; }

    // whether a client must ask again: a battle always has monsters and cards
    bool IsEmpty() const
    {
        return !MonsterToPreloadCount || MonsterToPreloadCount->IsEmpty() || !CardsToPreloadCount ||
               CardsToPreloadCount->IsEmpty();
    }

    static void Describe(Lib::Engine::TypeBuilder<BattleSettings>& type);
};

}
