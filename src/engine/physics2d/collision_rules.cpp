/*
 * Turns the project's layer exceptions into bit masks and gives them to the main scene. The matrix
 * starts with all pairs colliding, and ResolveCollisionRules only ever takes pairs away through
 * Ignore, which clears both directions to keep it symmetric. LoadCollisionRules must run while the
 * main scene has no colliders, because SetRules throws otherwise.
 */
#include "engine/physics2d/collision_rules.h"

#include "engine/assets/asset_store.h"
#include "engine/base/error.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/scene/layers.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

bool IsLayer(int layer) { return layer >= 0 && layer < CollisionLayerCount; }

int FindLayer(const ProjectSettings& project, const std::string& name)
{
    auto found = std::ranges::find(project.Layers, name);
    // An empty name fails even if the project has a layer with an empty name, and so does a name
    // found at place 32 or later.
    if (name.empty() || found == project.Layers.end() || !IsLayer(int(found - project.Layers.begin())))
        throw ArgumentError("The collision settings name an unknown layer: \"" + name + "\".", "project");
    return int(found - project.Layers.begin());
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

CollisionRules ResolveCollisionRules(const ProjectSettings& project)
{
    CollisionRules rules;
    rules.ContactOffset = project.Collisions.ContactOffset;
    for (auto& exception : project.Collisions.Exceptions)
    {
        // With no partners named, the layer ends up ignoring all layers, itself included.
        std::uint32_t partners = 0;
        for (auto& name : exception.CollidesOnlyWith)
            partners |= 1u << FindLayer(project, name);

        int layer = FindLayer(project, exception.Layer);
        // A pair must survive the exceptions of both sides: if A names B but B has an exception
        // without A, they ignore each other.
        for (int other = 0; other < CollisionLayerCount; other++)
            if ((partners >> other & 1) == 0)
                rules.Layers.Ignore(layer, other);
    }
    return rules;
}

void LoadCollisionRules(AssetStore& store)
{
    auto* project = store.Load<ProjectSettings>("Project");
    if (!project)
        throw ArgumentError("The content has no Project.asset with the collision settings.", "store");

    CollisionScene2D::Main().SetRules(ResolveCollisionRules(*project));
}

}
