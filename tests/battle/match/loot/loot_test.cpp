#include "battle/actors/actor_config.h"
#include "battle/actors/chest_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/auto_loot_components.h"
#include "battle/match/loot/loot_collection_handler.h"
#include "battle/match/loot/loot_drop_components.h"
#include "battle/match/loot/loot_spawn_data.h"
#include "battle/match/loot/loot_spawn_event.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/consumable_family.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/items/item_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop.h"
#include "config/loot/loot_drop_table.h"
#include "config/scenarios/death_zone_config.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/query.h"
#include "engine/ecs/world.h"
#include "engine/physics2d/collider2d.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/physics2d/shape2d.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/battle/match/rules_test.h"
#include "tests/support/staged/match_world.h"

#include <optional>
#include <string>
#include <utility>

namespace Mechanic::Battle::Staged::Testing
{

using Component::Inventory::ConsumableSlot;
using Component::Inventory::EquippedItems;
using Component::Loot::LootComponent;
using Lib::Engine::CollisionScene2D;

class Looting : public RulesTest
{
protected:
    // its identity
    std::uint32_t Lay(const Configs::IItemConfig& item, Vector2 place)
    {
        auto config = ResourceId<Configs::LootConfig>::GetId(item.LootConfig());
        World().Loot.Create(Entities(), World().Identities, {.LootConfigId = config, .Position = place, .Level = 1});
        return IdOf(Ground().Entities().back());
    }

    std::uint32_t Lay(const std::string& item, Vector2 place)
    {
        return Lay(ConfigAt<Configs::IItemConfig>("Items/" + item), place);
    }

    void Tap(int player, std::uint32_t loot)
    {
        World().World.FindSystem<System::LootCollectionHandler>()->CollectLoot(IdOfPlayer(player), loot);
    }

    void Wear(Entity fighter, const std::string& item)
    {
        Entities().Get<EquippedItems>(fighter).Replace(&ConfigAt<Configs::AWearableItemConfig>("Items/" + item), 1,
                                                       nullptr, nullptr);
    }

    ECS::Query Ground() { return Entities().MakeQuery().All<LootComponent, TransformComponent>(); }

    std::string Lying()
    {
        std::string names;
        Ground().ForEach([&](LootComponent& loot) { names += loot.ConfigId.Resource()->ItemConfig->Name(); });
        return names;
    }

