/*
 * Draws a sprite or a plain rectangle, whole, tiled or filled in part. FillMesh settles the sprite
 * and the area, then either adds the picture directly or has a straight or radial fill cut it. The
 * cuts work on a scratch mesh from WholePicture, so every style of picture can be filled in the
 * same way. Changed members mark the mesh; a changed sprite also marks the layout, as Measure
 * depends on it.
 */
#include "engine/ui/graphics/image.h"

#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/graphics/mesh_cutting.h"

#include <algorithm>
#include <numbers>

namespace Lib::Engine
{

namespace
{

// NaN fails the comparison and so becomes 0.
float CutAmount(float amount) { return amount > 0 ? std::min(amount, 1.f) : 0; }

float BordersOf(const Sprite& sprite, RectAxis axis)
{
    return axis == RectAxis::Horizontal ? sprite.Borders[0] + sprite.Borders[2] : sprite.Borders[1] + sprite.Borders[3];
}

// The smaller scale wins: a size of 50 by 50 in an area of 200 by 100 is scaled by 2 to 100 by
// 100.
Rect FittedInto(const Rect& area, const Vector2& size)
{
    const auto half = size * std::min(area.Width / size.x, area.Height / size.y) / 2.f;
    return RectBetween(CenterOf(area) - half, CenterOf(area) + half);
}

void AddTiles(MeshBuilder& mesh, Sprite& sprite, const Rect& area, Color32 color)
{
    // beyond so many on an axis they grow
    constexpr float mostTiles = 1024, mostTilesAcross = 16;

    const auto place = sprite.OnTexture();
    if (!place.Image)
        return;
    mesh.UseTexture(place.Image);
    const auto most =
        area.Width > area.Height ? Vector2(mostTiles, mostTilesAcross) : Vector2(mostTilesAcross, mostTiles);
    // Tiles grow rather than exceed the limit: an area 4096 wide and less high gets tiles at least
    // 4096 / 1024 = 4 wide.
    const auto tile = glm::max(sprite.Size() + 2 * sprite.Bleed, SizeOf(area) / most);
    for (float row = 0; row * tile.y < area.Height; ++row)
        for (float column = 0; column * tile.x < area.Width; ++column)
        {
            const auto min = MinOf(area) + tile * Vector2(column, row);
            // The last tile of a row or column ends at the area's edge, and its texture part
            // shrinks by the same share. Tiles of 100 in a width of 250 leave a third of 50, which
            // shows half the picture.
            const auto max = glm::min(MinOf(area) + tile * Vector2(column + 1, row + 1), MaxOf(area));
            const auto corner = MinOf(place.Coordinates);
            mesh.AddQuad(RectBetween(min, max), color,
                         RectBetween(corner, corner + SizeOf(place.Coordinates) * (max - min) / tile));
        }
}

// Angles count in turns, counterclockwise from below, and as if the area were a square.
void AddSector(MeshBuilder& mesh, const MeshBuilder& picture, const Rect& area, float from, float to)
{
    // The normal on the counterclockwise side of a ray. Swapping height and width stretches the
    // ray with the area, so that an eighth of a turn points at a corner of any rectangle.
    auto leftOf = [&](float turns) {
        const float angle = turns * 2 * std::numbers::pi_v<float>;
        return Vector2(std::cos(angle) * area.Height, std::sin(angle) * area.Width);
    };
    // two half planes enclose less than half a turn
    const float middle = (from + to) / 2;
    // The sector is drawn in two halves that meet at the middle. A fill of 0.75 becomes two
    // sectors of 0.375 turns each.
    AddCutMesh(mesh, picture, {{CenterOf(area), leftOf(from)}, {CenterOf(area), -leftOf(middle)}});
    AddCutMesh(mesh, picture, {{CenterOf(area), -leftOf(to)}, {CenterOf(area), leftOf(middle)}});
}

}

void Image::SetSprite(Ref<Sprite> sprite)
{
    Change(_sprite, sprite);
    TakeWrittenMembers();
}

void Image::SetFillAmount(float amount) { Change(_fillAmount, CutAmount(amount)); }

// Runs after loading too, where the amount was written without SetFillAmount. _measuredSprite
// holds the sprite the layout was last marked for, so that another amount alone doesn't cause a
// new layout.
void Image::TakeWrittenMembers()
{
    _fillAmount = CutAmount(_fillAmount);
    if (std::exchange(_measuredSprite, _sprite) != _sprite)
        Layout::Mark(*this);
}

LayoutSizes Image::Measure(RectAxis axis)
{
    if (!_sprite)
        return {};
    const float borders = BordersOf(*_sprite, axis);
    return {.Preferred = borders > 0 ? borders : Along(_sprite->Size(), axis)};
}

void Image::FillMesh(MeshBuilder& mesh)
{
    auto* sprite = (_overrideSprite ? _overrideSprite : _sprite).Get();
    auto area = RectOf(*this).LocalRect();
    if (sprite && _keepsAspect)
        area = FittedInto(area, sprite->Size());

    // At exactly 1 the picture needs no cut, and the sector code relies on never getting a full
    // turn. At 0 nothing is added.
    if (_fill == FillMethod::None || _fillAmount == 1)
        AddPicture(mesh, sprite, area);
    else if (_fillAmount > 0 && _fill == FillMethod::Radial)
        AddRadialFill(mesh, sprite, area);
    else if (_fillAmount > 0)
        AddStraightFill(mesh, sprite, area);
}

void Image::AddPicture(MeshBuilder& mesh, Sprite* sprite, const Rect& area) const
{
    const auto color = Color32::From(GetColor());
    // Written as a negation, so that NaN sizes are turned away with the empty ones; an infinite
    // area would break the tiling.
    if (!(area.Width > 0 && area.Height > 0 && std::isfinite(area.Width * area.Height)))
        return;
    if (!sprite)
        mesh.AddQuad(area, color);
    else if (_isTiled)
        AddTiles(mesh, *sprite, area, color);
    else
        mesh.AddSprite(*sprite, area, color);
}

const MeshBuilder& Image::WholePicture(Sprite* sprite, const Rect& area) const
{
    static MeshBuilder picture;
    picture.Clear();
    AddPicture(picture, sprite, area);
    return picture;
}

void Image::AddStraightFill(MeshBuilder& mesh, Sprite* sprite, const Rect& area) const
{
    const auto axis = _fill == FillMethod::Horizontal ? RectAxis::Horizontal : RectAxis::Vertical;
    const bool isFromEnd = _origin == (axis == RectAxis::Horizontal ? FillOrigin::Right : FillOrigin::Top);
    Vector2 backward(0, 0);
    Along(backward, axis) = isFromEnd ? 1 : -1;
    // Points from the fill's moving end back to its origin. A width of 200 filled to 0.25 from the
    // left gives -150, which moves the right edge in.
    const auto missing = backward * SizeOf(area) * (1 - _fillAmount);
    const auto min = MinOf(area) + (isFromEnd ? missing : Vector2(0, 0));
    const auto max = MaxOf(area) + (isFromEnd ? Vector2(0, 0) : missing);

    // A plain rectangle or a sprite with borders on this axis is simply drawn shorter. Any other
    // picture is built at full size and cut, so that it isn't squeezed.
    if (!sprite || BordersOf(*sprite, axis) > 0)
        AddPicture(mesh, sprite, RectBetween(min, max));
    else
        AddCutMesh(mesh, WholePicture(sprite, area), {{isFromEnd ? min : max, backward}});
}

void Image::AddRadialFill(MeshBuilder& mesh, Sprite* sprite, const Rect& area) const
{
    // Relies on the order of FillOrigin: each side is a quarter turn counterclockwise after the
    // one before, from Bottom at 0. Clockwise, the sector ends at the origin: Right with 0.5 runs
    // from -0.25 to 0.25.
    const float start = 0.25f * static_cast<float>(_origin) - (_isClockwise ? _fillAmount : 0);
    AddSector(mesh, WholePicture(sprite, area), area, start, start + _fillAmount);
    mesh.Snap = PixelSnap::Nothing;
}

void Describe(EnumBuilder<FillMethod>& values)
{
    values.Define({VALUE(None), VALUE(Horizontal), VALUE(Vertical), VALUE(Radial)});
}

void Describe(EnumBuilder<FillOrigin>& values)
{
    values.Define({VALUE(Bottom), VALUE(Right), VALUE(Top), VALUE(Left)});
}

void Image::Describe(TypeBuilder<Image>& type)
{
    type.Define<Graphic>({
        FIELD(_sprite, .Json = "sprite", .IsMain = true),
        FIELD(_keepsAspect, .Json = "keepAspect"),
        FIELD(_isTiled, .Json = "tiled"),
        FIELD(_fill, .Json = "fill"),
        FIELD(_origin, .Json = "origin"),
        FIELD(_isClockwise, .Json = "clockwise"),
        FIELD(_fillAmount, .Json = "amount"),
    });
    type.Operations({OPERATION(SetSprite), OPERATION(SetFillAmount)});
    type.AfterLoad<&Image::TakeWrittenMembers>();
}

}
