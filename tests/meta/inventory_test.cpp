#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "config/items/items_config.h"
#include "meta/inventory/player_inventory_extensions.h"
#include "meta/states/squad_state.h"
#include "tests/meta/services_test.h"

namespace Mechanic::Meta::Testing
{

using namespace Configs;
using namespace Inventory::Model;

class InventoryTest : public SetClockTest
{
protected:
    Models::InventoryData _data =
        Api::Protocol::Message::JsonSerializers::ReadRecord<Models::InventoryData>(ParseJson(R"({
        "items": [{"id": 1, "item": "leather_cap", "level": 2, "exp": 5, "color": "red"}, {"id": 2, "item": "moon_hat"},
                  {"id": 3, "item": "leather_boots", "level": 1, "color": "moon"}],
        "classes": [{"id": 4, "class": "moon"}, {"id": 5, "class": "mage", "level": 1}],
        "colors": {"moon": 1, "blue": 2},
        "models": ["moon", "winged_helmet_model"]})"));
    MetaInventory _inventory = ToMetaInventory(_data);
};

TEST_F(InventoryTest, LeavesOutWhatHasNoConfigAndRefusesToWearIt)
{
    ASSERT_EQ(_inventory.Items.Available().size(), 2u);
    EXPECT_EQ(_inventory.Items.Available()[1].ToString(), "MetaItem(3, leather_boots)");
    EXPECT_EQ(_inventory.Items.Available()[1].Color, nullptr);
    EXPECT_EQ(_inventory.Classes.Available().size(), 1u);
    EXPECT_EQ(_inventory.Colors.at(0).Amount, 2u);
    EXPECT_EQ(_inventory.Models.size(), 1u);

    _inventory.WithEquipment({{}, 1, 3, {}}).WithEquipment({{}, {}, {}, 5});
    EXPECT_EQ(FromInventory(_inventory), (Calls::RequestBody::EquipmentUpdate{{}, 1, 3, 5}));
    try
    {
        _inventory.WithEquipment({{}, 2, {}, {}});
        FAIL();
    }
    catch (const ArgumentError& error)
    {
        EXPECT_EQ(error.Message(), "Entity with id 2 does not exist for category MetaInventoryItem.");
    }
}

TEST_F(InventoryTest, ThePlayerAndHisSquadMatesAreDressedAlike)
{
    _inventory.Items.Equip(1);
    States::SquadMemberState mate;
    mate.Equipment.emplace().HeadItem = _data.Items[0];

    auto& items = *CurrentConfig().Items;
    for (auto* wearer : std::initializer_list<const IEquipmentVisualInfoProvider*>{&_inventory, &mate})
    {
        const auto head = wearer->GetEquippedVisual<HeadItemConfig, HeadItemModelConfig>();
        EXPECT_EQ(head.Model, items.GetItemConfigByMetaUid("leather_cap")->DefaultModelConfigBase());
        EXPECT_EQ(head.Color->MetaUid, "red");
        EXPECT_EQ((wearer->GetEquippedVisual<BodyItemConfig, BodyItemModelConfig>().Model),
                  items.DefaultBodyItem->DefaultModel.Config());
        EXPECT_EQ(wearer->GetEquipped<BodyItemConfig>(ItemSlot::Head).Config, nullptr);
        EXPECT_THROW((wearer->GetEquippedVisual<HeadItemConfig, LegsItemModelConfig>()), Error);
        EXPECT_THROW((wearer->GetEquippedVisual<RingItemConfig, LegsItemModelConfig>()), OutOfRangeError);
    }

    const auto bare = _inventory.Items.GetEquippedOrDefault(ItemSlot::Body);
    EXPECT_TRUE(bare.IsBlocked && bare.IsViewed && !bare.IsOwned());
}

TEST_F(InventoryTest, ItemsDifferInAllButTheirMarker)
{
    const auto cap = _inventory.Items.GetById(1);
    const std::pair<void (*)(MetaInventoryItem&), bool> changes[] = {
        {[](auto& item) { item.IsViewed = true; }, true},
        {[](auto& item) { ++item.Level; }, false},
        {[](auto& item) { ++item.Experience; }, false},
        {[](auto& item) { item.Color = nullptr; }, false},
        {[](auto& item) { item.IsBlocked = true; }, false},
        {[](auto& item) { item.Model = item.ModelOrDefault(); }, false},
    };
    for (auto& entry : changes)
    {
        auto changed = cap;
        entry.first(changed);
        EXPECT_EQ(changed == cap, entry.second) << &entry - changes;
    }
}

TEST_F(InventoryTest, MarkersGoBothWaysAndACopyHasItsOwn)
{
    Profile::Model::PrivateMetaData metaData{{{5, 99, 3}, {"blue"}, {"winged_helmet_model"}}, {}};
    _inventory.ApplyMetaData(metaData);

    auto copy = _inventory;
    copy.ApplyMetaData({});
    EXPECT_FALSE(copy.Items.GetById(3).IsViewed);

    _inventory.ExtractMetaData(metaData);
    EXPECT_EQ(metaData.ViewedContent.EntityIds, (std::vector<std::uint32_t>{3, 5}));
    EXPECT_EQ(metaData.ViewedContent.Colors, Texts{"blue"});
    EXPECT_EQ(metaData.ViewedContent.Models, Texts{"winged_helmet_model"});
}

TEST(PlayerClass, ALevelUpNeedsTokensAndAFeeThatCanBePaid)
{
    PlayerClassConfig config;
    config.TokenRequirementPerLevel = {10, 0, 10};
    config.FeePerLevel = {100, 100, 0};
    const struct
    {
        int Level, Tokens, Soft;
        float Progress;
        bool IsAffordable;
    } cases[] = {
        {1, 10, 100, 1, true},  {1, 5, 100, 0.5f, false}, {1, 20, 99, 2, false},  {2, 0, 100, 1, true},
        {3, 10, 100, 1, false}, {4, 10, 100, 0, false},   {0, 10, 100, 0, false},
    };
    for (auto& c : cases)
    {
        MetaInventoryPlayerClass owned(1, config, false);
        owned.Level = c.Level;
        owned.Tokens = c.Tokens;
        EXPECT_EQ(owned.ProgressToNextLevel(), c.Progress) << &c - cases;
        EXPECT_EQ(owned.IsLevelUpAvailableAndEnoughCurrency(c.Soft), c.IsAffordable) << &c - cases;
    }
}

}
