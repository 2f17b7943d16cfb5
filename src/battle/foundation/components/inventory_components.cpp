#include "battle/foundation/components/inventory_components.h"

#include "config/abilities/consumable_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Component::Inventory
{

const Configs::StatsModifier& EquippedInventoryItem::GetStats() const
{
    return Lib::Engine::Deref(ItemConfig.Resource()).GetStatsByLevel(Level);
}

ConsumableSlot::ConsumableSlot(Configs::Consumables::ConsumableFamily consumableFamily,
                               ResourceId<Configs::ConsumableConfig> configId, std::uint16_t count)
    : ConsumableFamily(consumableFamily),
      ConfigId(configId),
      Count(0)
{
    if (auto* consumable = configId.Resource())
        Count = static_cast<std::uint16_t>(std::clamp<std::int32_t>(count, 0, std::max(0, consumable->Capacity)));
}

// A received number may name no consumable: that throws. The count stays as it was sent.
void ConsumableSlot::CheckConfig() { ConfigId.Resource(); }

// The keys are those of battle messages.

void EquippedInventoryItem::Describe(Lib::Engine::TypeBuilder<EquippedInventoryItem>& type)
{
    type.Define({
        FIELD(ItemConfig, .Key = 0),
        FIELD(Level, .Key = 1),
        FIELD(Model, .Key = 2),
        FIELD(Color, .Key = 3),
    });
}

void EquippedItems::Describe(Lib::Engine::TypeBuilder<EquippedItems>& type)
{
    type.Define({
        FIELD(Head, .Key = 0),
        FIELD(Body, .Key = 1),
        FIELD(Legs, .Key = 2),
        FIELD(WeaponPrimary, .Key = 3),
        FIELD(WeaponSecondary, .Key = 4),
        FIELD(SelectedPrimaryWeapon, .Key = 5),
        FIELD(Ring, .Key = 6),
        FIELD(Wings, .Key = 7),
    });
}

void Card::Describe(Lib::Engine::TypeBuilder<Card>& type) { type.Define({FIELD(ConfigId, .Key = 0)}); }

void ConsumableSlot::Describe(Lib::Engine::TypeBuilder<ConsumableSlot>& type)
{
    type.Define({
        FIELD(ConsumableFamily, .Key = 0),
        FIELD(ConfigId, .Key = 1),
        FIELD(Count, .Key = 2),
    });
    type.AfterLoad<&ConsumableSlot::CheckConfig>();
}

}
