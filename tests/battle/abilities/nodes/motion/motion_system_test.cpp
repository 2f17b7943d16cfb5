/*
 * Tests the systems that carry out motions, without any graph. A helper builds a motion entity by
 * hand with its subject, motion data and timer, asks for its activation and ticks once. The tests
 * then tick on and read what has become of the subject's velocity or radius.
 */
#include "battle/abilities/nodes/motion/motion_system.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/shape_components.h"
#include "tests/support/effect_battle.h"

#include <numbers>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using namespace Component;
using Lifecycle::DeactivationTimer;
using Motion::Circle::RadiusToDestination;
using Motion::Space::PositionMotion;
using Movement::ExternalVelocity;
using ShapeData::CircleShapeData;

namespace
{

// The entity starts out disabled and is woken by the activation request, which the tick at the end
// processes. Callers have to count that tick as already spent.
template <class T>
Entity StartMotion(EffectBattle& battle, Entity subject, const T& motion, DeactivationTimer timer)
{
    auto& entities = battle.World.EntityManager();
    auto node = entities.CreateEntity(ECS::Archetype::Of<Subject, T, DeactivationTimer, ECS::Disabled>());
    entities.Set(node, Subject{subject, 0});
    entities.Set(node, motion);
    entities.Set(node, timer);
    entities.Add<Lifecycle::TagActivateRequest>(node);
    battle.Tick();
    return node;
}

}

TEST(Motions, MoveAlongTheFacing)
{
    RegisterBattleComponents();
    constexpr float east = std::numbers::pi_v<float> / 2;
    // One second is 15 whole frames and makes 16 steps: 16 * 0.66 = 10.56. Zero seconds still make
    // two steps, 1.32. The velocity is relative to the facing, so (10, 0) points to the right of
    // an actor that looks along x, which is -y. A dead subject doesn't move.
    struct
    {
        float Rotation;
        Vector2 Velocity;
        float Seconds;
        bool IsDead;
        Vector2 End;
    } cases[] = {
        {0, {0, 10}, 1, false, {0, 10.56f}},     {east, {0, 10}, 1, false, {10.56f, 0}},
        {east, {10, 0}, 1, false, {0, -10.56f}}, {0, {0, 10}, 0, false, {0, 1.32f}},
        {0, {0, 10}, 1, true, {0, 0}},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        EffectBattle battle;
        auto& entities = battle.World.EntityManager();
        entities.Set(battle.Caster, Space::TransformComponent({0, 0}, c.Rotation));
        // The steps add up here, since nothing in the test takes the velocity away.
        entities.Add(battle.Caster, ExternalVelocity{});
        if (c.IsDead)
            entities.Add<Stats::TagDead>(battle.Caster);
        // one that has nobody to move holds up no other
        StartMotion(battle, Entity::Null, PositionMotion{{}, c.Velocity}, DeactivationTimer(100));
        StartMotion(battle, battle.Caster, PositionMotion{{}, c.Velocity}, DeactivationTimer(c.Seconds, 0.066f));
        for (int tick = 0; tick < 20; ++tick)
            battle.Tick();
        auto way = entities.Get<ExternalVelocity>(battle.Caster).Value * 0.066f;
        EXPECT_NEAR(way.x, c.End.x, 1e-3f);
        EXPECT_NEAR(way.y, c.End.y, 1e-3f);
    }
}

TEST(Motions, ReachTheirGoalInTheLastTickButOne)
{
    RegisterBattleComponents();
    for (bool isDead : {false, true})
    {
        EffectBattle battle;
        auto& entities = battle.World.EntityManager();
        entities.Add(battle.Caster, CircleShapeData{.Radius = 1, .TriggeredBy = {}});
        if (isDead)
            entities.Add<Stats::TagDead>(battle.Caster);
        // From 1 to 5 in 4 frames is a step of 1 for each tick.
        StartMotion(battle, battle.Caster, RadiusToDestination{{{}, 5, 0}}, DeactivationTimer(4));
        std::vector<float> radii;
        for (int tick = 0; tick < 6; ++tick)
        {
            battle.Tick();
            radii.push_back(entities.Get<CircleShapeData>(battle.Caster).Radius);
        }
        // The goal is set outright in the fourth tick, so 3 is followed by 5 and not by 4. A dead
        // subject skips the steps between but still ends at the goal.
        EXPECT_EQ(radii, isDead ? std::vector<float>({1, 1, 1, 5, 5, 5}) : std::vector<float>({1, 2, 3, 5, 5, 5}));
    }
}

}
