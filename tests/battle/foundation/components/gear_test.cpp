#include "battle/foundation/components/inventory_extensions.h"
#include "battle/foundation/factory/inventory_helper.h"
#include "battle/foundation/model/equipment_data.h"
#include "battle/match/loot/dropped_item.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/weapon_config.h"
#include "config/bots/equipment_levels.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_configs.h"
#include "config/items/items_config.h"
#include "config/loot/loot_drop_table.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component::Inventory;
using Component::Loot::ItemComparison;
using Configs::StatConfig;
using Lib::Engine::Resources::ResourceId;

namespace
{

const std::map<std::string, std::string> files{
    {"Game.asset", R"({ "$type": "GameConfig", "_items": "Preloaded/Items", "_classes": "Preloaded/Classes",
        "_skills": "Preloaded/Skills", "GeneralLootConfig": { "LootIsBetterFromAnotherFamilyGradeDifference": 1 } })"},
    {"Items.asset",
     R"({ "$type": "ItemsConfig", "DefaultHeadItem": "Preloaded/Cap", "DefaultWeaponItem": "Preloaded/Fist",
        "_headItems": ["Preloaded/Cap", "Preloaded/Iron2", "Preloaded/Iron3"], "_weaponsItems": ["Preloaded/Sword"],
        "_itemDiffSettings": ["Preloaded/Attack", "Preloaded/Leech"] })"},
    {"Classes.asset",
     R"({ "$type": "PlayerClassSetConfig", "_defaultClass": "Preloaded/Peasant", "_classes": ["Preloaded/Knight"] })"},
    {"Skills.asset", R"({ "$type": "SkillsConfig", "_defaultManeuver": "Preloaded/Roll" })"},
    {"Peasant.asset", R"({ "$type": "PlayerClassConfig" })"},
    {"Knight.asset", R"({ "$type": "PlayerClassConfig", "_metaUid": "knight", "_defaultWeapon": "Preloaded/Sword",
        "_skills": ["Preloaded/Hit", null, "Preloaded/Hit"] })"},

    {"Cap.asset", R"({ "$type": "HeadItemConfig", "_metaUid": "cap", "_family": 1, "_grade": 9 })"},
    {"Iron2.asset", R"({ "$type": "HeadItemConfig", "_metaUid": "iron", "_family": 1, "_grade": 2,
        "_levels": [{ "AttackModifier": { "Absolute": 5 } },
                    { "AttackModifier": { "Absolute": 5, "Factor": 0.5 }, "LeechModifier": { "Absolute": 1 } }] })"},
    {"Iron3.asset", R"({ "$type": "HeadItemConfig", "_family": 1, "_grade": 3 })"},
    {"Wood3.asset", R"({ "$type": "HeadItemConfig", "_family": 2, "_grade": 3 })"},
    {"Wood4.asset", R"({ "$type": "HeadItemConfig", "_family": 2, "_grade": 4 })"},
    {"Fist.asset", R"({ "$type": "WeaponConfig" })"},
    {"Sword.asset", R"({ "$type": "WeaponConfig", "_metaUid": "sword", "AbilityConfig": "Preloaded/Strike" })"},

    {"Strike.asset", R"({ "$type": "AbilityConfig", "_effect": "Preloaded/Graph" })"},
    {"Jump.asset", R"({ "$type": "AbilityConfig", "IsUltimate": true })"},
    {"Graph.asset", R"({ "$type": "EffectConfig" })"},
    {"Hit.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Strike" })"},
    {"Roll.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Jump" })"},
    {"ZdebugCARD1.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Jump" })"},
    {"Potion.asset", R"({ "$type": "ConsumableConfig", "Capacity": 3, "_lootConfig": "Preloaded/PotionLoot" })"},
    {"PotionLoot.asset", R"({ "$type": "LootConfig", "IsVisibleOnMinimap": true })"},

    {"Heads.asset", R"({ "$type": "LootDropTable",
        "_alwaysDrops": [{ "Item": "Preloaded/Iron3Loot", "Category": 4 }] })"},
    {"Iron3Loot.asset", R"({ "$type": "LootConfig", "_itemConfig": "Preloaded/Iron3" })"},
    {"Knights.asset", R"({ "$type": "LootDropTable", "_alwaysDrops": [{ "Item": "Preloaded/Knight" }] })"},

    {"Attack.asset", R"({ "$type": "StatConfig", "Stat": "AttackModifier" })"},
    {"Leech.asset", R"({ "$type": "StatConfig", "Stat": "LeechModifier" })"},
};

