/*
 * Ties each stat to its name in the data and adds the stat configs to the type table.
 */
#include "config/register_types.h"
#include "config/stats/base_stats.h"
#include "config/stats/stat_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void Describe(Lib::Engine::EnumBuilder<StatType>& values)
{
    // The names match the modifier fields of StatsModifier and can't be derived from the enum:
    // HealthMax keeps its "Max" in "HealthMaxModifier", but SpeedMax becomes "SpeedModifier". A
    // new stat needs a line here as well as in the enum.
    values.Define({
        VALUE(Attack, "AttackModifier"),
        VALUE(AttackWeapon, "AttackWeaponModifier"),
        VALUE(CriticalAmount, "CriticalAmountModifier"),
        VALUE(CriticalChance, "CriticalChanceModifier"),
        VALUE(Defence, "DefenceModifier"),
        VALUE(DefenceSkills, "DefenceSkillsModifier"),
        VALUE(DefenceWeapon, "DefenceWeaponModifier"),
        VALUE(HealthMax, "HealthMaxModifier"),
        VALUE(Leech, "LeechModifier"),
        VALUE(Mastery, "MasteryModifier"),
        VALUE(Resistance, "ResistanceModifier"),
        VALUE(Soak, "SoakModifier"),
        VALUE(SpeedMax, "SpeedModifier"),
        VALUE(VisibilityRadius, "VisibilityRadiusModifier"),
        VALUE(VisionRadius, "VisionRadiusModifier"),
        VALUE(Vulnerability, "VulnerabilityModifier"),
    });
}

}

namespace Mechanic
{

void RegisterStatsConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<MobStats>();
    // This enum is nested in StatConfig, but no field of StatConfig has its type, so it is added
    // by itself.
    types.Add<StatConfig::ModifierOperation>();
    types.Add<StatConfig>();
}

}
