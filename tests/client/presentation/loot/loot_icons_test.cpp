#include "battle/foundation/components/loot_components.h"
#include "client/presentation/loot/loot_icon.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/random.h"
#include "engine/physics2d/scene_collider2d.h"
#include "engine/ui/controls/button.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/client/presentation/overlay/overlay_test.h"
#include "tests/support/rehearsal/named_configs.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Component;
using Events::Payload::AutoLootTimerEvent;

class LootIcons : public OverlayTest
{
protected:
    LootIcons()
    {
        Listen();
        Inventory::EquippedItems worn{};
        worn.Head.ItemConfig = ResourceId<Shared::Configs::AWearableMetaItemConfig>::GetId(
            &Rehearsal::ConfigNamed<Shared::Configs::AWearableMetaItemConfig>("IronHelmet"));
        worn.Head.Level = 2;
        With(Hero, worn);
    }

    Entity Loot(std::uint32_t identity, const std::string& item, Vector2 place, std::uint16_t level = 1)
    {
        auto* config = Rehearsal::ConfigNamed<Shared::Configs::IItemConfig>(item).LootConfig();
        return Make(Identity(identity), TransformComponent(place, 0),
                    Loot::LootComponent{ResourceId<Shared::Configs::LootConfig>::GetId(config), level, {}, {}});
    }

    // long enough for each icon to be made and decided
    void Show(std::vector<Entity> loot)
    {
        loot.push_back(Hero);
        Tick(std::move(loot));
        Run(12);
    }

    LootIconViewProxy* IconOf(std::uint32_t identity)
    {
        LootIconViewProxy* found = nullptr;
        ForEachIcon([&](LootIconViewProxy& icon) {
            if (icon.GetLootIdentity() == identity)
                found = &icon;
        });
        return found;
    }

    int CountIcons()
    {
        int count = 0;
        ForEachIcon([&](LootIconViewProxy&) { ++count; });
        return count;
    }

    // what a player sees there
    std::string StateOf(std::uint32_t identity)
    {
        auto* icon = IconOf(identity);
        if (!icon)
            return "none";
        if (!icon->IsActive())
            return "hidden";
        const auto& root = *icon->Node().Children().front();
        std::string state = icon->IsAutoLooting() ? "taking" : "shown";
        for (auto& part : root.Children())
            if (part->IsActive() && (part->Name() == "Better" || part->Name() == "Worse"))
                state = part->Name();
        return state;
    }

    template <class Visit>
    void ForEachIcon(const Visit& visit)
    {
        ECS::Query(Entities().MakeQuery().All<LootIconViewProxy>()).ForEach(visit);
    }

    const Entity Hero = Alive(Me, MyTeam);
};

TEST_F(LootIcons, ShowWhatCanBeReachedAndWhetherItIsBetter)
{
    auto& wall = Lib::Engine::MakeNode("Wall");
    wall.SetLayer(Lib::Engine::LayerHolder::STATIC_OBSTACLES_LAYER);
    wall.GetTransform().SetPosition({0, -1, 0});
    wall.AddComponent<Lib::Engine::SceneCollider2D>()->SetBox({2, 0.2f});

    struct
    {
        const char* What;
        const char* Item;
        Vector2 Place;
        int Level;
        const char* State;
    } cases[] = {
        {"a lower level", "IronHelmet", {1, 0}, 1, "Worse"},
        {"his own", "IronHelmet", {1, 0}, 2, "shown"},
        {"a higher level", "IronHelmet", {1, 0}, 3, "Better"},
        {"a higher grade", "WingedHelmet", {1, 0}, 1, "Better"},
        {"a higher grade of another family", "StuddedCap", {1, 0}, 1, "Better"},
        {"a lower one", "LeatherCap", {1, 0}, 1, "shown"},
        {"an empty slot", "WoodenRing", {1, 0}, 1, "Better"},
        {"nothing to wear", "HealthPotion", {1, 0}, 1, "shown"},
        {"at the edge", "HealthPotion", {2.4f, 0}, 1, "shown"},
        {"too far", "HealthPotion", {2.6f, 0}, 1, "hidden"},
        {"behind a wall", "HealthPotion", {0, -2}, 1, "hidden"},
        {"what acts by itself", "AltarBlessing", {1, 0}, 1, "none"},
    };
    std::uint32_t identity = 10;
    for (auto& c : cases)
    {
        Show({Loot(++identity, c.Item, c.Place, std::uint16_t(c.Level))});
        EXPECT_EQ(StateOf(identity), c.State) << c.What;
        Tick({Hero}, {identity});
        EXPECT_EQ(CountIcons(), 0) << c.What;
    }
}

