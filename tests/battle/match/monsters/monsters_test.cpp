#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/identity/team_id.h"
#include "config/abilities/ability_config.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/support/game_content_test.h"
#include "tests/support/monster_yard.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared::Component::Mob;
using namespace Impl::Shared::Component::Stats;
using namespace Events::Payload;
using Impl::Server::Bots::Execution::LastExecutedAbility;
using Impl::Shared::Component::Teams::TeamId;
using Lib::Engine::LayerHolder;

namespace
{

using Monsters = GameContentTest;

const Vector2 Home(600, 600);

std::string StateOf(const ECS::EntityManager& entities, Entity mob)
{
    return std::string(entities.Has<StateBrainSeekingOfAim>(mob) ? "seek" : "") +
           (entities.Has<StateBrainChasingOfAim>(mob) ? "chase" : "") +
           (entities.Has<StateBrainAttackOfAim>(mob) ? "attack" : "") +
           (entities.Has<StateBrainWaitingForReturnCooldown>(mob) ? "wait" : "") +
           (entities.Has<StateBrainReturnToSpawner>(mob) ? "return" : "");
}

// A monster at home, and a fighter to the north of it.
struct Encounter : MonsterYard
{
    Encounter(const char* monster, float distance)
        : Mob(AddActor(monster, Home)),
          Fighter(AddFighter(Home + Vector2(0, distance)))
    {}

    // Runs until the state changes; "" when it doesn't.
    std::string NextState(int ticks = 100)
    {
        for (auto before = StateOf(Entities, Mob); ticks > 0; --ticks)
        {
            Run();
            if (StateOf(Entities, Mob) != before)
                return StateOf(Entities, Mob);
        }
        return "";
    }

    Entity Mob, Fighter;
};

}

TEST_F(Monsters, NoticeWhomTheyShould)
{
    constexpr int open = -1;
    struct
    {
        const char* Monster;
        float Distance;
        int Between; // layer
        bool IsHit, Chases;
    } cases[] = {
        {"Boar", 3, open, false, false},
        {"Boar", 11.9f, open, true, true},
        {"Boar", 12, open, true, false}, // its sight ends there
        {"Spider", 7.9f, open, false, true},
        {"Spider", 8, open, false, false},
        {"Spider", 7, LayerHolder::SEE_THROUGH_STATIC_OBSTACLES_LAYER, false, true},
        {"Spider", 7, LayerHolder::SHOT_THROUGH_STATIC_OBSTACLES_LAYER, false, false},
        {"Spider", 7, LayerHolder::STATIC_OBSTACLES_LAYER, false, false},
        {"Ent", 5, open, true, false}, // dormant
    };
    for (auto& c : cases)
    {
        auto& scene = Lib::Engine::CollisionScene2D::Main();
        auto& obstacle = scene.Create(Lib::Engine::Shape2D::Box({9, 1}),
                                      {Home + Vector2(0, c.Between == open ? 99 : 3)}, std::max(c.Between, 0));
        Encounter yard(c.Monster, c.Distance);
        if (c.IsHit)
            yard.Provoke(yard.Mob, yard.Fighter);
        EXPECT_EQ(yard.NextState(8), c.Chases ? "chase" : "") << c.Monster << " at " << c.Distance << ", " << c.Between;
        scene.Destroy(obstacle);
    }
}

TEST_F(Monsters, DrawTheirNeighboursAlongButNotThoseOfThese)
{
    Encounter yard("Boar", 5);
    auto near = yard.AddActor("Boar", Home + Vector2(5, 0)), far = yard.AddActor("Boar", Home + Vector2(10, 0));
    yard.Provoke(yard.Mob, yard.Fighter);
    yard.Run(3);
    EXPECT_EQ(StateOf(yard.Entities, near), "chase");
    EXPECT_EQ(StateOf(yard.Entities, far), "seek");
}

