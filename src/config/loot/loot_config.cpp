#include "config/loot/loot_config.h"

#include "config/ab/ab_config.h"
#include "config/abilities/consumable_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

bool LootConfig::IsInteractive() const
{
    auto* powerUp = dynamic_cast<const PowerUpConfig*>(ItemConfig);
    return !powerUp || powerUp->Has(PowerUpType::Interactive);
}

void LootConfig::Describe(Lib::Engine::TypeBuilder<LootConfig>& type)
{
    type.Define<Lib::Engine::Asset, ILootDrop, IABConfig>({
        FIELD(_model),
        FIELD(IsVisibleOnMinimap),
        FIELD(MinimapIconBlueprint),
        FIELD(IsAlwaysVisibleOnMinimap),
        FIELD(PickupAudioKey, .Json = "_pickupAudioKey"),
        FIELD(_overrideModelAndEffects),
        FIELD(_dropLootModel),
        FIELD(_pickUpLootModel),
        FIELD(ItemConfig, .Json = "_itemConfig", .Former = "itemConfig"),
    });
}

}