class Gear : public testing::Test
{
protected:
    static void SetUpTestSuite() { Preload::AddTypes<>(); }

    template <class T = Configs::AWearableMetaItemConfig>
    static T* Find(const char* name)
    {
        return name ? Preload::Resources().FindAtPath<T>(name) : nullptr;
    }

    static EquippedInventoryItem Worn(const char* name, std::uint16_t level)
    {
        return {ResourceId<Configs::AWearableMetaItemConfig>::GetId(Find(name)), level, {}, {}};
    }

    static std::string NameOf(const auto& id) { return id.IsEmpty() ? "" : id.Resource()->Name(); }

    Preload _preload{files};
};

}

TEST_F(Gear, IsBetterByGradeLevelAndFamily)
{
    using enum ItemComparison;

    struct
    {
        const char* Worn;
        int Level;
        const char* Other;
        int OtherLevel;
        ItemComparison Configs, WithLevels;
    } cases[] = {
        {"Cap", 5, "Iron2", 1, Better, Better}, // what everybody has, whatever its grade
        {"Iron2", 1, "Iron3", 1, Better, Better},   {"Iron2", 1, "Iron2", 1, Worse, Worse},
        {"Iron2", 1, "Iron2", 2, Worse, Better},    {"Iron3", 1, "Iron2", 5, Worse, Worse},
        {"Iron2", 1, "Wood3", 5, Neutral, Neutral}, // another family must be better by more than 1
        {"Iron2", 1, "Wood4", 1, Better, Better},   {"Wood4", 1, "Iron2", 1, Neutral, Neutral},
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(Find(c.Worn)->Compare(*Find(c.Other)), c.Configs) << c.Worn << " " << c.Other;
        EXPECT_EQ(Worn(c.Worn, std::uint16_t(c.Level)).CompareWithLevel(*Find(c.Other), std::uint16_t(c.OtherLevel)),
                  c.WithLevels)
            << c.Worn << " " << c.Other;
    }
}

TEST_F(Gear, TakesTheWeaponsPlaceInHand)
{
    EquippedItems items{};
    items.Head = Worn("Iron2", 2);
    items.WeaponPrimary = Worn("Sword", 1);
    items.WeaponSecondary = Worn("Fist", 1);
    items.SelectWeapon(false);

    auto dropped = items.Replace(Find("Sword"), 4, nullptr, nullptr);
    EXPECT_EQ(dropped.value().ItemConfig, Find("Fist"));
    EXPECT_EQ(items.WeaponSecondary, Worn("Sword", 4));
    EXPECT_EQ(items.WeaponPrimary, Worn("Sword", 1));

    EXPECT_FALSE(items.ReplaceIfBetter(Find("Iron2"), 2, nullptr, nullptr));
    dropped = items.ReplaceIfBetter(Find("Iron3"), 1, nullptr, nullptr);
    EXPECT_EQ(dropped.value().Level, 2);
    EXPECT_EQ(items.Head, Worn("Iron3", 1));

    RecordedLog log;
    EXPECT_FALSE(items.Replace(nullptr, 1, nullptr, nullptr));
    EXPECT_FALSE(items.IsBetter(nullptr, 1));
    EXPECT_EQ(log.Lines(), (std::vector<std::string>{"Error: [EquippedItems]: Can't replace item ! Unsupported type",
                                                     "Error: [EquippedItems]: Can't compare item ! Unsupported type"}));
}

