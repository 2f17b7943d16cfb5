#pragma once

#include "config/stats/base_stats.h"
#include "config/stats/stats_modifier.h"
#include "engine/ecs/component_types.h"

#include <cstdint>
#include <span>
#include <variant>

// How each stat is calculated. Code that treats all stats alike walks through this table.
namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

struct StatBonus;

// They differ only where a minimum was authored above the maximum.
enum class LimitRule
{
    LowerBoundFirst,
    UpperBoundFirst,
};

struct StatRow
{
    Configs::StatType Stat;

    // where base value and limits stand in the tables of fighters; its type is that of the stat
    std::variant<std::int16_t Configs::StatValues::*, std::int32_t Configs::StatValues::*, float Configs::StatValues::*>
        Number;

    // where items, scenarios and bots change it
    std::variant<Configs::AbsoluteModifier Configs::StatsModifier::*,
                 Configs::AbsoluteAndFactorModifier Configs::StatsModifier::*>
        Modifier;

    // steps in one unit
    int Precision;
    LimitRule Limits;

    // of the stat, and of the status that modifies it
    Lib::Engine::ECS::ComponentType (*Component)();
    Lib::Engine::ECS::ComponentType (*Status)();

    // `stat` is a component of this row, as EntityManager::Find gives it
    void SetBase(void* stat, const Configs::IBaseStats& baseStats) const;

    // Calculates the value anew. One that is too large to count stays as it was.
    void Update(void* stat, const StatBonus& bonus) const;

    float ValueOf(const void* stat) const;
    // where the value lies between its limits; 0 when they are equal
    float FractionOf(const void* stat) const;
};

// in alphabetical order
std::span<const StatRow, Configs::StatCount> StatTable();
const StatRow& RowOf(Configs::StatType stat);

}
