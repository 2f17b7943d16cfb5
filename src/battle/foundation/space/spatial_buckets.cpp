#include "battle/foundation/space/spatial_buckets.h"

#include "battle/foundation/space/transform_component.h"
#include "engine/base/numbers.h"
#include "engine/ecs/query.h"

#include <algorithm>
#include <numeric>

namespace Mechanic::Battle::Impl::Shared::System
{

int BucketRange::IndexOf(float coordinate) { return Lib::Engine::TruncTo<int>(coordinate * BUCKET_SIZE_INVERSE); }

BucketRange BucketRange::Around(Vector2 position, float radius)
{
    auto first = [radius](float centre) { return std::max(IndexOf(centre - radius), 0); };
    auto last = [radius](float centre) { return std::min(IndexOf(centre + radius), BUCKET_NUM - 1); };
    return {first(position.x), last(position.x), first(position.y), last(position.y)};
}

// Sorts by counting: how many stand in each bucket says where the next one begins.
void SpatialBuckets::Rebuild(const ECS::Query& group)
{
    _places.clear();
    _starts.fill(0);
    group.ForEach([&](Entity entity, Component::Space::TransformComponent& transform) {
        int column = BucketRange::IndexOf(transform.Position.x);
        int row = BucketRange::IndexOf(transform.Position.y);
        if (column < 0 || column >= BucketRange::BUCKET_NUM || row < 0 || row >= BucketRange::BUCKET_NUM)
            return;
        int key = KeyOf(column, row);
        _places.push_back({entity, key});
        ++_starts[key + 2];
    });
    std::partial_sum(_starts.begin(), _starts.end(), _starts.begin());

    // Until here the start of a bucket stands one place too far back. Filling the bucket moves it on to the start of
    // the next, whose place that is.
    _entities.resize(_places.size());
    for (auto& place : _places)
        _entities[_starts[place.Key + 1]++] = place.Entity;
}

}
