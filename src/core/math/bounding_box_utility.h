/*
 * Tests boxes and points for overlap on a plane, axis by axis. The XZ forms turn centre and size
 * into a lower and an upper corner and pass them to the plain forms.
 */
#pragma once

#include "engine/base/vectors.h"

namespace Lib::Engine::Mathematics
{

// Boxes along the axes; touching counts. The XZ forms take boxes on the ground by their centre and size.
struct BoundingBoxUtility
{
    // Each min must not exceed its max on either axis. Boxes overlap unless one ends before the
    // other begins on some axis.
    static bool Intersects(Vector2 aMin, Vector2 aMax, Vector2 bMin, Vector2 bMax)
    {
        return aMin.x <= bMax.x && aMax.x >= bMin.x && aMin.y <= bMax.y && aMax.y >= bMin.y;
    }

    static bool Contains(Vector2 point, Vector2 min, Vector2 max)
    {
        return min.x <= point.x && point.x <= max.x && min.y <= point.y && point.y <= max.y;
    }

    static bool IntersectsXZ(Vector3 aPosition, float aSizeX, float aSizeZ, Vector3 bPosition, float bSizeX,
                             float bSizeZ)
    {
        // Half the size goes to each side: centres 0 and 3 with sizes 4 and 2 give -2 to 2 and 2
        // to 4, which touch.
        Vector2 a(aPosition.x, aPosition.z), aHalf(aSizeX / 2, aSizeZ / 2);
        Vector2 b(bPosition.x, bPosition.z), bHalf(bSizeX / 2, bSizeZ / 2);
        return Intersects(a - aHalf, a + aHalf, b - bHalf, b + bHalf);
    }

    static bool ContainsXZ(Vector3 point, Vector3 position, float sizeX, float sizeZ)
    {
        Vector2 centre(position.x, position.z), half(sizeX / 2, sizeZ / 2);
        return Contains({point.x, point.z}, centre - half, centre + half);
    }
};

}
