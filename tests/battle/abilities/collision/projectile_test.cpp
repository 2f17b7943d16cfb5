/*
 * Shoots one arrow through a small scene and checks whom it hits, where it stops and what its
 * graph is told. ShootingRange builds the scene and runs the first tick, which brings the arrow
 * into being; Fly then gives the arrow a velocity and gathers names from the collision and miss
 * events of the next ticks. Restart triggers the arrow's node again within the same effect. Walls
 * are put into the main collision scene, which is shared by all ranges, so a range has to take its
 * own wall out again.
 */
#include "battle/abilities/collision/contact_trigger_systems.h"
#include "battle/abilities/collision/engine_collider_systems.h"
#include "battle/abilities/collision/miss_system.h"
#include "battle/abilities/collision/projectile_collision_event_system.h"
#include "battle/abilities/shapes/shape_nodes.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/collision_payloads.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/stats/movement/velocity_systems.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/scene/layers.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/battle/abilities/effect_battle.h"
#include "tests/config/preload.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using namespace Component;
using Lib::Engine::CollisionScene2D;
using Lib::Engine::LayerHolder;
using Space::TransformComponent;

namespace
{

// A field is owned either by the enemy A or by the caster. The last value sets up two things at
// once: the caster's field at 5 and a wall moved back to 6.5.
enum Obstacle
{
    Nothing,
    Wall,
    EnemyField,
    OwnField,
    OwnFieldThatStopsAll,
    WallBehindOwnField
};

// An archer at (0, 0) shoots northwards. In the way stand the enemies A at 3 and B at 8, and an obstacle at 5.
class ShootingRange
{
public:
    // The graph starts a second node beside the arrow, which waits for 9 s. It keeps the effect
    // running after the arrow has ended, and Restart needs that effect.
    ShootingRange(Obstacle obstacle, bool diesOnContact)
        : _preload({{"Shot.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
            "arrow": { "$type": "ProjectileNode", "Lifecycle": { "Duration": 9 },
            "Transform": { "FollowParent": "Nothing" },
            "Projectile": { "DieOnContact": )" +
                                       std::string(diesOnContact ? "true" : "false") +
                                       R"( } }, "effect": { "$type": "WaitNode", "Lifecycle": { "Duration": 9 } } },
            "Edges": [ "start.OnStart -> arrow.Start", "start.OnStart -> effect.Start" ] })"}})
    {
        Lib::Engine::ProjectSettings project;
        project.Layers = {"Default", "ServerCharacters", "Force Fields", "Static Obstacles"};
        SetLayerNames(project);
        auto& world = Battle.World;
        world.AddSystem<System::ShapeMoveSystem>();
        world.AddSystem<System::AddEngineColliderSystem>();
        world.AddSystem<System::DestroyCollisionEventsSystem>();
        world.AddSystem<System::ProjectileCollisionEventSystem>();
        world.AddSystem<System::OneShotCollisionTriggerSystem>();
        world.AddSystem<System::StatusTriggerSystem>();
        world.AddSystem<System::MissSystem>();
        // Sorted once, after the last system is added, so that the new ones take their places
        // among those that the battle already has.
        world.SortSystems();

        Entities.Add(Battle.Caster, Teams::TeamId{1});
        Entities.Add(Battle.Caster, Stats::TagAlive{});
        AddEnemy("A", {0, 3});
        AddEnemy("B", {0, 8});
        if (obstacle == Wall || obstacle == WallBehindOwnField)
            _wall = &CollisionScene2D::Main().Create(Lib::Engine::Shape2D::Box({4, 0.2f}),
                                                     {.Position = {0, obstacle == Wall ? 5.f : 6.5f}},
                                                     LayerHolder::STATIC_OBSTACLES_LAYER);
        // The enemies have to be added before this, because an enemy's field belongs to the first
        // of them.
        if (obstacle != Nothing && obstacle != Wall)
            AddField(obstacle == EnemyField ? _enemies[0].second : Battle.Caster, obstacle == OwnFieldThatStopsAll);

        auto& graph = *Preload::Resources().FindAtPath<Configs::EffectConfig>("Shot");
        // Watching begins before the start. The text of the constructor's own tick is not kept, so
        // Trace holds only what happens in flight.
        Battle.Watch(graph);
        _effect = Battle.Start(graph);
        // The cast to a reference throws if "arrow" is a node of another type, so _node is not
        // null once the constructor is through.
        _node = &dynamic_cast<ProjectileNode&>(*graph.Nodes.At("arrow"));
        Battle.Tick();
        // Disabled entities are included, so the arrow is found whatever its state after the first
        // tick. The entity is kept, since a later start uses the same one.
        ECS::Query arrows = Entities.MakeQuery().All<ShapeData::ProjectileComponent>().IncludeDisabled();
        Arrow = arrows.Single();
    }

    ~ShootingRange()
    {
        // The wall would otherwise stay in the shared scene and stop the arrows of the next range.
        if (_wall)
            CollisionScene2D::Main().Destroy(*_wall);
    }

    Entity AddEnemy(const std::string& name, Vector2 position)
    {
        Entity enemy = Battle.CreateActor();
        Entities.Set(enemy, TransformComponent(position, 0));
        Entities.Set(enemy, ColliderRadius{0.4f});
        Entities.Add(enemy, Teams::TeamId{2});
        Entities.Add(enemy, Stats::TagAlive{});
        _enemies.emplace_back(name, enemy);
        return enemy;
    }

    // All the way in its first step. Returns whom it hits, then "-" and who is told to have dodged.
    std::string Fly(Vector2 way)
    {
        // Divided by the length of a tick, the way becomes a velocity that covers it in one step:
        // 10 / 0.066 is about 151.5 a second. The arrow's path is therefore checked as one long
        // sweep, in which a thin wall could be jumped over if only the end were looked at.
        Entities.Set(Arrow, Movement::ExternalVelocity{way / 0.066f});
        std::string hits;
        // The further ticks leave time for events that come later than the move. They would also
        // show a target that is hit twice, as its name would appear again.
        for (int tick = 0; tick < 3; ++tick)
        {
            Trace += Battle.Tick();
            ECS::Query events = Entities.MakeQuery().All<Events::Payload::OneShotCollisionEvent>();
            events.ForEach([&](Events::Payload::OneShotCollisionEvent& event) { hits += NameOf(event.Target); });
            ECS::Query misses = Entities.MakeQuery().All<Events::Payload::MissEvent, Events::EventSubject>();
            misses.ForEach([&](Events::EventSubject& subject) { hits += "-" + NameOf(subject.Entity); });
        }
        return hits;
    }

    void Restart()
    {
        auto& effects = *Battle.World.FindSystem<System::EffectSystem>();
        // Triggers the node's start directly, with a context made for the running effect, instead
        // of starting the graph anew.
        _node->Start.OnTriggered.Invoke(effects.CreateEffectContext(effects, _effect));
    }

private:
    std::string NameOf(Entity entity) const
    {
        for (auto& [name, enemy] : _enemies)
            if (enemy == entity)
                return name;
        // A target that is no enemy shows up as "?" in the result and so fails the comparison,
        // rather than being passed over.
        return "?";
    }

    void AddField(Entity owner, bool stopsAll)
    {
        Entity field = Battle.CreateActor();
        // The actor comes with a body of its own. Without it only the ring is left, here a full
        // disc of radius 1, as it spans 360 degrees from radius 0.
        Entities.Remove<ColliderRadius>(field);
        Entities.Set(field, TransformComponent({0, 5}, 0));
        Entities.Add(field, Collider::InterruptProjectileData{stopsAll, owner});
        Entities.Add(field, ShapeData::RingSegmentShapeData{ShapeData::CollisionType::Any, 360, 0, 1});
    }

    Preload _preload;

public:
    EffectBattle Battle;
    // Bound to the battle's world, so it has to be declared after Battle. The preloaded configs
    // stand before both and outlive them.
    ECS::EntityManager& Entities = Battle.World.EntityManager();
    Entity Arrow;
    std::string Trace;

private:
    std::vector<std::pair<std::string, Entity>> _enemies;
    Lib::Engine::Collider2D* _wall = nullptr;
    Entity _effect;
    ProjectileNode* _node = nullptr;
};

class Projectiles : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Preload::AddTypes<>();
        RegisterBattleComponents();
    }
};

}

