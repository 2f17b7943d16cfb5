/*
 * Supplies the limits of fighters' stats and describes the stat types to the type system. Players
 * share one set, which is found in the game config at first use and remembered in a static pointer
 * until StaticInit clears it. Monsters combine constants for most stats with leech and radius
 * limits from their own config.
 */
#include "config/stats/base_stats.h"

#include "config/game_config/game_config_provider.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

namespace
{

// Points into the game config and owns nothing; null means that the limits haven't been looked up
// since the last reset.
const PlayerStats* _playerStats = nullptr;

// of monsters; leech and the radii have limits of their own
constexpr StatValues MobMin{.HealthCap = 1, .CritFactor = 1, .AttackRate = 0.8f, .SkillRate = 0.8f, .Vulnerability = 1};
// 32767 is the largest value that the 16-bit fields, such as Attack and Defense, can hold, so
// raising it there needs a wider type. Fields left out here are zero until Max fills them in.
constexpr StatValues MobMax{
    .HealthCap = 150'000,
    .Attack = 32767,
    .AttackWeapon = 100,
    .CritChance = 1,
    .CritFactor = 10,
    .Defense = 32767,
    .DefenseWeapon = 32767,
    .DefenseSkills = 32767,
    .Soak = 0.9999f,
    .Mastery = 1,
    .Resistance = 1,
    .Speed = 20,
    .AttackRate = 32767,
    .SkillRate = 32767,
    .Vulnerability = 10,
};

}

const PlayerStats& PlayerBaseStats::BaseStats()
{
    // A reference taken before StaticInit may differ from one taken after it, so callers shouldn't
    // keep it across a restart.
    if (!_playerStats)
        _playerStats = &GameConfigProvider::Instance().GetGameConfig().PlayerConfig.Stats;
    return *_playerStats;
}

void PlayerBaseStats::StaticInit() { _playerStats = nullptr; }

StatValues MobStats::Min() const
{
    // Works on a copy, as the constants are shared by all monsters. Stats set neither in MobMin
    // nor here have a minimum of 0, Attack among them.
    auto min = MobMin;
    min.Leech = MinLeech;
    min.VisionRadius = MinVisionRadius;
    min.VisibilityRadius = MinVisibilityRadius;
    return min;
}

StatValues MobStats::Max() const
{
    auto max = MobMax;
    max.Leech = MaxLeech;
    max.VisionRadius = MaxVisionRadius;
    max.VisibilityRadius = MaxVisibilityRadius;
    return max;
}

void StatValues::Describe(Lib::Engine::TypeBuilder<StatValues>& type)
{
    type.Define({
        FIELD(HealthCap),
        FIELD(Attack),
        FIELD(AttackWeapon),
        FIELD(CritChance),
        FIELD(CritFactor),
        FIELD(Defense),
        FIELD(DefenseWeapon),
        FIELD(DefenseSkills),
        FIELD(Soak),
        FIELD(Mastery),
        FIELD(Resistance),
        FIELD(Speed),
        FIELD(AttackRate),
        FIELD(SkillRate),
        FIELD(Leech),
        FIELD(VisionRadius),
        FIELD(VisibilityRadius),
        FIELD(Vulnerability),
    });
}

void PlayerStats::Describe(Lib::Engine::TypeBuilder<PlayerStats>& type)
{
    // The data uses the short names; in the class these belong to the methods Base, Min and Max,
    // so the fields can't have them.
    type.Define({
        FIELD(BaseValues, .Json = "Base"),
        FIELD(MinValues, .Json = "Min"),
        FIELD(MaxValues, .Json = "Max"),
    });
}

// Adds no fields of its own: a class level is stored as the plain stat values it inherits.
void PlayerBaseStats::Describe(Lib::Engine::TypeBuilder<PlayerBaseStats>& type) { type.Define<StatValues>({}); }

void MobStats::Describe(Lib::Engine::TypeBuilder<MobStats>& type)
{
    type.Define<StatValues>({
        FIELD(MinLeech),
        FIELD(MaxLeech),
        FIELD(MinVisionRadius),
        FIELD(MaxVisionRadius),
        FIELD(MinVisibilityRadius),
        FIELD(MaxVisibilityRadius),
    });
}

}
