#include "battle/stats/damage_settings.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void Describe(Lib::Engine::EnumBuilder<DamageType>& values)
{
    values.Define({VALUE(TrueDamage), VALUE(WeaponDamage), VALUE(SpecialDamage)});
}

static float Rescaled(float amount, ValueChangeType to)
{
    if (to == ValueChangeType::Absolute)
        return amount * 100;
    if (to == ValueChangeType::Fraction)
        return amount / 100;
    throw Lib::Engine::OutOfRangeError("Unknown type of value change");
}

void DamageSettings::HealthTypeChanged() { Amount = Rescaled(Amount, ValueChangeType); }

void HealSettings::HealthTypeChanged() { Amount = Rescaled(Amount, ValueChangeType); }

void DamageSettings::Describe(Lib::Engine::TypeBuilder<DamageSettings>& type)
{
    type.Define({
        FIELD(Amount),
        FIELD(DamageType),
        FIELD(ValueChangeType, .Former = "HealthChangeType"),
        FIELD(ApplyDefense),
        FIELD(CritChance),
        FIELD(DamageStatMultiplier),
    });
}

void HealSettings::Describe(Lib::Engine::TypeBuilder<HealSettings>& type)
{
    type.Define({FIELD(Amount), FIELD(ValueChangeType, .Json = "valueChangeType", .Former = "HealthChangeType")});
}

}
