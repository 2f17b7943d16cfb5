#pragma once

#include <array>
#include <cstdint>

namespace Lib::Engine
{

class AssetStore;
class ProjectSettings;

constexpr int CollisionLayerCount = 32;

// Throws an OutOfRangeError when the number is no layer.
void CheckCollisionLayer(int layer);

// Which of the 32 layers meet each other. All do, until a pair is told to ignore each other.
class LayerMatrix
{
public:
    LayerMatrix();

    void Ignore(int a, int b);

    // symmetric; false for a number that is no layer
    bool Collides(int a, int b) const;

    // bit n is set when `layer` collides with layer n
    std::int32_t MaskOf(int layer) const;

private:
    std::array<std::uint32_t, CollisionLayerCount> _masks;
};

// What a collision scene must know about the project. It never changes while the program runs, because
// callers compute their masks once.
struct CollisionRules
{
    LayerMatrix Layers;

    // how deep two shapes may lean into each other without counting as stuck
    float ContactOffset = 0.01f;
};

// Throws an ArgumentError that names an unknown layer: a misspelt obstacle would let fighters walk through walls.
CollisionRules ResolveCollisionRules(const ProjectSettings& project);

// Gives the main scene the rules of the content's file Project, before the first scene is loaded. Without that file, or
// with an unknown layer in it, the start must fail: throws an ArgumentError.
void LoadCollisionRules(AssetStore& store);

}
