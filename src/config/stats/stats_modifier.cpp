/*
 * Reads, compares and subtracts the stat changes kept in a StatsModifier, which has one field per
 * stat. The stat table links a stat to its field through a member pointer, so the methods need no
 * switch over stats. Some fields may have only an absolute part and others a factor too, which is
 * why the pointer comes in a variant and is used through std::visit.
 */
#include "config/stats/stats_modifier.h"

#include "battle/stats/stat_table.h"
#include "core/math/vector_extension.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Mathematics::VectorExtension;

// The comparison is approximate, so a tiny remainder from float arithmetic still counts as no
// change.
bool AbsoluteModifier::IsZero() const { return VectorExtension::IsApproximatelyZero(Absolute); }

bool AbsoluteAndFactorModifier::IsZero() const
{
    return AbsoluteModifier::IsZero() && VectorExtension::IsApproximatelyZero(Factor);
}

// The order is this list's own and differs from the enum's. Should an entry be dropped without
// lowering StatCount, the array would still compile and end in StatType::Attack, whose value is 0.
const std::array<StatType, StatCount> StatsModifier::Modifiers = {
    StatType::HealthMax,     StatType::Attack,         StatType::AttackWeapon,
    StatType::Defence,       StatType::DefenceWeapon,  StatType::DefenceSkills,
    StatType::SpeedMax,      StatType::CriticalChance, StatType::CriticalAmount,
    StatType::Soak,          StatType::Leech,          StatType::Mastery,
    StatType::Resistance,    StatType::VisionRadius,   StatType::VisibilityRadius,
    StatType::Vulnerability,
};

AbsoluteAndFactorModifier StatsModifier::GetStatModifier(StatType stat) const
{
    // The return type is spelled out because std::visit needs the same one for every kind of
    // field. A field without a factor is widened, and its Factor keeps the default.
    return std::visit([&](auto member) -> AbsoluteAndFactorModifier { return {this->*member}; },
                      Component::Stats::RowOf(stat).Modifier);
}

bool StatsModifier::IsAnyStatModified() const
{
    return std::ranges::any_of(Modifiers, [&](StatType stat) { return IsStatModified(stat); });
}

StatsModifier StatsModifier::operator-(const StatsModifier& other) const
{
    auto difference = *this;
    // Goes by the table, not by Modifiers, so a field without a row would keep the left operand's
    // value. An absolute part of 5 minus one of 3 leaves 2.
    for (auto& row : Component::Stats::StatTable())
        std::visit([&](auto member) { difference.*member -= other.*member; }, row.Modifier);
    return difference;
}

void AbsoluteModifier::Describe(Lib::Engine::TypeBuilder<AbsoluteModifier>& type) { type.Define({FIELD(Absolute)}); }

void AbsoluteAndFactorModifier::Describe(Lib::Engine::TypeBuilder<AbsoluteAndFactorModifier>& type)
{
    type.Define<AbsoluteModifier>({FIELD(Factor)});
}

void StatsModifier::Describe(Lib::Engine::TypeBuilder<StatsModifier>& type)
{
    type.Define({
        FIELD(HealthMaxModifier),
        FIELD(AttackModifier),
        FIELD(AttackWeaponModifier),
        FIELD(DefenceModifier),
        FIELD(DefenceWeaponModifier),
        FIELD(DefenceSkillsModifier),
        FIELD(SpeedModifier),
        FIELD(CriticalChanceModifier),
        FIELD(CriticalAmountModifier),
        FIELD(SoakModifier),
        FIELD(LeechModifier),
        FIELD(MasteryModifier),
        FIELD(ResistanceModifier),
        FIELD(VisionRadiusModifier),
        FIELD(VisibilityRadiusModifier),
        FIELD(VulnerabilityModifier),
    });
}

}
