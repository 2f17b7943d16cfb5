#pragma once

#include "tools/art/model/shape.h"
#include "tools/art/text/words.h"

namespace Lib::Art
{

struct Paint
{
    Vector3 Top{1};
    Vector3 Bottom{1};
    int Dye = 0; // 1 to 3, or none
    float Metal = 0;
    float Glow = 0;
};

// One surface in one paint: of shapes, or a coat on another part where its shapes reach.
struct Part
{
    TextPlace Place;
    int Node = 0;
    Paint Color;
    std::vector<Shape> Shapes;
    Box Bounds; // of the shapes that add

    float Blend = 0;
    float Soft = 0;
    bool IsHard = false;
    bool IsLoose = false;
    bool IsBare = false;

    int Under = -1; // the part that a coat lies on
    float Thickness = 0;

    bool IsCoat() const { return Under >= 0; }

    // to its shapes, melted together
    float ShapesDistance(Vector3 point) const;
};

}
