#include "config/stats/updatable_stats.h"

#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/model/meta_inventory_item.h"
#include "battle/stats/stat_bonus.h"
#include "battle/stats/stat_table.h"
#include "config/items/wearable_item_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using namespace Component::Stats;

static_assert(sizeof(StatNumbers<std::int32_t>) == 16 && sizeof(StatNumbers<float>) == 16);

UpdatableStat::UpdatableStat(StatType type, const IBaseStats& baseStats) : _type(type)
{
    RowOf(type).SetBase(_numbers.data(), baseStats);
}

float UpdatableStat::GetValue() const { return RowOf(_type).ValueOf(_numbers.data()); }
float UpdatableStat::GetFraction() const { return RowOf(_type).FractionOf(_numbers.data()); }

void UpdatableStat::AddModifierEquip(const StatsModifier& statsModifier, StatBonus& bonus) const
{
    bonus.AddEquip(statsModifier.GetStatModifier(_type));
}

void UpdatableStat::AddModifierStatus(const StatsModifier& statsModifier, StatBonus& bonus) const
{
    bonus.AddStatus(statsModifier.GetStatModifier(_type));
}

void UpdatableStat::Update(const StatBonus& bonus) { RowOf(_type).Update(_numbers.data(), bonus); }

std::vector<UpdatableStat> ToUpdatableStats(const IBaseStats& baseStats,
                                            const std::vector<Inventory::Model::MetaInventoryItem>* items)
{
    std::vector<UpdatableStat> stats;
    for (auto& row : StatTable())
    {
        auto& stat = stats.emplace_back(row.Stat, baseStats);
        if (!items)
            continue;

        StatBonus bonus{};
        for (auto& item : *items)
            stat.AddModifierEquip(item.Config->GetStatsByLevel(item.Level), bonus);
        stat.Update(bonus);
    }
    return stats;
}

}
