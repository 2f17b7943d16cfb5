/*
 * Describes consumables and power-ups to the engine: the fields they share once in the common
 * base, the rest with each type.
 */
#include "config/abilities/consumable_config.h"

#include "config/ab/ab_config.h"
#include "config/abilities/ability_config.h"
#include "config/loot/loot_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The reference is read at each call rather than once, so callers get the config that it stands
// for now.
Configs::LootConfig* AConsumableConfig::LootConfig() const { return _abLootConfig.Config(); }

void AConsumableConfig::Describe(Lib::Engine::TypeBuilder<AConsumableConfig>& type)
{
    type.Define<IItemConfig, IImportableConfig>({
        FIELD(ConsumableFamily),
        FIELD(Capacity),
        FIELD(AbilityConfig, .Json = "_abilityConfig", .Former = "AbilityConfig"),
        FIELD(_color),
        FIELD(_sprite),
        FIELD(_descriptionKey),
        FIELD(_nameKey),
        // before there were A/B variants
        FIELD(_abLootConfig, .Former = "_lootConfig"),
    });
}

void ConsumableConfig::Describe(Lib::Engine::TypeBuilder<ConsumableConfig>& type)
{
    // No fields of its own: what it adds to the base is the A/B interface.
    type.Define<AConsumableConfig, IABConfig>({});
}

void Describe(Lib::Engine::EnumBuilder<PowerUpType>& values)
{
    // Lootable and Instant are combinations of the three single bits, named here beside them.
    values.DefineBits({VALUE(AutoExecuted), VALUE(Interactive), VALUE(AutoLootable), VALUE(Lootable), VALUE(Instant)});
}

void PowerUpConfig::Describe(Lib::Engine::TypeBuilder<PowerUpConfig>& type)
{
    type.Define<AConsumableConfig>({FIELD(PowerUpType)});
}

}
