/*
 * Runs motion components by hand, with no systems, and compares what they leave on an entity after
 * each tick with a list of expected values. Play builds a new world and entity for each run,
 * activates the motion, then processes, completes and reads in that order. The lambdas in the test
 * pick the component field to read, so one Play serves radii and rotation alike.
 */
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/base/error.h"
#include "engine/ecs/world.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared::Component;

namespace
{

struct Environment final : ECS::ISystemEnvironment
{
    ECS::World& World;

    explicit Environment(ECS::World& world) : World(world) {}
    ECS::EntityManager& EntityManager() override { return World.EntityManager(); }
    // No motion run here needs deferred commands; one that asked for them would fail its test with
    // this error.
    ECS::CommandBuffer& PostUpdateCommands() override { throw Lib::Engine::InvalidOperationError("unused"); }
};

// What is read of the subject after each tick.
template <class TMotion, class Read>
std::vector<float> Play(TMotion motion, std::int32_t frames, Read read)
{
    RegisterBattleComponents();
    ECS::World world("battle");
    Environment env(world);
    auto& entities = world.EntityManager();
    auto entity = entities.CreateEntity(
        ECS::Archetype::Of<ShapeData::CircleShapeData, ShapeData::RingSegmentShapeData, Space::TransformComponent>());
    // The expected lists build on these starting values: circle radius 1, ring radii 1 and 2,
    // rotation 1.
    entities.Get<ShapeData::CircleShapeData>(entity).Radius = 1;
    entities.Set(entity, ShapeData::RingSegmentShapeData{{}, 90, 1, 2});
    entities.Set(entity, Space::TransformComponent({0, 0}, 1));
    Subject subject{entity, 1};

    Lifecycle::DeactivationTimer timer(frames);
    std::vector<float> values;
    motion.OnActivate(env, subject);
    for (; !timer.IsFinished(); timer.Tick())
    {
        motion.ProcessMotion(env, 0.1f, subject, timer);
        // Runs after ProcessMotion and before the read, so the last value recorded already holds
        // what OnComplete did.
        if (timer.RemainingFrames == 1)
            motion.OnComplete(env, subject);
        values.push_back(read(entities, entity));
    }
    return values;
}

}

TEST(Motions, ReachTheirGoalInTheLastTick)
{
    auto radius = [](ECS::EntityManager& entities, Entity entity) {
        return entities.Get<ShapeData::CircleShapeData>(entity).Radius;
    };
    auto minRadius = [](ECS::EntityManager& entities, Entity entity) {
        return entities.Get<ShapeData::RingSegmentShapeData>(entity).MinRadius;
    };
    auto maxRadius = [](ECS::EntityManager& entities, Entity entity) {
        return entities.Get<ShapeData::RingSegmentShapeData>(entity).MaxRadius;
    };
    auto rotation = [](ECS::EntityManager& entities, Entity entity) {
        return entities.Get<Space::TransformComponent>(entity).Rotation;
    };

    using Values = std::vector<float>;
    // From 1 to 5 in 4 frames is a step of 1: the ticks read 1, 2 and 3, then the last one lands
    // on 5, not 4.
    EXPECT_EQ(Play(Motion::Circle::RadiusToDestination{{{}, 5, 0}}, 4, radius), (Values{1, 2, 3, 5}));
    EXPECT_EQ(Play(Motion::Circle::RadiusToDestination{{{}, 5, 0}}, 1, radius), (Values{5}));
    EXPECT_EQ(Play(Motion::Sector::MinRadiusToDestination{{{}, 0, 0}}, 2, minRadius), (Values{1, 0}));
    EXPECT_EQ(Play(Motion::Sector::MaxRadiusToDestination{{{}, 6, 0}}, 4, maxRadius), (Values{2, 3, 4, 6}));
    EXPECT_EQ(Play(Motion::RingSegment::RotateToDestination{{}, 3, 0}, 4, rotation), (Values{1, 1.5f, 2, 3}));
}
