/*
 * Tests the link between battle shapes and the colliders of the physics scene in three parts: the
 * geometry of an area, the sharing of polygons between similar sectors, and the colliders that
 * follow entities in a running world. Points are probed with circles of radius 0, so a hit means
 * that the point itself is covered. The last test works in the main scene, and its steps build on
 * each other.
 */
#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/abilities/contacts/engine_collider_systems.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/run_order.h"
#include "engine/ecs/world.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/scene/layers.h"

#include <gtest/gtest.h>

#include <functional>
#include <numbers>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component;
using namespace Component::ShapeData;
using Collider::InterruptProjectileData;
using Lib::Engine::CollisionScene2D;
using Lib::Engine::Shape2D;
using Space::TransformComponent;

namespace
{

// Turns an area that points along y to point along x, so in the cases below x is the distance
// ahead and y the offset to the side.
constexpr float East = std::numbers::pi_v<float> / 2;

RingSegmentShapeData Segment(float angle, float minRadius, float maxRadius)
{
    return {CollisionType::Any, angle, minRadius, maxRadius};
}

}

TEST(Areas, LieAheadOfTheirPosition)
{
    CollidersFabric areas;
    auto rect = areas.GetCollider(RectShapeData{2, 4, CollisionType::Any});
    auto slice = areas.GetCollider(Segment(90, 0, 4));
    auto ring = areas.GetCollider(Segment(360, 2, 4));
    // The rectangle, 2 wide and 4 long, begins at its position, so x runs from 0 to 4 and y from
    // -1 to 1. The slice of 90 degrees reaches 45 to either side: at x = 2 its edge is at y = 2,
    // so 1.9 is inside and 2.1 outside. A sector without angle or without radius covers nothing,
    // not even its own position.
    struct
    {
        AreaShape Area;
        Vector2 Point;
        bool IsInside;
    } cases[] = {
        {areas.GetCollider(CircleShapeData{2, CollisionType::Any}), {-1.9f, 0}, true},
        {rect, {3.9f, 0.9f}, true},
        {rect, {-0.1f, 0}, false},
        {rect, {3, 1.1f}, false},
        {slice, {3.9f, 0}, true},
        {slice, {2, 1.9f}, true},
        {slice, {2, 2.1f}, false},
        {slice, {-1, 0}, false},
        {ring, {-3, 0}, true},
        {ring, {0, -3}, true},
        {ring, {1.9f, 0}, false},
        {areas.GetCollider(Segment(0, 1, 4)), {2, 0}, false},
        {areas.GetCollider(Segment(90, 0, 0)), {0, 0}, false},
    };
    for (auto& c : cases)
    {
        CollisionScene2D scene;
        scene.Create(Shape2D::Circle(0), {.Position = c.Point}, 0);
        Lib::Engine::Collider2D* found[1];
        // The point is in layer 0, hence the mask 1. There is room for one result, so the count is
        // 0 or 1 and can be compared with the flag.
        EXPECT_EQ(scene.Overlap(c.Area.Shape, c.Area.At({0, 0}, East), 1, found), c.IsInside) << &c - cases;
    }
}

TEST(Areas, ShareThePolygonsOfSimilarSectors)
{
    CollidersFabric areas;
    auto polygon = [&](float angle, float minRadius, float maxRadius) {
        // The address of the edges serves as the polygon's identity; it is compared but not read.
        return areas.GetCollider(Segment(angle, minRadius, maxRadius)).Shape.Edges().data();
    };
    auto* first = polygon(89, 1, 4);
    // The radii 1 to 4 and 2 to 8 have the same ratio, so one polygon serves both at different
    // scales, and 89 and 91 degrees are close enough to share it. 92 degrees, or a ratio of 0.325
    // instead of 0.25, needs another.
    EXPECT_EQ(polygon(91, 2, 8), first);
    EXPECT_NE(polygon(92, 1, 4), first);
    EXPECT_NE(polygon(89, 1.3f, 4), first);
}

