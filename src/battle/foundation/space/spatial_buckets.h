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
    struct Place
    {
        ECS::Entity Entity;
        int Column, Row;
    };

    // The query's entities must have a TransformComponent.
    void Rebuild(const ECS::Query& group);

    // in the buckets of a column, from the first row to the last
    std::span<const Place> Places(int column, int firstRow, int lastRow) const;

private:
    // where each column begins, or each row; then the end
    using Starts = std::array<int, BucketRange::BUCKET_NUM + 1>;

    // Keeps the order of those that stand in the same one.
    static void Sort(const std::vector<Place>& places, int Place::* line, Starts& starts, std::vector<Place>& sorted);

    std::vector<Place> _places; // by column, then by row
    Starts _columns{};
    std::vector<Place> _found, _byRow;
};

}
