#include "battle/stats/stat_table.h"

#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/stats/stat_bonus.h"
#include "battle/stats/stat_calculator.h"
#include "core/math/math_extension.h"
#include "engine/base/numbers.h"

#include <algorithm>
#include <array>

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

using Configs::StatsModifier;
using Configs::StatValues;

namespace
{

template <class TStat, class T, class TModifier>
constexpr StatRow Row(T StatValues::* number, TModifier StatsModifier::* modifier, int precision, LimitRule limits)
{
    static_assert(std::derived_from<TStat, StatNumbers<T>>);
    return {TStat::Type,
            number,
            modifier,
            precision,
            limits,
            &Lib::Engine::ECS::ComponentTypeOf<TStat>,
            &Lib::Engine::ECS::ComponentTypeOf<Motion::Status::ModifierStatus<TStat>>};
}

constexpr auto Lower = LimitRule::LowerBoundFirst;
constexpr auto Upper = LimitRule::UpperBoundFirst;

constexpr std::array<StatRow, Configs::StatCount> Table = {
    Row<Attack>(&StatValues::Attack, &StatsModifier::AttackModifier, 1, Lower),
    Row<AttackWeapon>(&StatValues::AttackWeapon, &StatsModifier::AttackWeaponModifier, 100, Upper),
    Row<CriticalAmount>(&StatValues::CritFactor, &StatsModifier::CriticalAmountModifier, 100, Lower),
    Row<CriticalChance>(&StatValues::CritChance, &StatsModifier::CriticalChanceModifier, 100, Lower),
    Row<Defence>(&StatValues::Defense, &StatsModifier::DefenceModifier, 1, Lower),
    Row<DefenceSkills>(&StatValues::DefenseSkills, &StatsModifier::DefenceSkillsModifier, 1, Lower),
    Row<DefenceWeapon>(&StatValues::DefenseWeapon, &StatsModifier::DefenceWeaponModifier, 1, Lower),
    Row<HealthMax>(&StatValues::HealthCap, &StatsModifier::HealthMaxModifier, 1, Upper),
    Row<Leech>(&StatValues::Leech, &StatsModifier::LeechModifier, 100, Lower),
    Row<Mastery>(&StatValues::Mastery, &StatsModifier::MasteryModifier, 100, Lower),
    Row<Resistance>(&StatValues::Resistance, &StatsModifier::ResistanceModifier, 100, Lower),
    Row<Soak>(&StatValues::Soak, &StatsModifier::SoakModifier, 100, Lower),
    Row<SpeedMax>(&StatValues::Speed, &StatsModifier::SpeedModifier, 100, Lower),
    Row<VisibilityRadius>(&StatValues::VisibilityRadius, &StatsModifier::VisibilityRadiusModifier, 100, Upper),
    Row<VisionRadius>(&StatValues::VisionRadius, &StatsModifier::VisionRadiusModifier, 100, Upper),
    Row<Vulnerability>(&StatValues::Vulnerability, &StatsModifier::VulnerabilityModifier, 100, Lower),
};
static_assert(std::ranges::is_sorted(Table, {}, &StatRow::Stat) &&
              Table.back().Stat == Configs::StatType::Vulnerability);

template <class T>
T Limited(T value, T min, T max, LimitRule rule)
{
    if (rule == LimitRule::UpperBoundFirst)
        return std::max(std::min(value, max), min);
    return value < min ? min : value > max ? max : value;
}

// Whole numbers from the formula: those of 16 bits are limited as integers, those of 32 bits as floats.
std::int16_t LimitedResult(float result, const StatNumbers<std::int16_t>& stat, LimitRule rule)
{
    auto whole = Lib::Engine::RoundTo<std::int32_t>(result);
    return std::int16_t(Limited<std::int32_t>(whole, stat.MinValue, stat.MaxValue, rule));
}

std::int32_t LimitedResult(float result, const StatNumbers<std::int32_t>& stat, LimitRule rule)
{
    return Lib::Engine::TruncTo<std::int32_t>(Limited(result, float(stat.MinValue), float(stat.MaxValue), rule));
}

float LimitedResult(float result, const StatNumbers<float>& stat, LimitRule rule)
{
    return Limited(result, stat.MinValue, stat.MaxValue, rule);
}

// Calls visit(numbers, member) with the component's numbers in their type.
template <class TVisit>
auto WithNumbers(const StatRow& row, void* stat, TVisit&& visit)
{
    return std::visit(
        [&]<class T>(T StatValues::* member) { return visit(*static_cast<StatNumbers<T>*>(stat), member); },
        row.Number);
}

}

std::span<const StatRow, Configs::StatCount> StatTable() { return Table; }
const StatRow& RowOf(Configs::StatType stat) { return Table[std::size_t(stat)]; }

void StatRow::SetBase(void* stat, const Configs::IBaseStats& baseStats) const
{
    WithNumbers(*this, stat, [&](auto& numbers, auto member) {
        numbers.BaseValue = numbers.Value = baseStats.Base().*member;
        numbers.MinValue = baseStats.Min().*member;
        numbers.MaxValue = baseStats.Max().*member;
    });
}

void StatRow::Update(void* stat, const StatBonus& bonus) const
{
    WithNumbers(*this, stat, [&](auto& numbers, auto) {
        if (auto result = StatCalculator::CalculateActualStatValue(float(numbers.BaseValue), bonus, Precision))
            numbers.Value = LimitedResult(*result, numbers, Limits);
    });
}

float StatRow::ValueOf(const void* stat) const
{
    return WithNumbers(*this, const_cast<void*>(stat), [](auto& numbers, auto) { return float(numbers.Value); });
}

float StatRow::FractionOf(const void* stat) const
{
    return WithNumbers(*this, const_cast<void*>(stat), [](auto& numbers, auto) {
        if (numbers.MinValue == numbers.MaxValue)
            return 0.f;
        return Lib::Engine::Mathematics::MathExtension::Fraction(float(numbers.Value), float(numbers.MinValue),
                                                                 float(numbers.MaxValue));
    });
}

}
