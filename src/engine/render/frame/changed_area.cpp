/*
 * Works out which rectangle of a camera's picture has to be drawn again, in pixels. Next projects
 * the boxes of moving pieces and of ground blobs, joins them, and adds the rectangle kept from the
 * call before, so that a place something has just left is repainted too. The whole picture is the
 * answer when the camera, its matrices, the background, the size or the still pieces differ from
 * what the last call kept.
 */
#include "engine/render/frame/changed_area.h"

#include "engine/base/numbers.h"
#include "engine/scene/transform.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// Outlines, and filters of the whole picture, reach a little further than the things: in shares of its height.
constexpr float reach = 0.015f;

PixelArea Joined(const PixelArea& a, const PixelArea& b)
{
    // No width means no area. Joined like the others, an empty one at 0, 0 would stretch the
    // result to the picture's corner.
    if (a.Width <= 0 || b.Width <= 0)
        return a.Width <= 0 ? b : a;
    const int x = std::min(a.X, b.X), y = std::min(a.Y, b.Y);
    return {x, y, std::max(a.X + a.Width, b.X + b.Width) - x, std::max(a.Y + a.Height, b.Y + b.Height) - y};
}

PixelArea AreaOf(const Bounds& bounds, const Matrix4& viewProjection, int width, int height)
{
    // The start values are the opposite edges, so a box beyond the right edge, at shares 1.3 to
    // 1.5, gives 1 to 1.5. With the margin a strip at that edge remains.
    Vector2 min(1), max(0); // in shares of the picture
    for (int corner = 0; corner < 8; ++corner)
    {
        const Vector3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
        const auto at = viewProjection * Vector4(bounds.Center + side * bounds.Extents, 1);
        if (at.w <= 0.01f) // beside or behind the eye
            return {0, 0, width, height};
        const auto share = Vector2(at) / at.w * 0.5f + 0.5f;
        min = glm::min(min, share), max = glm::max(max, share);
    }

    const Vector2 size(width, height);
    // The margin comes from the height in both directions: at 1080 it is 16.2 pixels, so a top
    // share of 0.5 becomes 523.8 and is rounded outward to 523.
    min = glm::clamp(glm::floor(min * size - reach * size.y), Vector2(0), size);
    max = glm::clamp(glm::ceil(max * size + reach * size.y), min, size);
    return {TruncTo<int>(min.x), TruncTo<int>(min.y), TruncTo<int>(max.x - min.x), TruncTo<int>(max.y - min.y)};
}

}

// Whether they are those of the last picture.
bool ChangedArea::TakeStill(const DrawList& list)
{
    std::size_t count = 0;
    bool areSame = true;
    for (auto& piece : list.Pieces())
        if (piece.Owner->IsStill)
        {
            if (count == _still.size())
                _still.emplace_back();
            if (auto& known = _still[count++]; known != piece)
                known = piece, areSame = false;
        }
    // Pieces that went away show only here: with five kept and three equal ones now, the loop
    // finds no difference.
    areSame &= count == _still.size();
    _still.resize(count);
    return areSame;
}

PixelArea ChangedArea::Next(const CameraView& view, const DrawList& list, int width, int height)
{
    auto& camera = *view.Viewer;
    const auto viewProjection = camera.ProjectionMatrix() * camera.ViewMatrix();
    PixelArea moving{};
    for (auto& piece : list.Pieces())
        if (!piece.Owner->IsStill)
            moving =
                Joined(moving, AreaOf(piece.Shape->LocalBounds().Moved(piece.ToWorld), viewProjection, width, height));
    for (auto& renderer : view.Seen)
        if (renderer && renderer->BlobRadius > 0)
        {
            const Bounds blob{renderer->GetTransform().Position() * Vector3(1, 0, 1),
                              Vector3(1.5f, 0, 1.5f) * renderer->BlobRadius};
            moving = Joined(moving, AreaOf(blob, viewProjection, width, height));
        }

    // TakeStill stands first because it also stores the new pieces; behind a failed comparison it
    // would be skipped, and the next call would compare with an old list.
    const bool isSame = TakeStill(list) && _camera == &camera && _viewProjection == viewProjection &&
                        _background == camera.Background && _width == width && _height == height;
    _camera = &camera, _viewProjection = viewProjection, _background = camera.Background;
    _width = width, _height = height;
    const auto before = std::exchange(_moving, moving);
    return isSame ? Joined(moving, before) : PixelArea{0, 0, width, height};
}

}
