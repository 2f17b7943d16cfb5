#pragma once

#include "config/stats/stat_type.h"

#include <array>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Added to a stat, in the stat's own unit.
struct AbsoluteModifier
{
    float Absolute = 0;

    bool IsZero() const;

    void operator-=(const AbsoluteModifier& other) { Absolute -= other.Absolute; }

    static void Describe(Lib::Engine::TypeBuilder<AbsoluteModifier>& type);
};

// The same, and a share of the stat: 0.1 is ten per cent more.
struct AbsoluteAndFactorModifier : AbsoluteModifier
{
    float Factor = 0;

    bool IsZero() const;

    void operator-=(const AbsoluteAndFactorModifier& other)
    {
        AbsoluteModifier::operator-=(other);
        Factor -= other.Factor;
    }

    static void Describe(Lib::Engine::TypeBuilder<AbsoluteAndFactorModifier>& type);
};

// What an item, a scenario or a bot's config does to all stats of a fighter.
class StatsModifier
{
public:
    AbsoluteAndFactorModifier HealthMaxModifier;
    AbsoluteAndFactorModifier AttackModifier;
    AbsoluteModifier AttackWeaponModifier;
    AbsoluteAndFactorModifier DefenceModifier;
    AbsoluteAndFactorModifier DefenceWeaponModifier;
    AbsoluteAndFactorModifier DefenceSkillsModifier;
    AbsoluteAndFactorModifier SpeedModifier;
    AbsoluteModifier CriticalChanceModifier;
    AbsoluteModifier CriticalAmountModifier;
    AbsoluteModifier SoakModifier;
    AbsoluteModifier LeechModifier;
    AbsoluteModifier MasteryModifier;
    AbsoluteModifier ResistanceModifier;
    AbsoluteAndFactorModifier VisionRadiusModifier;
    AbsoluteAndFactorModifier VisibilityRadiusModifier;
    AbsoluteModifier VulnerabilityModifier;

    // the order in which screens go through them: that of the members
    static const std::array<StatType, StatCount> Modifiers;

    // whatever kind the stat has: the factor of an absolute one is 0
    AbsoluteAndFactorModifier GetStatModifier(StatType stat) const;

    bool IsStatModified(StatType stat) const { return !GetStatModifier(stat).IsZero(); }
    template <class TStat>
    bool IsStatModified() const
    {
        return IsStatModified(TStat::Type);
    }
    bool IsAnyStatModified() const;

    // what changes when this one replaces the other
    StatsModifier operator-(const StatsModifier& other) const;

    static void Describe(Lib::Engine::TypeBuilder<StatsModifier>& type);
};

}
