#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/ecs/world.h"
#include "tests/support/recorded_log.h"

#include <glm/geometric.hpp>

#include <random>

using namespace Lib::Engine;
using namespace Lib::Engine::ECS;
using Mechanic::Battle::Impl::Shared::Component::Space::TransformComponent;
using Mechanic::Battle::Impl::Shared::System::SpatialBucketSystem;

namespace
{

class BucketSearch : public testing::Test
{
protected:
    BucketSearch()
    {
        Mechanic::Battle::RegisterBattleComponents();
        entities.CreateEntity();
        all = entities.MakeQuery().All<TransformComponent>();
        buckets.RegisterGroups({all, all});
        world.SortSystems();
    }

    Entity Add(Vector2 position)
    {
        auto entity = entities.CreateEntity();
        entities.Add(entity, TransformComponent(position, 0));
        return entity;
    }

    std::vector<Entity> Find(Vector2 position, float radius)
    {
        std::vector<Entity> found;
        buckets.FindInRadius(all, position, radius, found);
        std::ranges::sort(found);
        return found;
    }

    World world{"buckets"};
    EntityManager& entities = world.EntityManager();
    SpatialBucketSystem& buckets = world.AddSystem<SpatialBucketSystem>();
    Query all;
};

}

TEST_F(BucketSearch, MeasuresStrictlyAndOnTheMapOnly)
{
    struct
    {
        Vector2 Place, Centre;
        float Radius;
        bool IsFound;
    } cases[] = {
        {{10, 10}, {15, 10}, 5.1f, true},   {{10, 10}, {15, 10}, 5, false},         {{10, 10}, {10, 10}, 0, false},
        {{-5, 30}, {0, 30}, 6, true},       {{-25, 30}, {-20, 30}, 600, false},     {{1210, 30}, {1190, 30}, 50, false},
        {{1199, 1199}, {0, 0}, 1e9f, true}, {{1199, 1199}, {1230, 1199}, 40, true},
    };
    for (auto& c : cases)
    {
        auto entity = Add(c.Place);
        world.UpdateSimulation();
        EXPECT_EQ(Find(c.Centre, c.Radius).size(), c.IsFound ? 1u : 0u) << c.Place.x << ", " << c.Place.y;
        entities.DestroyEntity(entity);
    }
}

TEST_F(BucketSearch, FiltersAndChoosesTheClosest)
{
    auto seeker = Add({100, 100}), near = Add({103, 100}), far = Add({100, 119});
    world.UpdateSimulation();
    auto later = Add({101, 100});

    EXPECT_EQ(buckets.FindClosestInRadius(all, seeker, 50), seeker);
    EXPECT_EQ(buckets.FindClosestInRadius(all, seeker, 50, [&](Entity found) { return found != seeker; }), near);
    EXPECT_EQ(buckets.FindClosestInRadius(all, seeker, 50, [&](Entity found) { return found == later; }), Entity::Null);

    // entries from before are filtered too
    std::vector<Entity> output = {later, seeker};
    buckets.FindInRadius(all, seeker, 50, output, [&](Entity found) { return found != seeker; });
    std::ranges::sort(output);
    EXPECT_EQ(output, (std::vector<Entity>{near, far, later}));

    RecordedLog log;
    Query other = entities.MakeQuery().All<TransformComponent>().IncludeDisabled();
    auto asked = [](Entity) -> bool { throw InvalidOperationError("not to be asked"); };
    buckets.FindInRadius(other, seeker, 50, output, asked);
    EXPECT_EQ(output.size(), 3u);
    EXPECT_EQ(buckets.FindClosestInRadius(other, seeker, 50), Entity::Null);
    ASSERT_EQ(log.Lines().size(), 2u);
    EXPECT_TRUE(log.Lines()[0].contains("TryGetAllInRadiusJob used with unregistered group TransformComponent"));
}

// Everybody moves after the rebuild. Found is who was filed in a bucket that the circle's square touches, and is inside
// the circle now.
TEST_F(BucketSearch, AgreesWithAPlainScan)
{
    std::mt19937 source(3);
    auto between = [&](float low, float high) { return std::uniform_real_distribution(low, high)(source); };
    auto bucket = [](float coordinate) { return static_cast<int>(coordinate * 0.05f); };

    std::vector<std::pair<Entity, Vector2>> filed;
    for (int i = 0; i < 2000; ++i)
    {
        Vector2 place(between(-60, 1260), between(-60, 1260));
        if (i % 2)
            place = Vector2(between(300, 400), between(-30, 60));
        filed.emplace_back(Add(place), place);
    }
    world.UpdateSimulation();
    for (auto& [entity, place] : filed)
        entities.Get<TransformComponent>(entity).Position += Vector2(between(-15, 15), between(-15, 15));
    for (int i = 0; i < 100; ++i)
        entities.DestroyEntity(filed[i * 7].first);

    std::size_t total = 0;
    for (int i = 0; i < 500; ++i)
    {
        Vector2 centre =
            i % 2 ? Vector2(between(280, 420), between(-40, 80)) : Vector2(between(-50, 1250), between(-50, 1250));
        float radius = between(0, i % 5 ? 40 : 300);
        auto touches = [&](float place, float middle) {
            int index = bucket(place);
            return index >= 0 && index < 60 && bucket(middle - radius) <= index && index <= bucket(middle + radius);
        };
        std::vector<Entity> expected;
        for (auto& [entity, place] : filed)
        {
            auto* transform = entities.Find<TransformComponent>(entity);
            if (transform && touches(place.x, centre.x) && touches(place.y, centre.y) &&
                glm::distance(transform->Position, centre) < radius)
                expected.push_back(entity);
        }
        std::ranges::sort(expected);
        ASSERT_EQ(Find(centre, radius), expected) << centre.x << ", " << centre.y << " within " << radius;
        total += expected.size();
    }
    EXPECT_GT(total, 5000u);
}
