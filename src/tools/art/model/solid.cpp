#include "tools/art/model/solid.h"

#include <algorithm>
#include <random>

namespace Lib::Art
{

// A loose shape is cut by all that stands below it.
static Part LoosePiece(const Part& part, std::size_t index)
{
    Part piece = part;
    piece.Shapes = {part.Shapes[index]};
    piece.Bounds = part.Shapes[index].Bounds;
    for (auto& later : std::span(part.Shapes).subspan(index))
        if (later.Role != ShapeRole::Add)
            piece.Shapes.push_back(later);
    return piece;
}

std::vector<Solid> Solid::OfParts(const std::vector<Part>& parts)
{
    std::mt19937 random(7);
    std::vector<Solid> solids;
    for (int i = 0; i < std::ssize(parts); ++i)
    {
        auto& part = parts[i];
        auto* under = part.IsCoat() ? &parts[part.Under] : nullptr;
        const Box ramp = under ? under->Bounds : part.Bounds;
        if (!part.IsLoose)
            solids.push_back({part, i, under, ramp});
        else
            for (std::size_t shape = 0; shape < part.Shapes.size(); ++shape)
                if (part.Shapes[shape].Role == ShapeRole::Add)
                    solids.push_back({LoosePiece(part, shape), i, under, ramp, 0.92f + float(random() % 160) / 1000});
    }
    return solids;
}

Box Solid::Room() const
{
    const Box own = Own.Bounds.Grown(Own.Blend / 4);
    return Under ? own.Shared(Under->Bounds.Grown(Under->Blend / 4 + Own.Thickness)) : own;
}

float Solid::Distance(Vector3 point) const
{
    const float distance = Own.ShapesDistance(point);
    return Under ? std::max(distance, Under->ShapesDistance(point) - Own.Thickness) : distance;
}

int Solid::NearestBone(Vector3 point) const
{
    auto& shapes = Body().Shapes;
    if (std::ranges::all_of(shapes, [&](auto& shape) { return shape.Bone == shapes.front().Bone; }))
        return shapes.front().Bone;
    auto distance = [&](auto& shape) { return shape.Role == ShapeRole::Add ? shape.Distance(point) : 1e9f; };
    return std::ranges::min_element(shapes, {}, distance)->Bone;
}

}
