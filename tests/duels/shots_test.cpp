/*
 * Starts effects from the game's content directly, without a cast, and checks whom they hurt, how
 * falling ones are marked and where a hook's line ends. A Range makes an arena with a shooter, the
 * test adds its targets, shoots once and then runs fixed steps by hand. Targets have to be added
 * before the shot, whose preparing frames they need as well.
 */
#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/support/arena.h"
#include "tests/support/game_content_test.h"

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared;
using namespace Lib::Engine;
using Impl::Shared::Component::Identity;
using Impl::Shared::Component::Stats::Health;

namespace
{

// The shooter stands at (0, 0) and looks north.
class Range
{
public:
    explicit Range(const std::string& graph)
        : _graph(Deref(
              Resources::ResourceProvider::Instance().FindAtPath<Configs::EffectConfig>("Config/Effects/" + graph)))
    {}

    // Everybody gets the default class, so that the shooter's health can serve as the measure for
    // the others in IsHurt.
    Entity Add(Vector2 place)
    {
        return Ground.AddFighter(*Configs::GameConfigProvider::Instance().GetGameConfig().Classes->DefaultClass, place);
    }

    void Shoot(Entity aim = Entity::Null)
    {
        RunFrame(0);
        Run(1);
        // Read after the first step and before the effect exists, so it is the health of somebody
        // unhurt.
        _fullHealth = Ground.Entities.Get<Health>(_shooter).Value;
        CreateEffect(Ground.Entities, Ground.Battle.Identities,
                     {.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(&_graph),
                      .InheritTransform = _graph.InheritTransform,
                      .Aim = aim,
                      .Caster = _shooter,
                      .Subject = Ground.Entities.Get<Identity>(_shooter).CreateSubject(_shooter)});
    }

    void Run(int ticks)
    {
        while (ticks-- > 0)
            RunFrame(Clock::FixedStep());
    }

    bool IsHurt(Entity fighter) { return Ground.Entities.Get<Health>(fighter).Value < _fullHealth; }

    Arena Ground{"range"};

private:
    const Configs::EffectConfig& _graph;
    // Add uses Ground, which therefore has to be declared above this member.
    Entity _shooter = Add({0, 0});
    int _fullHealth = 0;
};

using Shots = GameContentTest;

}

TEST_F(Shots, SpareWhoStandsBehindAndEndAtAWallThatTheShooterLeansOn)
{
    // The pass without a wall has to come first, as nothing here removes the wall again. It also
    // shows that each shot reaches the one ahead within 20 ticks, without which his being spared
    // behind the wall would prove nothing.
    for (bool hasWall : {false, true})
    {
        // At y = 0.545 it stands between the shooter at 0 and the target at 5.
        if (hasWall)
            CollisionScene2D::Main().Create(Shape2D::Box({9, 0.05f}), {{0, 0.545f}},
                                            LayerHolder::STATIC_OBSTACLES_LAYER);
        for (auto* graph : {"BowShot", "StaffOrb", "Hook", "ArrowVolley"})
        {
            SCOPED_TRACE(graph);
            Range range(graph);
            auto behind = range.Add({0, -0.7f}), ahead = range.Add({0, 5});
            range.Shoot();
            range.Run(20);
            EXPECT_FALSE(range.IsHurt(behind));
            EXPECT_EQ(range.IsHurt(ahead), !hasWall);
        }
    }
}

// Who has stepped out of the circle would take its end for the all-clear.
TEST_F(Shots, ThatFallAreMarkedUntilTheyLand)
{
    using namespace Impl::Shared::Component;
    for (auto* graph : {"Bomb", "Toss"})
    {
        SCOPED_TRACE(graph);
        Range range(graph);
        auto target = range.Add({0, 5});
        range.Shoot(target);
        range.Run(1);
        ECS::Query marks =
            range.Ground.Entities.MakeQuery().All<Snapshot::VisibleToEnemiesOf, Space::TransformComponent>();
        int ticks = 0;
        // The mark is checked before each further step for as long as the target is unhurt, so a
        // mark that vanishes too early fails here.
        for (; ticks < 30 && !range.IsHurt(target); range.Run(1), ++ticks)
        {
            // Ends the test if it fails, since Single below relies on there being one mark.
            ASSERT_EQ(marks.Count(), 1) << ticks;
            EXPECT_EQ(range.Ground.Entities.Get<Space::TransformComponent>(marks.Single()).Position, Vector2(0, 5));
        }
        // The lower bound makes sure that the mark was checked over several ticks, the upper one
        // that the target was hit and the loop didn't just run out.
        EXPECT_GT(ticks, 3);
        EXPECT_LT(ticks, 30);
    }
}

TEST_F(Shots, OfAHookEndTheirLineAtSomethingThatClientsKnow)
{
    using namespace Impl::Shared::Component;
    Range range("Hook");
    range.Shoot();
    range.Run(4);

    ECS::Query lines = range.Ground.Entities.MakeQuery().All<Effect::VfxRopeComponent>();
    auto end = range.Ground.Entities.Get<Effect::VfxRopeComponent>(lines.Single()).TargetIdentity;
    // Stays 0 if no entity with feedback and a place has the identity, so an unknown end fails the
    // test just like one too near the shooter.
    float distance = 0;
    ECS::Query views =
        range.Ground.Entities.MakeQuery().All<Identity, Effect::FeedbackComponent, Space::TransformComponent>();
    views.ForEach([&](Identity& view, Space::TransformComponent& place) {
        if (view.Value == end)
            distance = place.Position.y;
    });
    EXPECT_GT(distance, 2);
}

}
