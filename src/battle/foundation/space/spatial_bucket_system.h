#pragma once

#include "battle/foundation/space/spatial_buckets.h"
#include "engine/base/function_ref.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_group.h"

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <unordered_map>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

class StatsSystemGroup;
class TriggerSystemGroup;
class SleepSystem;

// whether a search keeps the entity
using EntityFilterTest = Lib::Engine::FunctionRef<bool(Entity)>;

// Finds the entities of a query around a point. Whoever searches registers the query in its OnCreate.
//
// - Everybody is filed once per tick, under the place where he stands then. A search looks into the buckets that it
//   touches and measures the distance to where everybody stands now.
// - So who began to match later isn't found before the next tick, and who ceased to match still is.
// - An entity exactly at the radius isn't found; the one that searches is, if it matches.
class SpatialBucketSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().After<StatsSystemGroup, TriggerSystemGroup, SleepSystem>().Always();
    }

    // Their entities must have a TransformComponent.
    void RegisterGroups(std::initializer_list<ECS::Query> groups);

    // Appends to the output, then drops from the whole of it what the filter rejects.
    void FindInRadius(const ECS::Query& group, Vector2 position, float radius, std::vector<Entity>& output,
                      EntityFilterTest filterTest = {});

    // around another entity
    void FindInRadius(const ECS::Query& group, Entity seeker, float radius, std::vector<Entity>& output,
                      EntityFilterTest filterTest = {});

    // Entity::Null when there is none
    Entity FindClosestInRadius(const ECS::Query& group, Entity seeker, float radius, EntityFilterTest filterTest = {});

    // so far; for benchmarks
    std::uint64_t SearchCount() const { return _searchCount; }

protected:
    void OnUpdate() override;

private:
    // none, and an error in the log, when nobody has registered the query
    const SpatialBuckets* BucketsOf(const ECS::Query& group) const;

    // Calls visit(Entity, squared distance) for everybody within the radius.
    template <class Visitor>
    void Search(const SpatialBuckets& buckets, Vector2 position, float radius, const Visitor& visit);

    std::unordered_map<ECS::Query, std::unique_ptr<SpatialBuckets>> _groupToBucketMaps;
    std::uint64_t _searchCount = 0;
};

}
