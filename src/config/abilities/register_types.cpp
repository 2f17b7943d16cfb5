#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/ability_type.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/consumable_family.h"
#include "config/abilities/weapon_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

void Describe(Lib::Engine::EnumBuilder<AbilityType>& values)
{
    values.Define({VALUE(Attack), VALUE(Skill), VALUE(Maneuver), VALUE(Consumable), VALUE(PowerUp)});
}

void Consumables::Describe(Lib::Engine::EnumBuilder<ConsumableFamily>& values)
{
    values.Define({VALUE(Generic), VALUE(Heal), VALUE(Cooldown)});
}

// their members are still to come
void AbilityConfig::Describe(TypeBuilder<AbilityConfig>& type)
{
    type.Define<Asset, IABConfig>({FIELD(CanUseAbilityThroughColliders), FIELD(Parameters)});
}
void WeaponConfig::Describe(TypeBuilder<WeaponConfig>& type) { type.Define<AWearableMetaItemConfig>({}); }
void CardConfig::Describe(TypeBuilder<CardConfig>& type) { type.Define<Asset, IABConfig>({}); }
void AConsumableConfig::Describe(TypeBuilder<AConsumableConfig>& type)
{
    type.Define<Asset, IImportableConfig>({FIELD(ConsumableFamily), FIELD(Capacity)});
}
void ConsumableConfig::Describe(TypeBuilder<ConsumableConfig>& type) { type.Define<AConsumableConfig, IABConfig>({}); }
void PowerUpConfig::Describe(TypeBuilder<PowerUpConfig>& type) { type.Define<AConsumableConfig>({}); }

}

namespace Mechanic
{

void RegisterAbilitiesConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<AbilityType>();
    types.Add<Consumables::ConsumableFamily>();
    types.Add<AbilityConfig>();
    types.Add<WeaponConfig>();
    types.Add<CardConfig>();
    types.Add<AConsumableConfig>();
    types.Add<ConsumableConfig>();
    types.Add<PowerUpConfig>();
}

}