TEST_F(Monsters, GiveUpAndGoHome)
{
    struct
    {
        const char* Monster;
        std::function<void(Encounter&)> Escape;
        std::vector<std::string> States;
    } cases[] = {
        {"Boar", [](auto& yard) { yard.Put(yard.Fighter, Home + Vector2(0, 17.5f)); }, {"wait", "return", "seek"}},
        {"Boar",
         [](auto& yard) { yard.Entities.template Add<TagInstantDeath>(yard.Fighter); },
         {"wait", "return", "seek"}},
        // too far from home, though the prey is near
        {"Boar",
         [](auto& yard) { yard.Entities.template Get<Chasing>(yard.Mob).MaxChasingRemotenessRadius = 1; },
         {"wait", "return", "seek", ""}},
        {"Turret", [](auto& yard) { yard.Put(yard.Fighter, Home + Vector2(0, 15.5f)); }, {"seek", ""}},
    };
    for (auto& c : cases)
    {
        Encounter yard(c.Monster, 6);
        yard.Provoke(yard.Mob, yard.Fighter);
        EXPECT_EQ(yard.NextState(), "chase");
        EXPECT_EQ(yard.NextState(), "attack");
        c.Escape(yard);
        for (auto& state : c.States)
            EXPECT_EQ(yard.NextState(), state) << "case " << &c - cases;
        EXPECT_LT(glm::distance(yard.PlaceOf(yard.Mob), Home), 1.1f);
    }
}

TEST_F(Monsters, AnswerANewHitOnTheirWayHome)
{
    Encounter yard("Boar", 8);
    yard.Provoke(yard.Mob, yard.Fighter);
    yard.Run(20);
    yard.Put(yard.Fighter, Home + Vector2(0, 18));
    yard.Entities.Add<Impl::Shared::Component::Motion::Status::InvisibilityStatus>(yard.Fighter);
    EXPECT_EQ(yard.NextState(), "wait");
    yard.Entities.Remove<Impl::Shared::Component::Motion::Status::InvisibilityStatus>(yard.Fighter);
    yard.Put(yard.Fighter, Home + Vector2(0, 8));
    EXPECT_EQ(yard.NextState(), "return");
    EXPECT_EQ(yard.NextState(3), "");
    yard.Provoke(yard.Mob, yard.Fighter);
    EXPECT_EQ(yard.NextState(1), "chase");
}

TEST_F(Monsters, AddUpTheTimeInWhichTheirPreyHides)
{
    Encounter yard("Turret", 6);
    yard.Run(8);
    yard.Entities.Get<Prey>(yard.Mob).TimeToChaseAfterTargetNotVisible = 0.3f;
    auto hideFor = [&](int ticks) {
        auto& visibility = yard.Entities.Get<VisibilityRadius>(yard.Fighter).Value;
        auto before = std::exchange(visibility, 2);
        yard.Run(ticks);
        visibility = before;
    };
    hideFor(3);
    yard.Run(5);
    EXPECT_TRUE(yard.Entities.Has<Prey>(yard.Mob));
    hideFor(2);
    EXPECT_FALSE(yard.Entities.Has<Prey>(yard.Mob));
}

TEST_F(Monsters, SpreadWhileTheyChase)
{
    Encounter yard("Boar", 11);
    auto other = yard.AddActor("Boar", Home + Vector2(0.4f, 0));
    yard.Provoke(yard.Mob, yard.Fighter);
    yard.Run(30);
    EXPECT_GT(glm::distance(yard.PlaceOf(yard.Mob), yard.PlaceOf(other)), 0.8f);
}

TEST_F(Monsters, CastByTheirStrategy)
{
    struct
    {
        const char* Monster;
        float Distance;
        const char* Casts;
    } cases[] = {
        {"Boar", 1.5f, " Slam Slam"},
        {"Zombie", 2, " ChargedStrike ChargedStrike"},
        {"Zombie", 4, " ThrownFire ThrownFire"},
        {"Golem", 3, " HeavySlam Quake ThrownRock HeavySlam"},
    };
    for (auto& c : cases)
    {
        Encounter yard(c.Monster, c.Distance);
        yard.Provoke(yard.Mob, yard.Fighter);
        std::string casts;
        for (int tick = 0; tick < 300 && casts.size() < std::strlen(c.Casts); ++tick)
        {
            yard.Run();
            yard.Put(yard.Fighter, Home + Vector2(0, c.Distance));
            yard.Put(yard.Mob, Home);
            if (auto* cast = yard.Entities.Find<LastExecutedAbility>(yard.Mob))
                casts += " " + cast->Ability.Resource()->Name();
            yard.Entities.Remove<LastExecutedAbility>(yard.Mob);
        }
        EXPECT_EQ(casts, c.Casts);
    }
}

