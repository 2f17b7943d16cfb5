#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/visibility/add_visibility_systems.h"
#include "battle/match/visibility/building_view.h"
#include "battle/match/visibility/visibility_grid_generator.h"
#include "config/abilities/ability_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/date_time.h"
#include "engine/loop/clock.h"
#include "tests/support/arena.h"
#include "tests/support/level_test.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace App::Client::Battle::Views::Buildings;
using namespace Component::Stats;
using namespace Server::Visibility::BakedVisibility;
using Component::Space::TransformComponent;
using Lib::Engine::SceneCollider3D;

// Fighters see as far as these tests say, and 2 into bushes. A blow or a cast shows them for a second.
class Sight : public LevelTest, private Server::NoBattleStatistics, private Server::IStatisticsDataProvider
{
protected:
    static constexpr Vector2 Open{600, 600}, Far{500, 500}, Bush{610, 600}, House{600, 612}, Door{600, 607.5f},
        Hut{590, 612};
    static constexpr float SightRadius = 15;

    Sight()
    {
        AddBox(Bush, {6, 6}).Node().SetLayer(Lib::Engine::LayerHolder::BUSHES_LAYER);
        AddBuilding(House);
        AddBuilding(Hut);
        Grid = &VisibilityGridProvider::GetVisibilityGrid();
        Begin();
    }

    static SceneCollider3D& AddBox(Vector2 centre, Vector2 size)
    {
        auto& box = *NodeAt(centre).AddComponent<SceneCollider3D>();
        box.Size = {size.x, 1, size.y};
        return box;
    }

    // with its door in the south
    static void AddBuilding(Vector2 centre)
    {
        auto& building = *NodeAt(centre).AddComponent<BuildingView>();
        building.InsidesColliders = {&AddBox(centre, {6, 6})};
        building.RoofColliders = {AddBox(centre - Vector2(0, 4), {2, 2}).Node().AddComponent<RoofCollider>()};
    }

    void Begin()
    {
        Yard.emplace("sight", 1, [&](Staged::Battle& battle) {
            Visibility = &AddVisibilitySystems(battle.World, Grid, *this, *this);
        });
        Lib::Engine::RunFrame(0);
    }

    Entity Add(Vector2 place, int team, bool isHuman = true)
    {
        auto& game = Configs::GameConfigProvider::Instance().GetGameConfig();
        auto stats = game.Classes->DefaultClass->GetStatsForLevel(1);
        stats.VisionRadius = SightRadius;
        auto identity = Yard->Battle.Identities.AllocateIdentity();
        if (isHuman)
            return CreateHumanPlayerSubjectAtPosition(Entities(), game.PlayerConfig, stats, identity, place, team)
                .Entity;
        return CreateBotPlayerSubjectAtPosition(Entities(), stats, identity, place, team, false).Entity;
    }

    Entity AddChest(Vector2 place)
    {
        auto* chest = Preload::Resources().FindAtPath<Configs::Actor::ActorConfig>("Config/Actors/Chest");
        return CreateActorAtPosition(Entities(), Yard->Battle.Identities, place, 0, *chest);
    }

    // systems see it in the tick after the next
    template <class Payload>
    void Fire(Payload event, Entity subject)
    {
        event.Subject.Entity = subject;
        using namespace Events::Impl::Server;
        EventComponentSystem::CreateEvent(Entities(), event, EventClientImportance::NotImportant);
    }

    // in 12 everybody has had his turns
    static void Run(int ticks = 12)
    {
        while (ticks-- > 0)
            Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
    }

    ECS::EntityManager& Entities() { return Yard->Entities; }
    void Put(Entity entity, Vector2 place) { Entities().Set(entity, TransformComponent(place, 0)); }
    std::string Bits(Entity actor)
    {
        return Entities().Get<SeenByHumanPlayers>(actor).IsSeenBy.ToBitString().substr(0, 5);
    }

    VisibilityGrid* Grid;
    std::optional<Duels::Arena> Yard;
    IVisibility* Visibility = nullptr;
    std::string Reported;

private:
    Server::ActorInfo GetActorInfo(Entity) override { return {}; }

    void ActorInvisibilityEnded(const Server::ActorInfo&, float duration, std::string_view type,
                                std::string_view reason) override
    {
        Reported += Lib::Engine::Format("{0:0} {1} {2}", duration / Lib::Engine::Clock::FixedStep(), type, reason);
    }
};

