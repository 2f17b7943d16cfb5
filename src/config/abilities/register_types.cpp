#include "config/register_types.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/ability_type.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/consumable_family.h"
#include "config/abilities/weapon_config.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void Describe(Lib::Engine::EnumBuilder<AbilityType>& values)
{
    values.Define({VALUE(Attack), VALUE(Skill), VALUE(Maneuver), VALUE(Consumable), VALUE(PowerUp)});
}

void Consumables::Describe(Lib::Engine::EnumBuilder<ConsumableFamily>& values)
{
    values.Define({VALUE(Generic), VALUE(Heal), VALUE(Cooldown)});
}

void Describe(Lib::Engine::EnumBuilder<AbilityTag>& values)
{
    values.DefineBits({
        VALUE(None),
        VALUE(Offense),
        VALUE(Movement),
        VALUE(Heal),
        VALUE(Control),
        VALUE(GoodAgainstControl),
        VALUE(InConstraintRadius),
        VALUE(OffenseNotTargeted),
    });
}

}

namespace Mechanic
{

void RegisterAbilitiesConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<AbilityType>();
    types.Add<AbilityConfig>();
    types.Add<WeaponConfig>();
    types.Add<CardConfig>();
    types.Add<AConsumableConfig>();
    types.Add<ConsumableConfig>();
    types.Add<PowerUpConfig>();
}

}
