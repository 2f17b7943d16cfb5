/*
 * Flies arrows past walls, force fields and fighters, and checks whom they hit, where they stop
 * and what their graph is told. A ShootingRange loads two small graphs, puts up fighters and an
 * obstacle, and ends its constructor with the arrow already made. Fly then runs the battle tick by
 * tick and gathers hits and dodges from event entities, while Trace collects the invoked outputs.
 * Restart sends the same arrow off again. The wall lives in the shared collision scene, so each
 * range takes its own away.
 */
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/nodes/shapes/shape_nodes.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/collision_payloads.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/battle/abilities/contacts/collision_battle.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

#include <numbers>
#include <utility>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using Component::Space::TransformComponent;
using Lib::Engine::CollisionScene2D;
using Lib::Engine::LayerHolder;

namespace
{

enum Obstacle
{
    Nothing,
    Wall,
    EnemyField,
    OwnField,
    OwnFieldThatStopsAll,
    WallBehindOwnField
};

// An arrow flies 10.56 units ahead from (0, 0), in 4 steps. The enemy A stands in its first step, B at 8; an obstacle
// between them.
class ShootingRange
{
public:
    // Whatever is in projectile lands between the braces of the "Projectile" object, so it has to
    // be a bare list of JSON fields, or empty. The "effect" node waits 9 seconds and holds the
    // effect open after the arrow has ended, which Restart relies on.
    explicit ShootingRange(Obstacle obstacle, const std::string& projectile = "")
        : _preload({{"Shot.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
            "arrow": { "$type": "ProjectileNode", "Lifecycle": { "Duration": 9 },
              "Transform": { "FollowParent": "Nothing" }, "Projectile": {)" +
                                       projectile + R"(} },
            "flight": { "$type": "MoveNode", "Lifecycle": { "Duration": 0.2 }, "Move": { "Speed": 40 } },
            "effect": { "$type": "WaitNode", "Lifecycle": { "Duration": 9 } } },
            "Edges": [ "start.OnStart -> arrow.Start", "arrow.OnStart -> flight.Start",
              "start.OnStart -> effect.Start" ] })"},
                    {"Field.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
            "field": { "$type": "ForceFieldNode", "Lifecycle": { "Duration": 9 },
              "Shape": { "InnerRadius": 0, "OuterRadius": 1 } } },
            "Edges": [ "start.OnStart -> field.Start" ] })"}})
    {
        Entity enemy = Battle.AddFighter({0, 1.6f});
        Battle.AddFighter({0, 8});
        // The wall is 0.2 deep. At 5 its near side is 4.9; at 6.5 it begins at 6.4, clear of the
        // field that ends at 6 and still ahead of B at 8.
        if (obstacle == Wall || obstacle == WallBehindOwnField)
            _wall = &CollisionScene2D::Main().Create(Lib::Engine::Shape2D::Box({4, 0.2f}),
                                                     {.Position = {0, obstacle == Wall ? 5.f : 6.5f}},
                                                     LayerHolder::STATIC_OBSTACLES_LAYER);
        if (obstacle != Nothing && obstacle != Wall)
            AddField(obstacle == EnemyField ? enemy : Battle.Caster, obstacle == OwnFieldThatStopsAll);
        Battle.Tick();

        auto& graph = *Preload::Resources().FindAtPath<Configs::EffectConfig>("Shot");
        Battle.Watch(graph);
        _effect = Battle.Start(graph);
        _node = &dynamic_cast<ProjectileNode&>(*graph.Nodes.At("arrow"));
        Battle.Tick();
        ECS::Query arrows = Entities.MakeQuery().All<Component::ShapeData::ProjectileComponent>().IncludeDisabled();
        Arrow = arrows.Single();
    }

    ~ShootingRange()
    {
        if (_wall)
            CollisionScene2D::Main().Destroy(*_wall);
    }

    // Returns whom the arrow hits, then "-" and who is told to have dodged.
    std::string Fly()
    {
        std::string hits;
        for (int tick = 0; tick < 8; ++tick)
        {
            Trace += Battle.Tick();
            ECS::Query events = Entities.MakeQuery().All<Events::Payload::OneShotCollisionEvent>();
            events.ForEach([&](Events::Payload::OneShotCollisionEvent& event) { hits += Battle.NameOf(event.Target); });
            ECS::Query misses = Entities.MakeQuery().All<Events::Payload::MissEvent, Events::EventSubject>();
            misses.ForEach([&](Events::EventSubject& subject) { hits += {'-', Battle.NameOf(subject.Entity)}; });
        }
        return hits;
    }

    // to the right
    void Restart()
    {
        Entities.Set(_effect, TransformComponent({0, 0}, std::numbers::pi_v<float> / 2));
        auto& effects = *Battle.World.FindSystem<System::EffectSystem>();
        _node->Start.OnTriggered.Invoke(effects.CreateEffectContext(effects, _effect));
    }