TEST_F(Projectiles, MeetWhatStandsInTheirWay)
{
    // Both walls stop the arrow 0.6 before their centre: 5 gives 4.4 and 6.5 gives 5.9. A field of
    // radius 1 around 5 stops it at 3.5, before its edge at 4. An arrow that ends at its first
    // contact is disabled but not set back, so its position is still 10 although only A was hit.
    struct
    {
        const char* What;
        Obstacle InTheWay;
        bool DiesOnContact;
        const char* Hits;
        float End;
        bool IsInterrupted;
    } cases[] = {
        {"nothing", Nothing, false, "AB", 10, false},
        {"thin wall", Wall, false, "A", 4.4f, true},
        {"enemy's field", EnemyField, false, "A", 3.5f, true},
        {"own field", OwnField, false, "AB", 10, false},
        {"own field that stops all", OwnFieldThatStopsAll, false, "A", 3.5f, true},
        {"wall behind own field", WallBehindOwnField, false, "A", 5.9f, true},
        {"ends at the first", Nothing, true, "A", 10, true},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.What);
        ShootingRange range(c.InTheWay, c.DiesOnContact);
        EXPECT_EQ(range.Fly({0, 10}), c.Hits);
        EXPECT_NEAR(range.Entities.Get<TransformComponent>(range.Arrow).Position.y, c.End, 0.02f);
        EXPECT_EQ(range.Entities.Has<ECS::Disabled>(range.Arrow), c.IsInterrupted);
    }
}

TEST_F(Projectiles, FlyFromTheirNewStart)
{
    ShootingRange range(Nothing, false);
    range.AddEnemy("C", {5, 0});
    // Stands in the middle of the line from (0, 10), where the first flight ends, to (10, 0),
    // where the second one does. It would be hit if the new flight were swept from the old end
    // instead of from the caster.
    range.AddEnemy("between the flights", {5, 5});
    EXPECT_EQ(range.Fly({0, 10}), "AB");
    range.Restart();
    EXPECT_EQ(range.Fly({10, 0}), "C");
}

TEST_F(Projectiles, MissWhoDodges)
{
    ShootingRange range(Nothing, true);
    // Stands before A on the way. The arrow ends at its first contact, so reaching A shows that a
    // dodged contact doesn't count as one, and B behind A is spared.
    range.Entities.Add<Motion::Status::DodgeStatus>(range.AddEnemy("C", {0, 1.5f}));
    // he can be found from the next tick on
    range.Battle.Tick();
    EXPECT_EQ(range.Fly({0, 10}), "A-C");
}

TEST_F(Projectiles, TellTheirGraph)
{
    ShootingRange range(Wall, false);
    range.Fly({0, 10});
    // The wall at 5 interrupts the arrow in the same step in which it passes A at 3. The outputs
    // for its end come first, yet the contact with A is still told, and it is closed afterwards.
    EXPECT_EQ(range.Trace, " arrow.OnAnyDestroy arrow.OnInterruptDestroy arrow.WhileInContact arrow.OneShot"
                           " end:arrow.WhileInContact");
}

}
