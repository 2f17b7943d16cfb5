#include "config/loot/player_loot_drop_table.h"

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_extensions.h"
#include "config/ab/feature_switcher.h"
#include "config/abilities/consumable_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "core/math/weighted_random_roll.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/entity_manager.h"

#include <array>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using namespace Component::Inventory;
using App::Client::Shared::ABTesting::FeatureSwitcher;
using Lib::Engine::Mathematics::WeightedRandomRoll;
using Lib::Engine::Resources::ResourceId;

namespace
{

using PlayerDrop = std::vector<DropWithLevel<LootConfig>>;

// One of the things that a draw can give: a worn item, all consumables, a table's roll, or nothing.
struct Candidate
{
    std::uint32_t Weight = 0;
    EquippedInventoryItem* Item = nullptr;
    bool IsConsumables = false;
    LootDropTable* Table = nullptr;

    std::uint32_t GetWeight() const { return Weight; }
};

void RollTable(LootDropTable& table, std::uint32_t category, PlayerDrop& drop)
{
    table.CalculateDrop(category);
    table.GetDropWithLevel(drop);
}

// What everybody wears never drops, nor what cannot lie on the ground.
bool CanDrop(const EquippedInventoryItem& item)
{
    auto* config = item.ItemConfig.Resource();
    return config && config->LootConfig() && !ItemsConfig::IsDefaultItem(*config);
}

Candidate ItemCandidate(EquippedInventoryItem& item, std::uint32_t weight)
{
    return CanDrop(item) ? Candidate{.Weight = weight, .Item = &item} : Candidate{};
}

Candidate RewardCandidate(const PlayerDropGroup& group, std::uint8_t kills)
{
    for (auto& interval : group.RewardPerVictimsKills)
        if (interval.From <= kills && kills <= interval.To)
            return {.Weight = group.RewardPerVictimKillsWeight, .Table = interval.LootDropTable.Config()};
    return {};
}

std::array<Candidate, 10> CandidatesOf(const PlayerDropGroup& group, EquippedItems& worn, std::uint8_t kills)
{
    return {
        ItemCandidate(worn.Head, group.HeadWeight),
        ItemCandidate(worn.Body, group.BodyWeight),
        ItemCandidate(worn.Legs, group.LegsWeight),
        ItemCandidate(worn.WeaponPrimary, group.WeaponWeight),
        FeatureSwitcher::AllowTwoWeaponSlots() ? ItemCandidate(worn.WeaponSecondary, group.WeaponWeight) : Candidate{},
        ItemCandidate(worn.Ring, group.RingWeight),
        ItemCandidate(worn.Wings, group.WingsWeight),
        Candidate{.Weight = group.ConsumableWeight, .IsConsumables = true},
        Candidate{.Weight = group.EmptyWeight},
        RewardCandidate(group, kills),
    };
}

void DropItem(EquippedInventoryItem& item, PlayerDrop& drop)
{
    auto& config = *item.ItemConfig.Resource();
    drop.push_back(
        {ResourceId<LootConfig>::GetId(config.LootConfig()), item.Level, item.Model.Resource(), item.Color.Resource()});

    // later groups find the place without it
    item = {ResourceId<AWearableMetaItemConfig>::GetId(ItemsConfig::GetDefaultReplacement(config)), 1, {}, {}};
}

// one of each slot
void DropConsumables(std::span<ConsumableSlot> slots, PlayerDrop& drop)
{
    for (auto& slot : slots)
    {
        auto* config = slot.ConfigId.Resource();
        if (!config || !config->LootConfig())
            continue;
        if (ConsumableExtensions::TryRemoveConsumable(slots, slot.ConfigId, ConsumableExtensions::AnySlot))
            drop.push_back({ResourceId<LootConfig>::GetId(config->LootConfig()), 0});
    }
}

}

void PlayerLootDropTable::RollPlayerDrop(Lib::Engine::ECS::EntityManager& entities, Lib::Engine::ECS::Entity player,
                                         std::uint32_t category, PlayerDrop& drop) const
{
    auto worn = entities.Get<EquippedItems>(player);
    auto kills = entities.Get<Component::Stats::PlayerKills>(player).Value;
    auto& consumables = entities.Get<Lib::Engine::ECS::Buffer<ConsumableSlot>>(player);

    for (auto& group : DropGroups)
    {
        auto candidates = CandidatesOf(group, worn, kills);
        auto* drawn = WeightedRandomRoll::Roll(candidates);
        if (!drawn)
            continue;
        if (drawn->Item)
            DropItem(*drawn->Item, drop);
        else if (drawn->IsConsumables)
            DropConsumables({consumables.Data(), static_cast<std::size_t>(consumables.Count())}, drop);
        else if (drawn->Table)
            RollTable(*drawn->Table, category, drop);
    }
    if (auto* additional = AdditionalLoot.Config())
        RollTable(*additional, category, drop);
}

void PlayerKillsInterval::Describe(Lib::Engine::TypeBuilder<PlayerKillsInterval>& type)
{
    type.Define({
        FIELD(From),
        FIELD(To),
        FIELD(LootDropTable),
    });
}

void PlayerDropGroup::Describe(Lib::Engine::TypeBuilder<PlayerDropGroup>& type)
{
    type.Define({
        FIELD(HeadWeight),
        FIELD(BodyWeight),
        FIELD(LegsWeight),
        FIELD(WeaponWeight),
        FIELD(RingWeight),
        FIELD(WingsWeight),
        FIELD(EmptyWeight),
        FIELD(ConsumableWeight),
        FIELD(RewardPerVictimsKills,
              .Tooltip = "Included in the drop roll if the victim has achieved that number of player kills"),
        FIELD(RewardPerVictimKillsWeight),
    });
}

void PlayerLootDropTable::Describe(Lib::Engine::TypeBuilder<PlayerLootDropTable>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(DropGroups),
        FIELD(AdditionalLoot),
    });
}

}
