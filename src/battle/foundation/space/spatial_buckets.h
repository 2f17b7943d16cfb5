#pragma once

#include "battle/foundation/battle_types.h"

#include <array>
#include <span>
#include <vector>

namespace Lib::Engine::ECS
{

class Query;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// The buckets that a search looks through. The map has 60 x 60 of them.
struct BucketRange
{
    static constexpr int MAP_SIZE = 1200;
    static constexpr float BUCKET_SIZE = 20;
    static constexpr float BUCKET_SIZE_INVERSE = 0.05f;
    static constexpr int BUCKET_NUM = static_cast<int>(MAP_SIZE / BUCKET_SIZE);

    // those that the square around a circle touches
    static BucketRange Around(Vector2 position, float radius);

    // Of a coordinate. The first bucket also takes what lies up to 20 units ahead of the map.
    static int IndexOf(float coordinate);

    int FirstColumn, LastColumn;
    int FirstRow, LastRow;
};

// Entities sorted by the buckets in which they stood at the last rebuild. Who stood off the map isn't there.
class SpatialBuckets
{
public:
    // The query's entities must have a TransformComponent.
    void Rebuild(const ECS::Query& group);

    // The buckets of a column lie one after the other, so this is one piece of memory.
    std::span<const Entity> Entities(int column, int firstRow, int lastRow) const
    {
        auto* entities = _entities.data();
        return {entities + _starts[KeyOf(column, firstRow)], entities + _starts[KeyOf(column, lastRow) + 1]};
    }

private:
    static constexpr int BUCKET_COUNT = BucketRange::BUCKET_NUM * BucketRange::BUCKET_NUM;

    struct Place
    {
        ECS::Entity Entity;
        int Key;
    };

    static int KeyOf(int column, int row) { return column * BucketRange::BUCKET_NUM + row; }

    std::vector<Entity> _entities;
    // Where each bucket begins in _entities. The last one is followed by the end, and by a place that only the rebuild
    // needs.
    std::array<int, BUCKET_COUNT + 2> _starts{};
    std::vector<Place> _places;
};

}
