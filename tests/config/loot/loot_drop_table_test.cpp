#include "config/loot/loot_drop_table.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "config/abilities/consumable_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/player_loot_drop_table.h"
#include "engine/base/random.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/entity_manager.h"
#include "engine/ecs/world.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Configs;
using namespace Mechanic::Battle::Impl::Shared::Component::Inventory;
using Lib::Engine::ECS::Archetype;
using Lib::Engine::ECS::Buffer;
using Lib::Engine::Resources::ResourceId;

namespace
{

std::string Nested(int next)
{
    return R"({ "$type": "LootDropTable", "_alwaysDrops": [{ "Item": "Preloaded/Coin" }, { "Item": "Preloaded/Nested)" +
           std::to_string(next) + R"(" }] })";
}

const std::map<std::string, std::string> files{
    {"Game.asset", R"({ "$type": "GameConfig", "_items": "Preloaded/Items" })"},
    {"Items.asset", R"({ "$type": "ItemsConfig", "DefaultHeadItem": "Preloaded/Cap" })"},
    {"Cap.asset", R"({ "$type": "HeadItemConfig", "_lootConfig": "Preloaded/Coin" })"},
    {"Helmet.asset", R"({ "$type": "HeadItemConfig", "_lootConfig": "Preloaded/HelmetLoot" })"},
    {"Kilt.asset", R"({ "$type": "LegsItemConfig" })"},
    {"Potion.asset", R"({ "$type": "ConsumableConfig", "Capacity": 3, "_lootConfig": "Preloaded/PotionLoot" })"},
    {"Coin.asset", R"({ "$type": "LootConfig" })"},
    {"Gem.asset", R"({ "$type": "LootConfig" })"},
    {"HelmetLoot.asset", R"({ "$type": "LootConfig" })"},
    {"PotionLoot.asset", R"({ "$type": "LootConfig" })"},
    {"Gates.asset", R"({ "$type": "LootDropTable",
        "_alwaysDrops": [{ "Category": 1, "Item": "Preloaded/Coin" }, { "Item": "Preloaded/GatesBelow" }],
        "_groups": [[{ "Category": 2, "Weight": 1, "Item": "Preloaded/Gem" }],
                    [{ "Weight": 0, "Item": "Preloaded/Gem" }], []] })"},
    {"GatesBelow.asset", R"({ "$type": "LootDropTable",
        "_groups": [[{ "Category": 3, "Weight": 1, "Item": "Preloaded/Gem" }]] })"},
    {"Seldom.asset", R"({ "$type": "LootDropTable",
        "_groups": [[{ "Weight": 1, "Item": "Preloaded/Gem" }, { "Weight": 3 }]] })"},
    {"Amounts.asset", R"({ "$type": "LootDropTable", "_alwaysDrops": [
        { "Item": { "$type": "CurrencyDrop", "CurrencyType": "Soft" }, "MinCount": 3, "MaxCount": 6 },
        { "Item": { "$type": "BattlePassDrop" }, "MinCount": 4, "MaxCount": 4 }] })"},
    {"Nested0.asset", Nested(1)},
    {"Nested1.asset", Nested(2)},
    {"Nested2.asset", Nested(3)},
    {"Nested3.asset", Nested(4)},
    {"Nested4.asset", Nested(5)},
    {"Nested5.asset", Nested(0)},
    {"Player.asset", R"({ "$type": "PlayerLootDropTable", "AdditionalLoot": "Preloaded/Gates", "DropGroups": [
        { "HeadWeight": 1, "BodyWeight": 1000000, "LegsWeight": 1000000 }, { "HeadWeight": 1000000, "ConsumableWeight": 1 },
        { "RewardPerVictimKillsWeight": 1, "RewardPerVictimsKills": [
            { "From": 0, "To": 2, "LootDropTable": "Preloaded/Gem2" },
            { "From": 2, "To": 5, "LootDropTable": "Preloaded/Gates" }] }] })"},
    {"Gem2.asset", R"({ "$type": "LootDropTable",
        "_alwaysDrops": [{ "Item": "Preloaded/Gem" }, { "Item": "Preloaded/Gem" }] })"},
};

