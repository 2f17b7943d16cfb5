#include "battle/stats/damage_settings.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void Describe(Lib::Engine::EnumBuilder<DamageType>& values)
{
    values.Define({VALUE(TrueDamage), VALUE(WeaponDamage), VALUE(SpecialDamage)});
}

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