    // between the middle and what lies a unit or more to its right
    struct Wall
    {
        Lib::Engine::Collider2D& Collider =
            CollisionScene2D::Main().Create(Lib::Engine::Shape2D::Box({0.2f, 10}), {Middle + Vector2(0.7f, 0)},
                                            Lib::Engine::LayerHolder::STATIC_OBSTACLES_LAYER);
        ~Wall() { CollisionScene2D::Main().Destroy(Collider); }
    };
};

TEST_F(Looting, TakesWhatIsWantedOrTappedWithinReach)
{
    enum How
    {
        Waits,
        Taps,
        WalksAway,
        TapsThroughAWall,
        WaitsAtAWall,
    };
    const struct
    {
        const char* Worn;
        const char* Item;
        float Distance;
        How Does;
        Lines Reports;
        const char* Lying;
    } cases[] = {
        {"ClothHood", "LeatherCap", 1, Waits, {"0 finds LeatherCap of nobody"}, ""}, // the default item isn't dropped
        {"LeatherCap", "StuddedCap", 1, Waits, {"0 finds StuddedCap of nobody"}, "LeatherCap"},
        {"StuddedCap", "LeatherCap", 1, Waits, {}, "LeatherCap"},
        {"StuddedCap", "LeatherCap", 1, Taps, {"0 takes LeatherCap of nobody"}, "StuddedCap"}, // and it is ignored
        {"ClothHood", "LeatherCap", 2.49f, Taps, {"0 takes LeatherCap of nobody"}, ""},
        {"ClothHood", "LeatherCap", 2.5f, Taps, {}, "LeatherCap"},
        {"ClothHood", "LeatherCap", 1, WalksAway, {}, "LeatherCap"},
        {"ClothHood", "LeatherCap", 2, TapsThroughAWall, {}, "LeatherCap"},
        {"ClothHood", "LeatherCap", 2, WaitsAtAWall, {}, "LeatherCap"},
        {"ClothHood", "Consumables/HealthPotion", 1, Waits, {"0 finds HealthPotion of nobody"}, ""},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        Begin(1);
        auto fighter = AddFighter(0);
        Wear(fighter, c.Worn);
        std::optional<Wall> wall;
        if (c.Does == TapsThroughAWall || c.Does == WaitsAtAWall)
            wall.emplace();

        auto loot = Lay(c.Item, Middle + Vector2(c.Distance, 0));
        if (c.Does == Taps || c.Does == TapsThroughAWall)
            Tap(0, loot);
        Run(TicksOf(1));
        if (c.Does == WalksAway)
            Put(fighter, Middle + 10.0f);
        Run(TicksOf(3.5));

        EXPECT_EQ(Reports(), c.Reports);
        EXPECT_EQ(Lying(), c.Lying);
        EXPECT_EQ(World().Participants.SentInventories().size(), c.Reports.size());
        EXPECT_FALSE(Entities().Has<Impl::Server::Component::Loot::AutoLootingComponent>(fighter));
    }
}

TEST_F(Looting, TakesBackWhatWasIgnoredAfterAWhile)
{
    Begin(1);
    Wear(AddFighter(0), "StuddedCap");
    Tap(0, Lay("LeatherCap", Middle));

    auto& rules = Game().GeneralLootConfig;
    int ticks = RunUntil([&] { return World().Participants.TakenLoot().size() == 2; });
    EXPECT_NEAR(ticks, TicksOf(rules.IgnoreFilterDuration + rules.AutolootTimerDuration) + 5, 3);
    EXPECT_EQ(Reports().back(), "0 finds StuddedCap of 0");
}

TEST_F(Looting, LeavesEachClassTheKindOfItsWeapon)
{
    constexpr std::uint16_t HighestLevel = 5;

    for (auto& own : Game().Classes->Classes)
        for (auto& other : Game().Classes->Classes)
        {
            EquippedItems worn{};
            worn.Replace(own->DefaultWeapon.Config(), 1, nullptr, nullptr);
            EXPECT_EQ(worn.IsBetter(other->DefaultWeapon.Config(), HighestLevel), own == other)
                << own->Name() << " beside the weapon of a " << other->Name();
        }
}

TEST_F(Looting, GivesWhoHasLostHisWeaponTheKindOfHisClassIfItIsThere)
{
    auto& classes = Game().Classes->Classes;
    for (int number = 0; number < std::ssize(classes); ++number)
        for (bool isThere : {true, false})
        {
            Begin(int(std::ssize(classes)));
            auto fighter = AddFighter(number);
            auto& worn = Entities().Get<EquippedItems>(fighter);
            auto* own = worn.ActiveWeaponConfig();
            auto* club = Configs::ItemsConfig::GetDefaultReplacement(*own);
            worn.Replace(club, 1, nullptr, nullptr);

            for (auto& any : classes)
                if (auto* weapon = any->DefaultWeapon.Config(); isThere || weapon != own)
                    Lay(*weapon, Middle);
            Run(TicksOf(4));
            auto* taken = Entities().Get<EquippedItems>(fighter).ActiveWeaponConfig();
            EXPECT_EQ(taken == own, isThere) << "fighter " << number;
            EXPECT_NE(taken, club) << "fighter " << number;
        }
}

TEST_F(Looting, GivesOneItemToOneTaker)
{
    Begin(2);
    AddFighter(0);
    auto second = AddFighter(1);
    Run(2);
    auto health = Entities().Get<HealthMax>(second).Value;

    auto loot = Lay("IronCuirass", Middle);
    Tap(1, loot);
    Tap(0, loot);
    Tap(0, loot + 1000);
    Run(TicksOf(3));
    EXPECT_EQ(Reports(), Lines{"1 takes IronCuirass of nobody"});
    EXPECT_GT(Entities().Get<HealthMax>(second).Value, health);
}

TEST_F(Looting, FillsOnlyTheSlotsOfAConsumablesFamily)
{
    Begin(1);
    auto& slots = Entities().Get<ECS::Buffer<ConsumableSlot>>(AddFighter(0));
    for (auto& slot : slots)
        slot.Count = 0;

    int capacity = ConfigAt<Configs::ConsumableConfig>("Items/Consumables/Hourglass").Capacity;
    for (int i = 0; i <= capacity; ++i)
        Tap(0, Lay("Consumables/Hourglass", Middle));
    Run(TicksOf(3));

    EXPECT_EQ(Lying(), "Hourglass");
    for (auto& slot : slots)
        EXPECT_EQ(slot.Count, slot.ConsumableFamily == Configs::Consumables::ConsumableFamily::Cooldown ? capacity : 0);
}

TEST_F(Looting, TakesPowerUpsAtOnceButNotFromTheAstralWorld)
{
    Begin(2);
    World().Deploy(0, Middle);
    Lay("PowerUps/HealingOrb", Middle);
    Run(TicksOf(3));
    EXPECT_EQ(Reports(), Lines{});

    auto fighter = AddFighter(1);
    HealthOf(fighter) = 100;
    Run(4);
    EXPECT_EQ(Reports(), Lines{"1 finds HealingOrb of nobody"});
    Run(TicksOf(2));
    EXPECT_GT(HealthOf(fighter), 100);
}

class Drops : public Looting
{
protected:
    // Makes the table always drop this alone, from that category on.
    static Configs::LootDropTable& Fix(const std::string& name, const std::string& item, std::uint32_t category = 0)
    {
        auto& table = ConfigAt<Configs::LootDropTable>("Loot/Tables/" + name);
        table.Clear();
        table.AddAlwaysDropItem(
            std::make_shared<Configs::ABLootConfig>(ConfigAt<Configs::IItemConfig>("Items/" + item).LootConfig()),
            category);
        return table;
    }
};

TEST_F(Drops, FlyBeforeTheyExistAndLandBeforeWalls)
{
    Fix("Chest", "LeatherCap");
    ConfigAt<Configs::Actor::ActorConfig>("Actors/Chest").LootDelay = 1;
    Begin(0);
    AddFighter(0, Middle - 10.0f);
    Wall wall;
    std::vector<Entity> chests(20);
    std::ranges::generate(chests, [&] { return AddActor("Chest"); });
    for (auto chest : chests)
        Strike(chest, Entity::Null);

    Run(2);
    ECS::Query announced = Entities().MakeQuery().All<Events::Payload::LootSpawnEvent>();
    ASSERT_EQ(announced.Count(), 20);
    EXPECT_EQ(Reports().back(), "Chest dies by nobody, LeatherCap");

    EXPECT_EQ(RunUntil([&] { return !Ground().IsEmpty(); }),
              TicksOf(1 + Game().GeneralLootConfig.DropFlyingLootDuration));
    EXPECT_EQ(Ground().Count(), 20);
    Ground().ForEach([&](TransformComponent& loot) {
        EXPECT_NE(loot.Position, Middle);
        EXPECT_LT(loot.Position.x, wall.Collider.Pose().Position.x);
    });
}

TEST_F(Drops, ComeWithTheBurstOfABloater)
{
    Begin(1);
    auto fighter = AddFighter(0, Middle + 1.0f);
    Strike(AddActor("Bloater"), fighter);
    auto health = HealthOf(fighter);
    EXPECT_NEAR(RunUntil([&] { return HealthOf(fighter) < health; }) * Clock::FixedStep(), 1.2, 0.2);
}

TEST_F(Drops, FollowTheStageOfTheZone)
{
    Fix("Chest", "LeatherCap", 4);
    Begin(0);
    AddFighter(0, Middle - 10.0f);
    for (auto [stage, report] : {std::pair(3, "Chest dies by nobody"),
                                 {4, "Chest dies by nobody, LeatherCap"},
                                 {9, "Chest dies by nobody, LeatherCap"}})
    {
        Entities().GetSingleton<Component::DeathZone::DeathZone>().CurrentIteration = stage;
        Strike(AddActor("Chest"), Entity::Null);
        Run(2);
        EXPECT_EQ(Reports(), Lines{report}) << stage;
    }
}

TEST_F(Drops, AreOverriddenForTheKillsOfHumans)
{
    auto& own = Fix("Chest", "LeatherCap");
    Scenario().DropConfig = {
        .AnySourceIntervals = {{2, 2, &Fix("Grade2", "IronHelmet")}},
        .BotIntervals = {{1, 1, &Fix("Grade3", "StuddedCap")}},
        .DropTableOverrides = {{&own, {{2, 2, &Fix("Grade4", "WingedHelmet")}}}},
    };
    Begin(1);
    auto human = AddFighter(0, Middle - 10.0f);
    auto bot = AddFighter(1, Middle + 10.0f);
    auto summon = AddActor("Pillar", Middle - 12.0f);
    Entities().Add(summon, Component::Spawn::KillsOwner{human});

    const struct
    {
        Entity Victim, Killer;
        const char* Report;
    } kills[] = {
        {AddActor("Chest"), human, "Chest dies by 0, LeatherCap"},
        {AddActor("Chest"), bot, "Chest dies by bot, LeatherCap"},  // counts for nothing,
        {AddActor("Chest"), summon, "Chest dies by 0, LeatherCap"}, // and neither does this
        {AddActor("Chest"), human, "Chest dies by 0, IronHelmet"},  // the second of any source, and not of its table
        {AddActor("Chest"), human, "Chest dies by 0, WingedHelmet"},
        {bot, human, "bot dies by 0, StuddedCap"},
        {AddActor("Chest"), human, "Chest dies by 0, LeatherCap"},
    };
    for (auto& kill : kills)
    {
        Strike(kill.Victim, kill.Killer);
        Run(2);
        EXPECT_EQ(Reports(), Lines{kill.Report}) << &kill - kills;
    }
}

}
