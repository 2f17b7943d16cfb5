#include "battle/foundation/factory/equip_fighter.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/factory/create_fighter.h"
#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/entity_manager.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component::Inventory;
using Configs::Consumables::ConsumableFamily;
using Lib::Engine::ECS::Buffer;
using Lib::Engine::ECS::EntityManager;

namespace
{

const std::map<std::string, std::string> files{
    {"Game.asset", R"({ "$type": "GameConfig", "_items": "Preloaded/Items", "_classes": "Preloaded/Classes",
        "_skills": "Preloaded/Skills" })"},
    {"Items.asset", R"({ "$type": "ItemsConfig", "DefaultHeadItem": "Preloaded/Cap", "DefaultConsumableSlots":
        [{ "Count": 2, "ConsumableFamily": "Heal", "Consumable": "Preloaded/Potion" }] })"},
    {"Classes.asset", R"({ "$type": "PlayerClassSetConfig", "_defaultClass": "Preloaded/Peasant" })"},
    {"Peasant.asset", R"({ "$type": "PlayerClassConfig" })"},
    {"Skills.asset", R"({ "$type": "SkillsConfig", "_defaultManeuver": "Preloaded/Roll" })"},
    {"Roll.asset", R"({ "$type": "CardConfig" })"},
    {"Cap.asset", R"({ "$type": "HeadItemConfig" })"},
    {"Potion.asset", R"({ "$type": "ConsumableConfig", "Capacity": 3 })"},
    {"Red.asset", R"({ "$type": "ItemColorConfig", "_metaUid": "red" })"},
};

}

TEST(Equipment, OfThoseWhoBringNone)
{
    Preload::AddTypes<>();
    Mechanic::Battle::RegisterBattleComponents();
    Preload preload(files);
    EntityManager entities;
    auto fighter = entities.CreateEntity(GetPlayerArchetype());
    auto& worn = entities.Get<EquippedItems>(fighter);
    auto& consumables = entities.Get<Buffer<ConsumableSlot>>(fighter);

    InitDummyInventory(entities, fighter);
    EXPECT_EQ(worn.Head.ItemConfig.Resource()->Name(), "Cap");
    EXPECT_EQ(entities.Get<PlayerClassComponent>(fighter).Config()->Name(), "Peasant");
    EXPECT_EQ(entities.Get<Buffer<Card>>(fighter)[Card::MANEUVER_INDEX].Config()->Name(), "Roll");

    auto plain = worn;
    InitBotInventory(entities, fighter, plain, {}, {}, 1);
    EXPECT_EQ(worn.Head.Color.Resource()->Name(), "Red");
    EXPECT_EQ(worn.Legs.Color, worn.Head.Color);

    // the tutorial's players have the slots, but nothing in them
    for (bool isEmpty : {true, false})
    {
        InitDefaultConsumables(entities, fighter, isEmpty);
        ASSERT_EQ(consumables.Count(), 1);
        EXPECT_EQ(consumables[0].ConsumableFamily, ConsumableFamily::Heal);
        EXPECT_EQ(consumables[0].Count, isEmpty ? 0 : 2);
    }
}