    Vector2 End() const { return Entities.Get<TransformComponent>(Arrow).Position; }

private:
    // around (0, 5)
    void AddField(Entity owner, bool stopsAll)
    {
        auto& graph = *Preload::Resources().FindAtPath<Configs::EffectConfig>("Field");
        auto& field = dynamic_cast<ForceFieldNode&>(*graph.Nodes.At("field"));
        field.Shape.InterruptOwnerProjectiles = stopsAll;
        // The offset is relative to the owner: for the enemy at (0, 1.6) it is (0, 3.4), which
        // leads to (0, 5) again.
        field.Transform.LocalPosition = Vector2{0, 5} - Entities.Get<TransformComponent>(owner).Position;
        // An effect belongs to the battle's Caster, so the owner stands in for the shooter until
        // the field exists. Without the way back, the field's owner would also shoot the arrow.
        auto shooter = std::exchange(Battle.Caster, owner);
        Battle.Start(graph);
        Battle.Tick();
        Battle.Caster = shooter;
    }

    Preload _preload;

public:
    CollisionBattle Battle;
    // Bound to the member above, so Battle has to stay declared first, and _preload ahead of both.
    ECS::EntityManager& Entities = Battle.Entities;
    Entity Arrow;
    std::string Trace;

private:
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
    struct
    {
        const char* What;
        Obstacle InTheWay;
        const char* Projectile;
        const char* Hits;
        // Where the arrow's middle ends. Its radius is 0.5 unless told otherwise: a wall from 4.9
        // on stops it at 4.4, or at 4.8 with radius 0.1; a field from 4 on stops it at 3.5. Four
        // free steps of 2.64 make 10.56. With Radius 6 both fighters are within reach after the
        // first step, yet only A is hit.
        float End;
        bool IsInterrupted;
    } cases[] = {
        {"nothing", Nothing, "", "AB", 10.56f, false},
        {"thin wall", Wall, "", "A", 4.4f, true},
        {"thin wall, thin arrow", Wall, R"("CollisionRadius": 0.1)", "A", 4.8f, true},
        {"no wall for this one", Wall, R"("Collision": "ForceFields")", "AB", 10.56f, false},
        {"enemy's field", EnemyField, "", "A", 3.5f, true},
        {"own field", OwnField, "", "AB", 10.56f, false},
        {"own field that stops all", OwnFieldThatStopsAll, "", "A", 3.5f, true},
        {"wall behind own field", WallBehindOwnField, "", "A", 5.9f, true},
        {"ends at the first of two", Nothing, R"("DieOnContact": true, "Radius": 6)", "A", 2.64f, true},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.What);
        ShootingRange range(c.InTheWay, c.Projectile);
        EXPECT_EQ(range.Fly(), c.Hits);
        EXPECT_NEAR(range.End().y, c.End, 0.02f);
        // The arrow would last 9 seconds, far beyond these ticks, so Disabled here means that a
        // contact ended it.
        EXPECT_EQ(range.Entities.Has<ECS::Disabled>(range.Arrow), c.IsInterrupted);
    }
}

TEST_F(Projectiles, FlyFromTheirNewStart)
{
    // The first flight ends at (0, 4.4) by the wall. An arrow swept from there to its first new
    // step at (2.64, 0) would brush D, so a hit of C alone shows that the old place is forgotten.
    ShootingRange range(Wall);
    range.Battle.AddFighter({2, 0});
    range.Battle.AddFighter({1.8f, 2.2f}); // between the flights
    EXPECT_EQ(range.Fly(), "A");
    range.Restart();
    EXPECT_EQ(range.Fly(), "C");
    EXPECT_NEAR(range.End().x, 10.56f, 0.02f);
    EXPECT_NEAR(range.End().y, 0, 0.02f);
}

TEST_F(Projectiles, MissWhoDodges)
{
    ShootingRange range(Nothing, R"("DieOnContact": true)");
    // A dodge is no contact for DieOnContact: the arrow passes A and ends at B.
    range.Entities.Add<Component::Motion::Status::DodgeStatus>(range.Battle.Fighters[0]);
    EXPECT_EQ(range.Fly(), "-AB");
}

TEST_F(Projectiles, TellTheirGraph)
{
    ShootingRange range(Wall);
    range.Fly();
    // The OnStart outputs are missing, since the constructor's tick doesn't go into Trace. The
    // flight is a node of its own and runs to its natural end after the wall has interrupted the
    // arrow.
    EXPECT_EQ(range.Trace, " arrow.WhileInContact arrow.OneShot"
                           " arrow.OnAnyDestroy arrow.OnInterruptDestroy end:arrow.WhileInContact"
                           " flight.OnGracefulDestroy flight.OnAnyDestroy");
}

}
