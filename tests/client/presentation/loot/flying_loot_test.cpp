#include "battle/foundation/components/view_components.h"
#include "battle/foundation/events/event_components.h"
#include "client/presentation/equipment/equipment_proxy.h"
#include "client/presentation/equipment/mannequin.h"
#include "client/presentation/loot/flying_loot.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "engine/scene/scene_search.h"
#include "tests/client/presentation/overlay/overlay_test.h"
#include "tests/support/rehearsal/named_configs.h"

namespace Mechanic::Battle::Impl::Client
{

using App::Client::Battle::Views::FlyingLootView;
using Events::Payload::LootPickedUpEvent;
using Events::Payload::LootSpawnEvent;
using LootId = ResourceId<Shared::Configs::LootConfig>;

class FlyingLoot : public OverlayTest
{
protected:
    static LootId LootOf(const std::string& item)
    {
        return LootId::GetId(Rehearsal::ConfigNamed<Shared::Configs::IItemConfig>(item).LootConfig());
    }

    static std::vector<FlyingLootView*> Flights()
    {
        std::vector<FlyingLootView*> flights;
        Lib::Engine::FindAll(flights);
        return flights;
    }

    Entity Drop(LootId loot, float x, float delay = 0) { return Make(LootSpawnEvent{loot, {0, 0}, {x, 0}, 1, delay}); }
};

TEST_F(FlyingLoot, DropsStartOneByOne)
{
    const auto helmet = LootOf("IronHelmet");
    struct
    {
        const char* What;
        std::vector<Entity> Drops;
        std::vector<std::size_t> Flying; // in each frame from then on
        int Errors = 0;
    } cases[] = {
        {"three at once", {Drop(helmet, 1), Drop(helmet, 2), Drop(helmet, 3)}, {1, 2, 3, 3}},
        {"equal ones", {Drop(helmet, 1), Drop(helmet, 1)}, {1, 1}},
        {"a late one first", {Drop(helmet, 1, 0.04f), Drop(helmet, 2)}, {1, 1, 1, 2}},
        {"one that doesn't exist", {Drop(LootId(60000), 1), Drop(helmet, 2)}, {0, 1, 1}, 1},
    };
    for (auto& c : cases)
    {
        std::vector<std::size_t> flying;
        Tick(c.Drops);
        for (std::size_t frame = 0; frame < c.Flying.size(); ++frame, Run())
            flying.push_back(Flights().size());
        EXPECT_EQ(flying, c.Flying) << c.What;
        EXPECT_EQ(TakeErrors(), c.Errors) << c.What;

        Run(60);
        EXPECT_TRUE(Flights().empty()) << c.What;
    }
}

TEST_F(FlyingLoot, ADropRisesAndLands)
{
    Tick({Drop(LootOf("IronHelmet"), 3)});
    ASSERT_EQ(Flights().size(), 1);
    auto& model = Flights().front()->Node().Parent()->GetTransform();
    float highest = 0;
    Vector3 last{0};
    while (!Flights().empty())
    {
        last = model.Position();
        highest = std::max(highest, last.y);
        Run();
    }
    EXPECT_NEAR(highest, 3, 0.2f);
    EXPECT_LT(glm::distance(last, Vector3(3, 0, 0)), 0.6f);
}

TEST_F(FlyingLoot, OnlyWhatIsUsedUpFliesToAHandThatIsSeen)
{
    const Entity hero = Alive(Me, MyTeam), rival = Alive(Rival, MyTeam + 1, {3, 0}),
                 boar = LivingActor(5, "Boar", {0, 3});
    for (Entity fighter : {hero, rival})
        With(fighter, Shared::Component::Inventory::EquippedItems{});

    struct
    {
        const char* What;
        std::uint32_t Taker;
        const char* Item;
        bool IsHidden;
        std::size_t Flying;
    } cases[] = {
        {"his potion", Me, "HealthPotion", false, 1},   {"a rival's potion", Rival, "HealthPotion", false, 1},
        {"a helmet", Me, "IronHelmet", false, 0},       {"a hidden rival's potion", Rival, "HealthPotion", true, 0},
        {"without hands", 5, "HealthPotion", false, 0}, {"a stranger", 6, "HealthPotion", false, 0},
    };
    for (auto& c : cases)
    {
        Show(rival, !c.IsHidden);
        Tick({hero, rival, boar});
        Tick({hero, rival, boar, Make(LootPickedUpEvent{c.Taker, LootOf(c.Item)}, Events::EventPosition{{1, 1}})});
        EXPECT_EQ(Flights().size(), c.Flying) << c.What;
        Run(60);
        EXPECT_TRUE(Flights().empty()) << c.What;
    }
}

TEST_F(FlyingLoot, APickUpFollowsTheHandAndSurvivesIt)
{
    const Entity rival = Alive(Rival, MyTeam, {3, 0});
    With(rival, Shared::Component::Inventory::EquippedItems{});
    const Entity potion = Make(LootPickedUpEvent{Rival, LootOf("HealthPotion")}, Events::EventPosition{{0, 0}});
    Tick({Alive(Me, MyTeam), rival});
    Tick({rival, potion});
    ASSERT_EQ(Flights().size(), 1);
    auto& model = Flights().front()->Node().Parent()->GetTransform();

    Tick({}, {Rival});
    Vector3 last{0};
    for (; !Flights().empty(); Run())
        last = model.Position();
    EXPECT_GT(last.x, 2);
    EXPECT_GT(last.y, 0.3f);
}

}