TEST_F(Sight, EndsAtItsRadiusInBushesAndInBuildings)
{
    using Change = void (*)(ECS::EntityManager&, Entity);
    const struct
    {
        const char* What;
        Vector2 From, To;
        bool IsSeen;
        Change ChangeTarget = nullptr;
    } cases[] = {
        {"at the radius", Open, Open - Vector2(SightRadius, 0), true},
        {"beyond it", Open, Open - Vector2(SightRadius + 0.01f, 0), false},
        {"in bushes", Open, Bush, false},
        {"close by in them", {608, 600}, Bush, true},
        {"out of them", Bush, Open, true},
        {"through a wall", {604, 612}, {602, 612}, false},
        {"from the door", Door, House, true},
        {"within", {598, 612}, House, true},
        {"from another house", Hut, House, false},
        {"out of a house", House, Open, true},
        {"dead", Open, Bush, true,
         [](auto& entities, Entity target) {
             entities.Add(target, TagDead{Lib::Engine::DateTime::UtcNow().Ticks() * 2});
         }},
        {"always visible", Open, House, true,
         [](auto& entities, Entity target) {
             entities.template Add<Component::Actor::TagAlwaysVisibleOnBattleMap>(target);
         }},
    };
    for (auto& c : cases)
        for (bool isChest : {false, true})
        {
            SCOPED_TRACE(testing::Message() << c.What << (isChest ? ", a chest" : ", a fighter"));
            Begin();
            Entity watcher = Add(c.From, 1), target = isChest ? AddChest(c.To) : Add(c.To, 2, false);
            if (c.ChangeTarget)
                c.ChangeTarget(Entities(), target);
            Run();
            EXPECT_EQ(Visibility->IsVisible(watcher, target), c.IsSeen);
            EXPECT_EQ(Bits(target), c.IsSeen ? "10000" : "00000");
        }
}

TEST_F(Sight, IsSharedWithLivingTeammatesAndKeptInBits)
{
    // the first and the last have their turns in the same tick
    Entity scout = Add(Open, 1), mate = Add(Far, 1);
    Add({100, 100}, 2);
    Add({200, 200}, 3);
    Entity rival = Add(Open, 4);
    Add(Open, 2, false);
    Entity chest = AddChest({600, 595});
    Run();
    // a bot's sight isn't its team's
    EXPECT_EQ(Bits(chest), "10001");
    EXPECT_TRUE(Visibility->IsVisible(mate, chest));
    EXPECT_EQ(Bits(mate), "11000");

    // bits are for those who are near enough to be told
    Put(mate, {600, 570});
    Put(rival, {100, 500});
    Run();
    EXPECT_EQ(Bits(chest), "11000");

    Entities().Add(scout, TagDead{0});
    Run();
    EXPECT_EQ(Bits(chest), "00000");
    EXPECT_FALSE(Visibility->IsVisible(mate, chest));
}

// Each row goes on where the one before ended. The hider has his turn in every fourth tick.
TEST_F(Sight, ReportsHowLongAHumanWasHidden)
{
    Entity hider = Add(Open, 1), seeker = Add({610, 590}, 2, false);
    auto abilities = Preload::Resources().Resources<Configs::AbilityConfig>();
    Events::Payload::AbilityExecutionEvent cast{};
    cast._ability =
        cast._ability.GetId(*std::ranges::find(abilities, true, &Configs::AbilityConfig::RevealsCasterInBushes));

    const struct
    {
        std::function<void()> Act;
        int Ticks;
        bool HasStatus;
        const char* Reported;
    } steps[] = {
        {[&] { Put(hider, Bush); }, 1, true, ""},
        {[] {}, 18, true, ""},
        {[&] { Fire(cast, hider); }, 2, false, "20 bushes used_ability"},
        {[] {}, 14, false, ""},
        // the seeker saw him meanwhile, and looks again in tick 37
        {[] {}, 5, true, ""},
        {[&] { Fire(Events::Payload::DamageEvent{}, hider); }, 20, true, "5 bushes used_ability"},
        {[&] { Put(seeker, Bush); }, 4, true, "4 bushes visibile_by_another_player"},
        {[&] { Put(seeker, Far); }, 4, true, ""},
        {[&] { Put(hider, House); }, 4, false, "4 bushes exit_from_zone"},
        {[] {}, 8, false, ""},
        {[&] { Put(hider, Open); }, 4, false, "12 building exit_from_zone"},
    };
    for (auto& step : steps)
    {
        SCOPED_TRACE(&step - steps);
        Reported.clear();
        step.Act();
        Run(step.Ticks);
        EXPECT_EQ(Entities().Has<Component::Motion::Status::InvisibleInBushesStatus>(hider), step.HasStatus);
        EXPECT_EQ(Reported, step.Reported);
    }
}

TEST_F(Sight, HasAGridOfWhatAnActorWouldTouch)
{
    const struct
    {
        Vector2 Place;
        const char* Cell;
        bool IsLogged = false;
    } cases[] = {
        {Hut, "in 1 sees 1"}, // ids follow positions
        {House, "in 2 sees 2"},
        {Door, "in 0 sees 2"},
        {{613.74f, 600}, "in 0 sees 0 bush"},
        {{613.75f, 600}, "in 0 sees 0"},
        {{1199.99f, 1199.99f}, "none"},
        {{NAN, 600}, "none"},
        {{-0.1f, 10}, "none", true},
        {{10, INFINITY}, "none", true},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        auto* cell = Grid->GetCell(c.Place);
        EXPECT_EQ(cell ? Lib::Engine::Format("in {0} sees {1}{2}", cell->LocatedInsideBuildings[0],
                                             cell->CanSeeInsideBuildings[0], cell->InsideBushes ? " bush" : "")
                       : "none",
                  c.Cell);
        EXPECT_EQ(log.Lines().size(), c.IsLogged ? 1u : 0u) << &c - cases;
    }
    EXPECT_EQ(&VisibilityGridProvider::GetVisibilityGrid(), Grid);
}

}