TEST_F(Monsters, ChargeStraightPastWhoStepsAside)
{
    Encounter yard("Tusker", 6);
    yard.Provoke(yard.Mob, yard.Fighter);
    for (int tick = 0; tick < 100 && !yard.Entities.Has<LastExecutedAbility>(yard.Mob); ++tick)
        yard.Run();
    yard.Put(yard.Fighter, Home + Vector2(5, 3));
    yard.Run(7);
    const auto way = yard.PlaceOf(yard.Mob) - Home;
    EXPECT_GT(way.y, 4);
    EXPECT_NEAR(way.x, 0, 0.1f);
}

TEST_F(Monsters, AreCapturedAndReleased)
{
    using enum ReleaseFromCaptivityEvent::ReasonEnum;
    struct
    {
        std::function<void(Encounter&)> End;
        ReleaseFromCaptivityEvent::ReasonEnum Reason;
    } cases[] = {
        {[](auto& yard) { yard.Put(yard.Fighter, Home + Vector2(0, 15.1f)); }, SourceLeftHoldRadius},
        {[](auto& yard) { yard.Entities.template Add<TagInstantDeath>(yard.Fighter); }, SourceDeath},
        {[](auto& yard) { yard.Entities.template Add<TagInstantDeath>(yard.Mob); }, TargetDeath},
    };
    for (auto& c : cases)
    {
        Encounter yard("Ent", 2);
        auto& entities = yard.Entities;
        yard.Run(76);
        EXPECT_FALSE(entities.Has<TagAlive>(yard.Mob));
        yard.Run();
        EXPECT_TRUE(entities.Has<TagCaptured>(yard.Mob));
        EXPECT_EQ(entities.Get<TeamId>(yard.Mob).Id, entities.Get<TeamId>(yard.Fighter).Id);
        EXPECT_EQ(entities.Get<CaptureSourceComponent>(yard.Fighter).NumCaptured, 1);

        c.End(yard);
        ECS::Query releases = entities.MakeQuery().All<ReleaseFromCaptivityEvent>();
        for (int tick = 0; tick < 3 && releases.IsEmpty(); ++tick)
            yard.Run();
        EXPECT_EQ(entities.Get<ReleaseFromCaptivityEvent>(releases.Single()).Reason, c.Reason);
        EXPECT_FALSE(entities.Has<TagAlive>(yard.Mob) || entities.Has<TagDead>(yard.Mob));
        EXPECT_EQ(entities.Get<TeamId>(yard.Mob).Id, -1);
        EXPECT_EQ(entities.Get<CaptureSourceComponent>(yard.Fighter).NumCaptured, 0);

        // the captor who is still there gets it back, and it stays alive
        yard.Run(85);
        EXPECT_EQ(entities.Has<TagAlive>(yard.Mob), c.Reason == TargetDeath);
    }
}

TEST_F(Monsters, AreNotCapturedWhileContested)
{
    for (bool isNewcomerFoundFirst : {false, true})
    {
        MonsterYard yard;
        auto ent = yard.AddActor("Ent", Home);
        auto capturer = yard.AddFighter(Home + Vector2(9, 0)), newcomer = yard.AddFighter(Home + Vector2(9, 0));
        if (isNewcomerFoundFirst)
            std::swap(capturer, newcomer);
        yard.Put(capturer, Home + Vector2(1, 1));
        yard.Run(10);
        auto progress = yard.Entities.Get<CaptureProgressComponent>(ent).Progress;

        yard.Put(newcomer, Home + Vector2(1, 1));
        std::vector<Entity> contesters;
        ECS::Query contests = yard.Entities.MakeQuery().All<ContestCaptureEvent>();
        for (int tick = 0; tick < 10; ++tick)
        {
            yard.Run();
            contests.ForEach([&](ContestCaptureEvent& contest) { contesters.push_back(contest.SourceEntity); });
        }
        EXPECT_EQ(contesters, std::vector{newcomer});
        EXPECT_EQ(yard.Entities.Get<CaptureProgressComponent>(ent).Progress, progress);
    }
}

}
