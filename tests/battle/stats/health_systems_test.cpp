#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/stats/attacked_by_player_or_boss_system.h"
#include "battle/stats/update_health_system.h"
#include "engine/ecs/world.h"

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component::Stats;
using Component::Actor::TagActorVisibleOnMinimap;
using Component::Snapshot::TagPlayer;
using Events::Payload::ActorAttackedEvent;

TEST(HealthSystems, HealthKeepsItsShareOfTheMaximum)
{
    RegisterBattleComponents();
    ECS::World world("health");
    world.AddSystem<System::UpdateHealthSystem>();
    world.SortSystems();
    auto& entities = world.EntityManager();

    struct
    {
        int Max, Health, NewMax, Expected;
    } cases[] = {
        {100, 75, 110, 82}, {200, 25, 100, 12}, {100, 33, 150, 50}, {100, 100, 150, 150},
        {100, 0, 150, 0},   {10, 5, 1, 0},      {0, 0, 100, 100}, // there is no share of nothing
    };
    for (auto& c : cases)
    {
        auto fighter = entities.CreateEntity(ECS::Archetype::Of<HealthMax, Health, TagStatsAreUpdated>());
        auto& max = entities.Get<HealthMax>(fighter).Value;
        auto& health = entities.Get<Health>(fighter).Value;

        max = c.Max;
        health = 1;
        world.UpdateSimulation();
        EXPECT_EQ(health, c.Max) << "at first";

        health = c.Health;
        max = c.NewMax;
        world.UpdateSimulation();
        EXPECT_EQ(health, c.Health) << "stats aren't new";

        entities.Remove<TagStatsAreUpdated>(fighter);
        world.UpdateSimulation();
        world.UpdateSimulation();
        EXPECT_EQ(health, c.Expected) << c.Health << " of " << c.Max << ", then of " << c.NewMax;
    }
}

TEST(HealthSystems, PlayersAreMarkedForFiveSecondsAfterAnAttack)
{
    RegisterBattleComponents();
    ECS::World world("attacks");
    world.AddSystem<System::AttackedByPlayerOrBossSystem>();
    world.SortSystems();
    auto& entities = world.EntityManager();
    auto victim = entities.CreateEntity(ECS::Archetype::Of<TagPlayer>());
    auto player = entities.CreateEntity(ECS::Archetype::Of<TagPlayer>());
    auto boss = entities.CreateEntity(ECS::Archetype::Of<TagActorVisibleOnMinimap>());
    auto monster = entities.CreateEntity();

    struct
    {
        double Time;
        Entity Attacker;
        bool IsMarked;
    } ticks[] = {
        {1, monster, false},         {10, boss, true}, {14, player, true}, {19, Entity::Null, true},
        {19.1, Entity::Null, false},
    };
    for (auto& tick : ticks)
    {
        auto event = entities.CreateEntity(ECS::Archetype::Of<ActorAttackedEvent>());
        entities.Set(event, ActorAttackedEvent{tick.Attacker, victim});
        world.SetTime({.Elapsed = tick.Time, .Delta = 0.066f});
        world.UpdateSimulation();
        entities.DestroyEntity(event);
        EXPECT_EQ(entities.Has<AttackedByPlayerOrBoss>(victim), tick.IsMarked) << tick.Time;
    }
    EXPECT_FALSE(entities.Has<AttackedByPlayerOrBoss>(boss));
}
