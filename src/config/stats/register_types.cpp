#include "config/register_types.h"
#include "config/stats/base_stats.h"
#include "config/stats/player_config.h"
#include "config/stats/stat_config.h"
#include "config/stats/stats_modifier.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void Describe(Lib::Engine::EnumBuilder<StatType>& values)
{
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

    types.Add<StatType>();
    types.Add<AbsoluteModifier>();
    types.Add<AbsoluteAndFactorModifier>();
    types.Add<StatsModifier>();
    types.Add<StatValues>();
    types.Add<PlayerStats>();
    types.Add<PlayerBaseStats>();
    types.Add<MobStats>();
    types.Add<StatDimensionality>();
    types.Add<StatConfig::ModifierOperation>();
    types.Add<StatConfig>();
    types.Add<PlayerConfig>();
}

}