class Loot : public testing::Test
{
protected:
    static void SetUpTestSuite() { Preload::AddTypes<>(); }

    template <class T>
    static T& Find(const char* name)
    {
        return *Preload::Resources().FindAtPath<T>(name);
    }

    static std::string Roll(const char* name, std::uint32_t category)
    {
        auto& table = Find<LootDropTable>(name);
        table.CalculateDrop(category);
        std::string drop;
        for (auto id : table.GetDrop<LootConfig>())
            drop += id.Resource()->Name() + " ";
        return drop;
    }

    Preload _preload{files};
};

}

TEST_F(Loot, CountsFromItsCategoryOn)
{
    struct
    {
        std::uint32_t Category;
        const char* Drop;
    } cases[] = {{0, ""}, {1, "Coin "}, {2, "Coin Gem "}, {3, "Coin Gem Gem "}};
    for (auto& c : cases)
        EXPECT_EQ(Roll("Gates", c.Category), c.Drop) << c.Category;
}

TEST_F(Loot, LeavesNothingItsShareOfTheWeight)
{
    Lib::Engine::Random::Reseed(1);
    int gems = 0;
    for (int i = 0; i < 4000; ++i)
        gems += Roll("Seldom", 0).empty() ? 0 : 1;
    EXPECT_NEAR(gems, 1000, 150);
}

TEST_F(Loot, ComesInAmountsBelowTheLargest)
{
    auto& table = Find<LootDropTable>("Amounts");
    std::map<int, int> amounts;
    for (int i = 0; i < 200; ++i)
    {
        table.CalculateDrop(0);
        ASSERT_EQ(table.Results().size(), 2u);
        ++amounts[table.Results()[0].Quantity];
        EXPECT_EQ(table.Results()[1].Quantity, 4);
    }
    EXPECT_EQ(amounts.size(), 3u);
    EXPECT_EQ(amounts.begin()->first, 3);
    EXPECT_EQ(amounts.rbegin()->first, 5);
}

TEST_F(Loot, EndsAtTheFifthNestedTable)
{
    RecordedLog log;
    EXPECT_EQ(Roll("Nested0", 0), "Coin Coin Coin Coin Coin Coin ");
    EXPECT_EQ(log.Lines(), (std::vector<std::string>{"Error: [Max DropTable depth reached]"}));
}

// An empty place and what has no loot never drop, however heavy. The helmet is gone after the first group.
TEST_F(Loot, OfAPlayerIsWhatHeHas)
{
    Mechanic::Battle::RegisterBattleComponents();
    Lib::Engine::ECS::World world("battle");
    auto& entities = world.EntityManager();
    auto player =
        entities.CreateEntity(Archetype::Of<EquippedItems, Component::Stats::PlayerKills, Buffer<ConsumableSlot>>());

    auto item = [](const char* name) {
        return ResourceId<AWearableMetaItemConfig>::GetId(&Find<AWearableMetaItemConfig>(name));
    };
    entities.Get<EquippedItems>(player).Head = {item("Helmet"), 3, {}, {}};
    entities.Get<EquippedItems>(player).Legs = {item("Kilt"), 1, {}, {}};
    entities.Get<Component::Stats::PlayerKills>(player).Value = 2;
    auto potion = ResourceId<ConsumableConfig>::GetId(&Find<ConsumableConfig>("Potion"));
    entities.Get<Buffer<ConsumableSlot>>(player) = {ConsumableSlot({}, potion, 3), ConsumableSlot({}, {}, 0)};

    std::vector<DropWithLevel<LootConfig>> loots;
    Find<PlayerLootDropTable>("Player").RollPlayerDrop(entities, player, 1, loots);
    std::string drop;
    for (auto& loot : loots)
        drop += loot.Id.Resource()->Name() + std::to_string(loot.Level) + " ";

    EXPECT_EQ(drop, "HelmetLoot3 PotionLoot0 Gem1 Gem1 Coin1 ");
    EXPECT_EQ(entities.Get<Buffer<ConsumableSlot>>(player).Data()[0].Count, 2);
    EXPECT_EQ(entities.Get<EquippedItems>(player).Head.Level, 3);
}
