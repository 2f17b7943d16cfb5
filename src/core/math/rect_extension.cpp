/*
 * Measures how far one rectangle sticks out of another, and finds the screen rectangle of an
 * interface element. Both work on the axes separately and change nothing they are given.
 */
#include "core/math/rect_extension.h"

#include "engine/scene/transform.h"

namespace Lib::Engine::Mathematics
{

namespace
{

float Penetration(float innerMin, float innerSize, float outerMin, float outerSize)
{
    float above = outerMin + outerSize - (innerMin + innerSize);
    // An inner span from 8 to 12 in an outer one from 0 to 10 gives -2; one that begins at -3
    // gives 3 below.
    if (above < 0)
        return above;
    float below = outerMin - innerMin;
    return below > 0 ? below : 0;
}

}

Vector2 RectExtension::ComputePenetration(const Rect& inner, const Rect& outer)
{
    return {Penetration(inner.X, inner.Width, outer.X, outer.Width),
            Penetration(inner.Y, inner.Height, outer.Y, outer.Height)};
}

Rect RectTransformExtension::RectTransformToScreenSpace(const Transform& transform, const Rect& rect,
                                                        const std::function<Vector3(Vector3 point)>& cameraToScreen)
{
    auto position = transform.Position();
    auto scale = transform.Scale();
    if (!cameraToScreen)
        return {position.x, position.y, rect.Width * scale.x, rect.Height * scale.y};

    // Offsets are subtracted, so the rectangle's maximum corner yields the lower coordinates:
    // position 100, X -50 and width 200 give 150 and -50. That is why fromMax becomes the origin
    // below.
    auto fromMin = cameraToScreen({position.x - rect.X * scale.x, position.y - rect.Y * scale.y, 0});
    auto fromMax = cameraToScreen(
        {position.x - (rect.X + rect.Width) * scale.x, position.y - (rect.Y + rect.Height) * scale.y, 0});
    return {fromMax.x, fromMax.y, fromMin.x - fromMax.x, fromMin.y - fromMax.y};
}

}
