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

void SpatialBuckets::Rebuild(const ECS::Query& group)
{
    _found.clear();
    group.ForEach([&](Entity entity, Component::Space::TransformComponent& transform) {
        int column = BucketRange::IndexOf(transform.Position.x);
        int row = BucketRange::IndexOf(transform.Position.y);
        if (column >= 0 && column < BucketRange::BUCKET_NUM && row >= 0 && row < BucketRange::BUCKET_NUM)
            _found.push_back({entity, column, row});
    });
    Starts rows;
    Sort(_found, &Place::Row, rows, _byRow);
    Sort(_byRow, &Place::Column, _columns, _places);
}

// By counting: how many stand in each line says where the next one begins.
void SpatialBuckets::Sort(const std::vector<Place>& places, int Place::* line, Starts& starts,
                          std::vector<Place>& sorted)
{
    starts.fill(0);
    for (auto& place : places)
        ++starts[place.*line + 1];
    std::partial_sum(starts.begin(), starts.end(), starts.begin());

    auto next = starts;
    sorted.resize(places.size());
    for (auto& place : places)
        sorted[next[place.*line]++] = place;
}

std::span<const SpatialBuckets::Place> SpatialBuckets::Places(int column, int firstRow, int lastRow) const
{
    auto all = std::span(_places).subspan(_columns[column], _columns[column + 1] - _columns[column]);
    return {std::ranges::lower_bound(all, firstRow, {}, &Place::Row),
            std::ranges::upper_bound(all, lastRow, {}, &Place::Row)};
}

}
