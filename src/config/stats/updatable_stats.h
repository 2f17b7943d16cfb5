#pragma once

#include "config/stats/stat_type.h"

#include <array>
#include <cstdint>
#include <vector>

namespace Mechanic::Inventory::Model
{

struct MetaInventoryItem;

}

namespace Mechanic::Battle::Impl::Shared
{

namespace Component::Stats
{

struct StatBonus;

}

namespace Configs
{

class IBaseStats;
class StatsModifier;

// A stat outside of battles, calculated as there.
class UpdatableStat
{
public:
    // its value is the base value
    UpdatableStat(StatType type, const IBaseStats& baseStats);

    StatType Type() const { return _type; }
    float GetValue() const;
    // where the value lies between its limits
    float GetFraction() const;

    // Add up what changes the stat, then update it.
    void AddModifierEquip(const StatsModifier& statsModifier, Component::Stats::StatBonus& bonus) const;
    void AddModifierStatus(const StatsModifier& statsModifier, Component::Stats::StatBonus& bonus) const;
    void Update(const Component::Stats::StatBonus& bonus);

private:
    StatType _type;
    // the component's four numbers
    alignas(4) std::array<std::uint8_t, 16> _numbers{};
};

// All stats, in alphabetical order. Without a list of items they keep the base values, which may lie outside the
// limits.
std::vector<UpdatableStat> ToUpdatableStats(const IBaseStats& baseStats,
                                            const std::vector<Inventory::Model::MetaInventoryItem>* items);

}

}
