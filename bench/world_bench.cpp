// Times what every tick of a battle does with places: 1,000 fighters, monsters and things on the map, of which half are
// children, and 20 systems that search among them.

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/replication/replicated_types.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/space/update_transform_system.h"
#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/ecs/world.h"

#include <benchmark/benchmark.h>

#include <random>

using namespace Lib::Engine;
using namespace Lib::Engine::ECS;
using namespace Mechanic::Battle::Impl::Shared::Component::Space;
using namespace Mechanic::Battle::Impl::Shared::System;

namespace
{

constexpr int Roots = 500, Groups = 20;

std::mt19937 dice{7};
Vector2 AnyPlace()
{
    std::uniform_real_distribution<float> coordinate(0, BucketRange::MAP_SIZE);
    return {coordinate(dice), coordinate(dice)};
}

// microseconds per call
template <class Action>
double Time(int count, Action action)
{
    const double start = ThreadSeconds();
    for (int i = 0; i < count; i++)
        action();
    return (ThreadSeconds() - start) * 1e6 / count;
}

int LargestSearch(float radius)
{
    int largest = 0;
    for (int i = 0; i < 100000; i++)
    {
        auto range = BucketRange::Around(AnyPlace(), radius);
        largest = std::max(largest, (range.LastColumn - range.FirstColumn + 1) * (range.LastRow - range.FirstRow + 1));
    }
    return largest;
}

}

int main()
{
    Mechanic::Battle::RegisterBattleComponents();
    World world("bench");
    auto& entities = world.EntityManager();
    entities.CreateEntity();
    auto& buckets = world.AddSystem<SpatialBucketSystem>();
    auto& transforms = world.AddSystem<Mechanic::Battle::Impl::Shared::System::Transform::UpdateTransformSystem>();
    world.SortSystems();

    for (int i = 0; i < Roots; i++)
    {
        auto root = entities.CreateEntity();
        entities.Add(root, TransformComponent(AnyPlace(), 1));
        entities.Add(entities.CreateEntity(),
                     TransformComponent::CreateChild({0, 1}, 1, entities.Get<TransformComponent>(root), root,
                                                     FollowParentModes::PositionAndRotation));
    }

    // queries of different definition, which all match everybody
    auto types = Mechanic::Battle::ReplicatedBattleTypes().All();
    std::vector<Query> groups;
    for (int i = 0; i < Groups; i++)
    {
        groups.push_back(entities.MakeQuery().All<TransformComponent>().None(Archetype{types[i].Type}));
        buckets.RegisterGroups({groups.back()});
    }

    std::vector<Entity> found;
    auto search = [&] {
        found.clear();
        buckets.FindInRadius(groups[3], AnyPlace(), 15, found, [](Entity entity) { return entity.Index % 2 == 0; });
        benchmark::DoNotOptimize(found.data());
    };

    buckets.Update();
    transforms.Update();
    Time(10000, search);
    std::size_t allocations = AllocationCount;
    double rebuild = Time(1000, [&] { buckets.Update(); });
    std::size_t ofRebuilds = AllocationCount - allocations;
    double pass = Time(1000, [&] { transforms.Update(); });
    double searching = Time(100000, search);
    allocations = AllocationCount - allocations - ofRebuilds;

    bool holds = true;
    holds &= PrintBar("buckets visited by a search of radius 15, of 3,600", LargestSearch(15), 9);
    holds &= PrintBar("allocations of 1,000 bucket rebuilds", double(ofRebuilds), 0);
    holds &= PrintBar("allocations of transforms and searches", double(allocations), 0);
    holds &= PrintBar("rebuild of 20 groups of 1,000", rebuild, 400, "us");
    holds &= PrintBar("transforms of 1,000", pass, 100, "us");
    holds &= PrintBar("search of radius 15", searching, 1, "us");
    return holds ? 0 : 1;
}