TEST_F(Gear, TellsWhatAnExchangeChanges)
{
    auto& iron = *Find("Iron2");
    auto& items = *Find<Configs::ItemsConfig>("Items");
    struct
    {
        int Level, OldLevel;
        std::vector<std::pair<float, StatConfig::ModifierOperation>> Changes;
    } cases[] = {
        {1, 1, {}},
        {2, 1, {{0.5f, StatConfig::ModifierOperation::Factor}}}, // leech is never shown
        {1, 2, {{-0.5f, StatConfig::ModifierOperation::Factor}}},
    };
    for (auto& c : cases)
    {
        auto list = items.GetItemDiff(iron.GetDiff(std::uint16_t(c.Level), iron, std::uint16_t(c.OldLevel)));
        ASSERT_EQ(list.size(), c.Changes.size()) << c.Level << " " << c.OldLevel;
        for (std::size_t i = 0; i < list.size(); ++i)
        {
            EXPECT_EQ(NameOf(list[i].StatId), "Attack");
            EXPECT_EQ(std::pair(list[i].Value, list[i].Operation), c.Changes[i]);
        }
    }

    // bots may have levels that an item lacks: once in the log, not in every tick
    RecordedLog log;
    EXPECT_EQ(iron.GetStatsByLevel(0).AttackModifier.Absolute, 5);
    EXPECT_EQ(iron.GetStatsByLevel(0).AttackModifier.Absolute, 5);
    EXPECT_EQ(log.Lines(), (std::vector<std::string>{"Error: [Can't find level (0) stats for item Iron2!]"}));
}

TEST_F(Gear, ConsumablesAreTakenFromTheFirstSlotThatHasThem)
{
    using Configs::Consumables::ConsumableFamily;

    auto* potion = Find<Configs::ConsumableConfig>("Potion");
    EXPECT_TRUE(potion->IsVisibleOnMap()); // its loot stands under an older name

    const auto id = ResourceId<Configs::ConsumableConfig>::GetId(potion);
    struct
    {
        int Slot;
        bool IsTaken;
        std::vector<int> Left;
    } cases[] = {
        {-1, true, {0, 2, 1}}, {0, false, {0, 3, 1}},  {2, true, {0, 3, 0}},
        {3, false, {0, 3, 1}}, {-2, false, {0, 3, 1}},
    };
    for (auto& c : cases)
    {
        std::vector<ConsumableSlot> slots{
            {ConsumableFamily::Heal, id, 0}, {ConsumableFamily::Heal, id, 9}, {ConsumableFamily::Heal, id, 1}};
        EXPECT_EQ(ConsumableExtensions::TryRemoveConsumable(slots, id, c.Slot), c.IsTaken) << c.Slot;
        EXPECT_EQ((std::vector<int>{slots[0].Count, slots[1].Count, slots[2].Count}), c.Left) << c.Slot;
    }
}

TEST_F(Gear, PlayersWearWhatTheyOwnAndDefaults)
{
    using Api::Protocol::Message::HttpResponse::Models::EquipmentData;
    using Api::Protocol::Message::HttpResponse::Models::InventoryItem;

    auto item = [](const char* id) {
        InventoryItem owned;
        owned.ConfigMetaId = id;
        owned.Level = 3;
        return owned;
    };
    struct
    {
        const char *Class, *Head;
        const char *ClassName, *Worn, *Weapon;
    } cases[] = {
        {"knight", "iron", "Knight", "Iron2", "Sword"},
        {"knight", "sword", "Knight", "Cap", "Sword"}, // no weapon on the head
        {"wizard", "", "Peasant", "Cap", "Fist"},
    };
    for (auto& c : cases)
    {
        EquipmentData equipment;
        equipment.HeadItem = item(c.Head);
        equipment.Class.emplace().ConfigMetaId = c.Class;
        auto worn = InventoryHelper::GetEquippedItemsByMetaData(equipment);
        EXPECT_EQ(NameOf(InventoryHelper::GetEquippedClassByMetaData(equipment).ConfigId), c.ClassName);
        EXPECT_EQ(NameOf(worn.Head.ItemConfig), c.Worn);
        EXPECT_EQ(worn.Head.Level, 3);
        EXPECT_EQ(NameOf(worn.ActiveWeapon().ItemConfig), c.Weapon);
        EXPECT_EQ(NameOf(worn.InactiveWeapon().ItemConfig), "Fist");
    }
}