TEST_F(LootIcons, ComeOneByOneAndOnlyInTheRealWorld)
{
    Without<Stats::InRealWorld>(Hero);
    With(Hero, Stats::InAstralWorld{});
    Tick({Hero, Loot(11, "AltarBlessing", {1, 0}), Loot(12, "IronHelmet", {1, 0}), Loot(13, "HealthPotion", {1, 0})});
    Run(3);
    EXPECT_EQ(CountIcons(), 0);

    Without<Stats::InAstralWorld>(Hero);
    With(Hero, Stats::InRealWorld{});
    Tick({Hero});
    EXPECT_EQ(CountIcons(), 1);
    Run();
    EXPECT_EQ(CountIcons(), 2);
    Run(3);
    EXPECT_EQ(CountIcons(), 2);
}

TEST_F(LootIcons, FollowTheWatchedFighterButCompareWithTheOwnItems)
{
    const Entity mate = Alive(Rival, MyTeam, {9, 0});
    Show({mate, Loot(11, "IronHelmet", {1, 0}), Loot(12, "IronHelmet", {10, 0}, 3)});
    EXPECT_EQ(StateOf(11) + " " + StateOf(12), "Worse hidden");

    // the fallen isn't predicted: most frames know nothing of him
    Without<Stats::TagAlive>(Hero);
    With(Hero, Stats::TagDead{}, Spectation::Spectator{Rival});
    Show({mate});
    EXPECT_EQ(StateOf(11) + " " + StateOf(12), "hidden Better");
}

TEST_F(LootIcons, TheRingFollowsTheServersWord)
{
    struct
    {
        const char* What;
        std::vector<std::pair<int, std::uint32_t>> Events; // frame and loot
        const char* States;
    } cases[] = {
        {"one begins", {{2, 11}}, "taking shown"},
        {"an older end", {{2, 11}, {1, 0}}, "taking shown"},
        {"an end in the same frame", {{2, 11}, {2, 0}}, "taking shown"},
        {"a later end", {{2, 11}, {3, 0}}, "shown shown"},
        {"the next one", {{2, 11}, {3, 0}, {3, 12}}, "shown taking"},
        {"the next one, turned round", {{2, 11}, {3, 12}, {3, 0}}, "shown taking"},
    };
    Show({Loot(11, "HealthPotion", {1, 0}), Loot(12, "Hourglass", {-1, 0})});
    int firstFrame = 0;
    for (auto& c : cases)
    {
        for (auto [frame, loot] : c.Events)
        {
            Send(ReliableEvents(Reliable(Make(AutoLootTimerEvent{loot})), firstFrame + frame));
            Tick({Hero});
        }
        Run(6);
        EXPECT_EQ(StateOf(11) + " " + StateOf(12), c.States) << c.What;
        firstFrame += 10;
    }
}

TEST_F(LootIcons, ATouchOfEitherButtonAsksForTheLootAtOnce)
{
    Show({Loot(11, "IronHelmet", {1, 0})});
    std::vector<Lib::Engine::Button*> buttons;
    IconOf(11)->Node().FindComponentsBelow(buttons);
    ASSERT_EQ(buttons.size(), 2);

    Lines.back()->Calls.clear();
    for (auto* button : buttons)
    {
        Lib::Engine::PointerEvent touch;
        button->OnPointerDown(touch);
        EXPECT_FALSE(touch.MayClick) << "the same touch would ask again when it ends";
    }
    EXPECT_EQ(Lines.back()->Calls, "BattleCollectLootCall BattleCollectLootCall ");
}

}
