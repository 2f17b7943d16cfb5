#pragma once

#include "battle/foundation/components/shape_components.h"
#include "engine/physics2d/shape2d.h"

#include <map>
#include <utility>

namespace Mechanic::Battle::Impl::Shared
{

// An area in its size. Its own direction is +y.
struct AreaShape
{
    Lib::Engine::Shape2D Shape;
    float Scale = 1;

    Lib::Engine::Pose2D At(Vector2 position, float rotation) const { return {position, rotation, {Scale, Scale}}; }
};

// Makes the areas of effects for the collision scene.
//
// Circles and boxes cost nothing. The polygons of sectors do, so similar sectors share one: it may be up to 4 degrees
// and 5 % of the outer radius off. Sectors without an extent touch nothing.
class CollidersFabric
{
public:
    AreaShape GetCollider(const Component::ShapeData::CircleShapeData& circle) const;

    // begins at its position and lies ahead of it
    AreaShape GetCollider(const Component::ShapeData::RectShapeData& rect) const;

    AreaShape GetCollider(const Component::ShapeData::RingSegmentShapeData& segment);

    // exact, with a polygon of its own
    static AreaShape CreateSectorCollider(const Component::ShapeData::RingSegmentShapeData& segment);

private:
    // by steps of the angle and of the inner radius
    std::map<std::pair<float, float>, Lib::Engine::Shape2D> _sectors;
};

}
