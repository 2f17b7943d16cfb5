#include "engine/physics2d/collision_rules.h"

#include "engine/base/error.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

bool IsLayer(int layer) { return layer >= 0 && layer < CollisionLayerCount; }

int FindLayer(std::span<const std::string> names, const std::string& name)
{
    auto found = std::ranges::find(names, name);
    int layer = int(found - names.begin());
    if (found == names.end() || !IsLayer(layer))
        throw ArgumentError("Unknown collision layer \"" + name + "\".", "settings");
    return layer;
}

}

void CheckCollisionLayer(int layer)
{
    if (!IsLayer(layer))
        throw OutOfRangeError("A layer is a number from 0 to 31.", "layer");
}

LayerMatrix::LayerMatrix() { _masks.fill(~0u); }

void LayerMatrix::Ignore(int a, int b)
{
    CheckCollisionLayer(a);
    CheckCollisionLayer(b);
    _masks[a] &= ~(1u << b);
    _masks[b] &= ~(1u << a);
}

bool LayerMatrix::Collides(int a, int b) const { return IsLayer(a) && IsLayer(b) && (_masks[a] >> b & 1) != 0; }

std::int32_t LayerMatrix::MaskOf(int layer) const { return IsLayer(layer) ? std::int32_t(_masks[layer]) : 0; }

CollisionRules ResolveCollisionRules(const CollisionSettings& settings, std::span<const std::string> layerNames)
{
    CollisionRules rules;
    rules.ContactOffset = settings.ContactOffset;
    for (auto& exception : settings.Exceptions)
    {
        std::uint32_t partners = 0;
        for (auto& name : exception.CollidesOnlyWith)
            partners |= 1u << FindLayer(layerNames, name);

        int layer = FindLayer(layerNames, exception.Layer);
        for (int other = 0; other < CollisionLayerCount; other++)
            if ((partners >> other & 1) == 0)
                rules.Layers.Ignore(layer, other);
    }
    return rules;
}

}
