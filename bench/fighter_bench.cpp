// Times what every tick does with 30 fighters and 300 monsters under 200 statuses: permissions, looks, movement,
// statuses, stats and health.

#include "battle/abilities/effects/lifecycle_system.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/movement/action_permissions_system.h"
#include "battle/movement/actual_velocity.h"
#include "battle/movement/character_physics_2d.h"
#include "battle/movement/look_direction_systems.h"
#include "battle/movement/velocity_systems.h"
#include "battle/stats/stat_bonus.h"
#include "battle/stats/stat_table.h"
#include "battle/stats/status/add_status_systems.h"
#include "battle/stats/status/status_config.h"
#include "battle/stats/update_health_system.h"
#include "battle/stats/update_stats_systems.h"
#include "bench/allocations.h"
#include "bench/bar.h"
#include "config/items/item_configs.h"
#include "config/scenarios/scenario_config.h"
#include "config/stats/player_config.h"
#include "engine/ecs/world.h"
#include "engine/scene/layers.h"
#include "tests/support/preload.h"

#include <chrono>
#include <cmath>

using namespace Lib::Engine;
using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Lib::Engine::Physics::CharacterPhysics2D;

namespace
{

// Runs a world of 330 fighters tick by tick and prints its time and allocations, then checks three
// costs on their own: stats that are up to date, the change of a tag, and one movement step. Each
// check compares two times taken on the same machine, so its bar doesn't depend on how fast that
// machine is. The world, CheckStats and AddStatuses draw on assets from the Preload in main, and
// the steps on the ring that main puts into the shared scene, so both have to exist first. A bar
// that doesn't hold turns the exit code to 1.
constexpr float Radius = 0.5f, Tick = 0.066f;
constexpr int Walls = -1;

// Surrounds everybody. Each query has to measure its 72 sides, which makes the queries count.
Shape2D Ring()
{
    std::vector<Vector2> outline;
    // One outline goes round twice. Points 0 to 36 run outside at 10 degrees each, from (0, 52)
    // through (52, 0) at point 9 and back; points 37 to 73 run back inside at 50, from 360 degrees
    // down to 0. The opposite turn is what leaves the middle open.
    for (int i = 0; i < 74; i++)
    {
        float angle = float(i < 37 ? i : 73 - i) * 0.17453292f;
        outline.push_back(Vector2(std::sin(angle), std::cos(angle)) * (i < 37 ? 52.0f : 50.0f));
    }
    return Shape2D::Polygon(outline);
}

bool CheckSteps()
{
    Movement::ExternalVelocity external{};
    Movement::ActualVelocity actual{};
    // Makes a function to be timed. The desired velocity is stored in it by value, as the
    // parameter is gone when it runs; external and actual velocity are shared by both steps and
    // outlive them.
    auto step = [&](Vector2 velocity) {
        return [&, desired = Movement::DesiredVelocity{{velocity}}] {
            // New in each call, so that every step starts at the same place. It lies 5 from the
            // middle, far from the ring at 50. A speed of 5 covers 0.33 in a Tick.
            Space::TransformComponent transform({3, 4}, 0);
            System::ProcessActualVelocity(external, desired, actual, {Radius}, transform, Tick);
        };
    };
    auto& scene = CollisionScene2D::Main();
    auto queries = [&] {
        std::array<Collider2D*, 10> found;
        scene.Overlap(Shape2D::Circle(Radius), {.Position = {3, 4}}, Walls, found);
        CharacterPhysics2D::CircleCastSkinned({3, 4}, Radius, {0.3f, 0}, Walls);
    };

    // The two queries serve as the unit: a moving step may cost 1.4 of them, a standing one a
    // tenth, which leaves no room for queries of its own.
    auto [moving, standing, both] = FastestCalls(50, 1000, step({5, 0}), step({0, 0}), queries);
    bool holds = PrintBar("step in the open, in overlap queries with a cast", moving / both, 1.4);
    // Joined with &= and not &&, so that a failed bar doesn't keep the next from being measured or
    // printed.
    holds &= PrintBar("step of who stands, in the same", standing / both, 0.1);
    return holds;
}

// Ten queries name it.
struct OtherTag
{};

// Every query that names a tag makes its changes dearer. This one comes and goes with each status.
bool CheckTag()
{
    ECS::World world("tags");
    Configs::ScenarioConfig scenario;
    IdentityFabric identities{0};
    AddStatsSystems(world, scenario);
    AddStatusSystems(world, identities);
    // This world is never updated. Its systems are there so that the tag is changed in a world
    // with their queries.
    world.SortSystems();

    auto& entities = world.EntityManager();
    // Holds the queries for the whole measurement. The table needs at least ten stats for this.
    std::vector<ECS::Query> queries;
    for (auto& stat : Stats::StatTable().first(10))
        queries.push_back(entities.MakeQuery().All({stat.Component()}).None<OtherTag>());

    auto fighter = entities.CreateEntity(GetPlayerArchetype());
    entities.Add<System::UpdateHealthSystem::PreviousHealthMax>(fighter);
    // The argument only tells the type. Adding and removing in one call brings the fighter back to
    // where it was, so the calls can be repeated.
    auto change = [&]<class T>(T) {
        return [&] {
            entities.Add<T>(fighter);
            entities.Remove<T>(fighter);
        };
    };
    auto [updated, other] = FastestCalls(50, 1000, change(Stats::TagStatsAreUpdated{}), change(OtherTag{}));
    return PrintBar("change of TagStatsAreUpdated, in one that touches 10 query lists", updated / other, 1);
}

// The first thirty wear something everywhere.
std::vector<Entity> AddFighters(ECS::EntityManager& entities, int count)
{
    using namespace Movement;
    auto types = ECS::Archetype::Of<Identity, Stats::TagAlive, Stats::StatBonus, Stats::Health, ColliderRadius,
                                    Space::TransformComponent, LookDirection, DesiredLookDirection, DesiredVelocity,
                                    ExternalVelocity, ActualVelocity, ActionPermissions>();
    Configs::PlayerStats base;
    base.BaseValues.Speed = 5;
    base.MaxValues.Speed = 20;
    // Far above what Poison can take: 10 in each of 1,100 ticks would be 11,000.
    base.BaseValues.HealthCap = base.MaxValues.HealthCap = 1000000;
    for (auto& stat : Stats::StatTable())
        types.Add(stat.Component());

    auto* helmet = Preload::Resources().FindAtPath<Configs::HeadItemConfig>("Helmet");
    Inventory::EquippedInventoryItem item{ResourceId<Configs::AWearableMetaItemConfig>::GetId(helmet), 1, {}, {}};

    std::vector<Entity> fighters;
    for (int i = 0; i < count; i++)
    {
        auto fighter = fighters.emplace_back(entities.CreateEntity(types));
        for (auto& stat : Stats::StatTable())
            stat.SetBase(entities.Get(fighter, stat.Component()), base);
        // EquippedItems is not among the types the fighter was created with, so it takes an Add;
        // the components below are there already and take a Set.
        if (i < 30)
            entities.Add(fighter, Inventory::EquippedItems{item, item, item, item, item, true, item, item});
        entities.Set(fighter, ColliderRadius{Radius});
        // Rows of twenty: number 45 stands at (5, 2) and number 329 at (9, 16), well inside the
        // ring.
        entities.Set(fighter, Space::TransformComponent({float(i % 20), float(i / 20)}, 0));
    }
    return fighters;
}

// They last, as nobody lets their time run.
void AddStatuses(ECS::EntityManager& entities, const std::vector<Entity>& fighters)
{
    // Four kinds with 50 each make the 200 statuses. They fall on the same fighters, 0, 3, 6 up to
    // 147, so the list needs 148 at least, and ten of those fighters wear items too.
    for (std::string_view name : {"Slow", "Weakness", "Silence", "Poison"})
        for (std::size_t i = 0; i < 50; i++)
            Preload::Resources().FindAtPath<Configs::StatusConfig>(name)->CreateStatusHolder(entities, Entity::Null,
                                                                                             fighters[i * 3], {}, 1);
}

// Up-to-date stats must cost nearly nothing.
bool CheckStats(const Configs::ScenarioConfig& scenario)
{
    ECS::World world("stats");
    AddStatsSystems(world, scenario);
    world.SortSystems();
    auto fighters = AddFighters(world.EntityManager(), 330);

    double outdated = 1e9, updated = 1e9;
    for (int round = 0; round < 200; round++)
    {
        // Without the tag the next update has to work out the stats again.
        for (auto fighter : fighters)
            world.EntityManager().Remove<Stats::TagStatsAreUpdated>(fighter);
        // The order matters: the first update finds the tag removed, the second follows with
        // nothing changed. The fastest of 200 rounds is kept for each, which drops disturbances by
        // other programs.
        for (auto* best : {&outdated, &updated})
        {
            auto start = std::chrono::steady_clock::now();
            world.UpdateSimulation();
            std::chrono::duration<double, std::micro> passed = std::chrono::steady_clock::now() - start;
            *best = std::min(*best, passed.count());
        }
    }
    std::printf("all stats of 330 take %.1f us\n", outdated);
    // If the outdated stats take 100 us, those up to date may take 2.
    return PrintBar("stats that are up to date, in the time of others", updated / outdated, 0.02);
}

}

