#include "battle/foundation/space/spatial_bucket_system.h"

#include "battle/foundation/space/transform_component.h"
#include "core/logging/debug_logger.h"

#include <glm/geometric.hpp>

#include <limits>

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Space::TransformComponent;

namespace
{

// A rejected entity gives its place to the last one.
void Filter(std::vector<Entity>& entities, EntityFilterTest test)
{
    for (std::size_t i = 0; i < entities.size();)
    {
        if (test(entities[i]))
        {
            ++i;
            continue;
        }
        entities[i] = entities.back();
        entities.pop_back();
    }
}

}

void SpatialBucketSystem::RegisterGroups(std::initializer_list<ECS::Query> groups)
{
    for (auto& group : groups)
        if (auto& buckets = _groupToBucketMaps[group]; !buckets)
            buckets = std::make_unique<SpatialBuckets>();
}

void SpatialBucketSystem::OnUpdate()
{
    for (auto& [group, buckets] : _groupToBucketMaps)
        buckets->Rebuild(group);
}

const SpatialBuckets* SpatialBucketSystem::BucketsOf(const ECS::Query& group) const
{
    auto found = _groupToBucketMaps.find(group);
    if (found != _groupToBucketMaps.end())
        return found->second.get();
    Lib::Engine::Logging::DebugLogger::LogError(
        Lib::Engine::Format("TryGetAllInRadiusJob used with unregistered group {0}", group));
    return nullptr;
}

template <class Visitor>
void SpatialBucketSystem::Search(const SpatialBuckets& buckets, Vector2 position, float radius, const Visitor& visit)
{
    ++_searchCount;
    auto& entities = EntityManager();
    auto range = BucketRange::Around(position, radius);
    if (range.LastRow < range.FirstRow)
        return;
    for (int column = range.FirstColumn; column <= range.LastColumn; ++column)
        for (auto& place : buckets.Places(column, range.FirstRow, range.LastRow))
        {
            const auto entity = place.Entity;
            // destroyed since the rebuild
            auto* transform = entities.Find<TransformComponent>(entity);
            if (!transform)
                continue;
            auto way = transform->Position - position;
            float distanceSqr = glm::dot(way, way);
            if (distanceSqr < radius * radius)
                visit(entity, distanceSqr);
        }
}

void SpatialBucketSystem::FindInRadius(const ECS::Query& group, Vector2 position, float radius,
                                       std::vector<Entity>& output, EntityFilterTest filterTest)
{
    auto* buckets = BucketsOf(group);
    if (!buckets)
        return;
    Search(*buckets, position, radius, [&](Entity entity, float) { output.push_back(entity); });
    if (filterTest)
        Filter(output, filterTest);
}

void SpatialBucketSystem::FindInRadius(const ECS::Query& group, Entity seeker, float radius,
                                       std::vector<Entity>& output, EntityFilterTest filterTest)
{
    FindInRadius(group, EntityManager().Get<TransformComponent>(seeker).Position, radius, output, filterTest);
}

Entity SpatialBucketSystem::FindClosestInRadius(const ECS::Query& group, Entity seeker, float radius,
                                                EntityFilterTest filterTest)
{
    auto closest = Entity::Null;
    auto* buckets = BucketsOf(group);
    if (!buckets)
        return closest;

    float smallest = std::numeric_limits<float>::max();
    Search(*buckets, EntityManager().Get<TransformComponent>(seeker).Position, radius,
           [&](Entity entity, float distanceSqr) {
               if (distanceSqr < smallest && (!filterTest || filterTest(entity)))
               {
                   smallest = distanceSqr;
                   closest = entity;
               }
           });
    return closest;
}

}