TEST_F(Gear, RandomFightersWearWhatTheirTablesGive)
{
    auto table = [](const char* name) { return name ? Find<Configs::LootDropTable>(name) : nullptr; };
    auto& items = *Find<Configs::ItemsConfig>("Items");
    const Configs::EquipmentLevels levels{1, 2, 3, 4, 5, 6, 7};

    struct
    {
        const char *Classes, *Own, *Given;
        const char *Class, *Head, *Weapon;
    } cases[] = {
        {"Knights", "Heads", nullptr, "Knight", "Iron3", "Sword"}, // the class's weapon
        {"Heads", "Heads", nullptr, "Peasant", "Iron3", "Fist"},   // there are no classes in it
        {"Knights", "Heads", "Knights", "Knight", "Cap", "Sword"},
        {"Heads", nullptr, "Heads", "Peasant", nullptr, "Sword"}, // any head, and the only weapon
    };
    for (auto& c : cases)
    {
        items.RandomArmorDropTable = table(c.Own);
        auto playerClass = InventoryHelper::GetRandomClass(*table(c.Classes));
        auto worn = InventoryHelper::GetRandomEquippedItems(*playerClass.Config(), levels, table(c.Given), nullptr);

        SCOPED_TRACE(testing::Message() << c.Class << " " << c.Weapon);
        EXPECT_EQ(NameOf(playerClass.ConfigId), c.Class);
        EXPECT_EQ(playerClass.Level, 1);
        if (c.Head)
            EXPECT_EQ(NameOf(worn.Head.ItemConfig), c.Head);
        EXPECT_EQ(NameOf(worn.ActiveWeapon().ItemConfig), c.Weapon);
        EXPECT_EQ(NameOf(worn.InactiveWeapon().ItemConfig), "Fist");
        EXPECT_EQ((std::vector<int>{worn.Head.Level, worn.Wings.Level, worn.ActiveWeapon().Level}),
                  (std::vector{1, 5, 6}));
    }
}

TEST_F(Gear, AbilitiesKnowWhereTheyComeFrom)
{
    auto& knight = *Find<Configs::PlayerClassConfig>("Knight");
    const auto album = InventoryHelper::GetAlbumByClass(knight);
    const auto items = InventoryHelper::GetDefaultEquippedItems(knight);
    auto* strike = Find<Configs::AbilityConfig>("Strike");
    auto* jump = Find<Configs::AbilityConfig>("Jump");

    EXPECT_EQ(CardExtensions::GetAbilities(album),
              (std::vector<Configs::AbilityConfig*>{strike, nullptr, strike, jump}));
    EXPECT_FALSE(CardExtensions::GetUltimateSkill(album)); // the maneuver is no skill
    EXPECT_TRUE(CardExtensions::GetCard(album, 4).ConfigId.IsEmpty());

    EXPECT_EQ(strike->GetAbilityType(album, items), Configs::AbilityType::Attack);
    EXPECT_EQ(jump->GetAbilityType(album, items), Configs::AbilityType::Maneuver);
    EXPECT_EQ(strike->GetAbilityType(album, {}), Configs::AbilityType::Skill);

    EXPECT_EQ(Configs::WeaponConfig::GetWeaponByAbility(strike), Find("Sword"));
    EXPECT_EQ(Configs::WeaponConfig::GetWeaponByAbility(jump), nullptr);
    EXPECT_EQ(Configs::CardConfig::GetCardByAbility(jump)->Name(), "Roll"); // not the developers' card after it
}
