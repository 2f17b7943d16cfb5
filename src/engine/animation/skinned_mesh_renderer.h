#pragma once

#include "engine/render/renderer.h"
#include "engine/scene/transform.h"

namespace Lib::Engine
{

// Draws a mesh whose vertices follow bones.
class SkinnedMeshRenderer : public Renderer
{
public:
    Ref<Engine::Mesh> Mesh;
    Ref<Transform> RootBone;
    std::vector<Ref<Transform>> Bones; // in the order of the mesh's bind poses
    Engine::Bounds Bounds;             // in the root bone's space; they hold every clip

    Engine::Bounds WorldBounds() const override;

    static void Describe(TypeBuilder<SkinnedMeshRenderer>& type);

private:
    bool IsReady() override;
    void AddPieces(IRendererPieces& pieces) override;
};

}
