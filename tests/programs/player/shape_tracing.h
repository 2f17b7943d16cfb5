#pragma once

#include "engine/base/vectors.h"
#include "tests/support/rehearsal/true_shapes.h"

namespace Walks
{

// Finds on the pictures of a strip where the open stage's server really hits.
class ShapeTracing
{
public:
    // once in a frame
    void Watch();

    // with each picture
    void NoteMoment();

    // in pixels of that picture
    std::vector<Rehearsal::TrueShapes::Line> LinesOn(int picture, Lib::Engine::Vector2 size) const;

private:
    struct Moment
    {
        float ServerTime; // that the client shows
        Lib::Engine::Matrix4 ToPicture;
    };

    Rehearsal::TrueShapes _shapes;
    std::vector<Moment> _moments;
};

}