int main()
{
    Mechanic::Battle::RegisterBattleComponents();
    ECS::RegisterComponent<OtherTag>("OtherTag");
    Preload::AddTypes<>();
    Preload preload({
        {"GameConfig.asset", R"({ "$type": "GameConfig" })"},
        {"Helmet.asset", R"({ "$type": "HeadItemConfig" })"},
        {"Slow.asset", R"({ "$type": "SpeedMaxStatusConfig", "Absolute": -1 })"},
        {"Weakness.asset", R"({ "$type": "AttackStatusConfig", "Absolute": -1 })"},
        {"Silence.asset", R"({ "$type": "SilenceStatusConfig" })"},
        {"Poison.asset", R"({ "$type": "DamageStatusConfig", "DamageSettings": { "Amount": 10 } })"},
    });
    // The JSON gives no levels, so the helmet gets a single default one before anybody wears it.
    Preload::Resources().FindAtPath<Configs::HeadItemConfig>("Helmet")->Levels.resize(1);
    SetLayerNames({"Default", "ServerCharacters"});
    CollisionScene2D::Main().Create(Ring(), {}, 0);

    ECS::World world("bench");
    world.AddSystem<System::UpdateActionPermissionsSystem>();
    world.AddSystem<System::RemoveManualCastingDirectionSystem>();
    world.AddSystem<System::UpdateLookDirectionSystem>();
    world.AddSystem<System::UpdateDesiredVelocitySystem>();
    world.AddSystem<System::UpdateActualVelocitySystem>();
    Configs::ScenarioConfig scenario;
    IdentityFabric identities{0};
    AddStatsSystems(world, scenario);
    AddStatusSystems(world, identities);
    world.AddSystem<System::LifecycleSystem>();
    world.AddSystem<Events::Impl::Server::EventComponentSystem>();
    // Follows the last AddSystem, so that the order covers all systems.
    world.SortSystems();
    world.SetTime({.Elapsed = 0, .Delta = Tick});
    auto& entities = world.EntityManager();
    AddStatuses(entities, AddFighters(entities, 330));

    // everybody walks in circles, and at times along the ring
    ECS::Query fighters = entities.MakeQuery().All<Movement::DesiredVelocity, Movement::DesiredLookDirection>();
    int tick = 0;
    auto update = [&] {
        // A vector of length 1 that turns by 0.01 radians each tick, so a full turn takes about
        // 628 ticks.
        Vector2 direction{std::sin(float(tick) * 0.01f), std::cos(float(tick) * 0.01f)};
        tick++;
        fighters.ForEach([&](Movement::DesiredVelocity& velocity, Movement::DesiredLookDirection& look) {
            velocity.Value = look.Value = direction;
        });
        world.UpdateSimulation();
    };
    // Lists and buffers grow to their size here, before allocations and time are taken.
    for (int i = 0; i < 100; i++)
        update();
    std::size_t allocations = AllocationCount;
    auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 1000; i++)
        update();
    std::chrono::duration<double, std::micro> passed = std::chrono::steady_clock::now() - start;
    allocations = AllocationCount - allocations;

    bool holds = PrintBar("allocations of 1,000 ticks", double(allocations), 0);
    // The time is in microseconds for 1,000 ticks, so dividing by 1,000 gives those of one.
    std::printf("a tick of 330 walking fighters takes %.0f us\n", passed.count() / 1000);
    holds &= CheckStats(scenario);
    holds &= CheckTag();
    holds &= CheckSteps();
    return holds ? 0 : 1;
}