TEST(Twins, FollowFightersAndForceFields)
{
    RegisterBattleComponents();
    Lib::Engine::SetLayerNames({"Default", "ServerCharacters", "Force Fields"});
    auto& scene = CollisionScene2D::Main();
    // The main scene is shared with other tests, so the final count is compared with this one and
    // not with zero.
    auto countBefore = scene.Count();
    {
        ECS::World world("battle");
        world.SetRunOrder(BattleRunOrder());
        auto& twins = world.AddSystem<AddEngineColliderSystem>();
        world.AddSystem<UpdateEngineCollidersPositionSystem>();
        world.AddSystem<UpdateEngineCollidersShapeData>();
        world.SortSystems();

        auto& entities = world.EntityManager();
        entities.CreateEntity();
        Entity fighter = entities.CreateEntity(ECS::Archetype::Of<Identity, TransformComponent, ColliderRadius>());
        entities.Set(fighter, ColliderRadius{0.5f});
        Entity field = entities.CreateEntity(
            ECS::Archetype::Of<Identity, TransformComponent, InterruptProjectileData, RingSegmentShapeData>());
        entities.Set(field, TransformComponent({10, 0}, 0));
        entities.Set(field, Segment(90, 0, 0));

        auto moveTo = [&](Entity entity, Vector2 position, float rotation = 0) {
            entities.Set(entity, TransformComponent(position, rotation));
        };
        // The first move of 0.09 is too small to be followed: -0.49 is still covered, which a
        // circle around 0.09 would not reach. The second leaves the fighter 0.18 from its
        // collider, and now it follows, up to 0.68. So the distance counts from the collider, and
        // small moves add up.
        struct
        {
            const char* What;
            std::function<void()> Change;
            Entity Owner;
            Vector2 There, NotThere;
        } steps[] = {
            {"made", [] {}, fighter, {0.49f, 0}, {0.51f, 0}},
            {"a small move", [&] { moveTo(fighter, {0.09f, 0}); }, fighter, {-0.49f, 0}, {0.55f, 0}},
            {"another one", [&] { moveTo(fighter, {0.18f, 0}); }, fighter, {0.67f, 0}, {-0.4f, 0}},
            {"first radius kept", [&] { entities.Set(fighter, ColliderRadius{2}); }, fighter, {0.67f, 0}, {1, 0}},
            {"grown from nothing", [&] { entities.Set(field, Segment(90, 1, 2)); }, field, {10, 1.5f}, {10, 0.9f}},
            {"grown on", [&] { entities.Set(field, Segment(90, 1, 4)); }, field, {10, 3.9f}, {10, 1.9f}},
            {"turned", [&] { moveTo(field, {10, 0}, East); }, field, {13, 0}, {10, 3}},
            {"moved", [&] { moveTo(field, {20, 0}, East); }, field, {23, 0}, {13, 0}},
            {"disabled", [&] { entities.Add<ECS::Disabled>(field); }, fighter, {0.18f, 0}, {23, 0}},
            {"enabled", [&] { entities.Remove<ECS::Disabled>(field); }, field, {23, 0}, {13, 0}},
            {"destroyed", [&] { entities.DestroyEntity(fighter); }, field, {23, 0}, {0.18f, 0}},
        };
        for (auto& step : steps)
        {
            SCOPED_TRACE(step.What);
            step.Change();
            world.UpdateSimulation();
            // Set to null first, so the lookup below doesn't read an undefined pointer when
            // nothing is found.
            Lib::Engine::Collider2D* found[1] = {};
            // The mask 0b110 takes in the layers 1 and 2, the characters and the force fields.
            EXPECT_EQ(scene.Overlap(Shape2D::Circle(0), {.Position = step.There}, 0b110, found), 1);
            EXPECT_EQ(twins.ColliderToEntity(found[0]), step.Owner);
            EXPECT_FALSE(scene.OverlapsAny(step.NotThere, 0, 0b110));
        }
        EXPECT_FALSE(entities.Exists(fighter));
    }
    // The world has ended with the block above, and its colliders must have left the scene with
    // it, that of the field, which was never destroyed, included.
    EXPECT_EQ(scene.Count(), countBefore);
}

}
