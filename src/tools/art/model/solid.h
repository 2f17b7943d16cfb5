#pragma once

#include "tools/art/model/part.h"

namespace Lib::Art
{

// What gets one closed surface: a part, a coat, or one shape of a loose part.
struct Solid
{
    Part Own;
    int PartIndex = 0;           // in the text
    const Part* Under = nullptr; // of a coat
    Box Ramp;                    // over which the paint runs from its bottom to its top
    float Tint = 1;

    // The parts must outlive the solids.
    static std::vector<Solid> OfParts(const std::vector<Part>& parts);

    // The part whose shapes carry it.
    const Part& Body() const { return Under ? *Under : Own; }

    // holds all of its surface
    Box Room() const;

    float Distance(Vector3 point) const;
    int NearestBone(Vector3 point) const;
};

// The way in which a distance grows, with length 1.
Vector3 GradientOf(const auto& distance, Vector3 point, float step)
{
    Vector3 sum(0, 1e-12f, 0);
    for (Vector3 corner : {Vector3(1, -1, -1), Vector3(-1, -1, 1), Vector3(-1, 1, -1), Vector3(1, 1, 1)})
        sum += corner * distance(point + corner * step);
    return glm::normalize(sum);
}

}
