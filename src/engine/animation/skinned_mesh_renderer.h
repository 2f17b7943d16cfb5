#pragma once

#include "engine/render/renderer.h"
#include "engine/scene/transform.h"

namespace Lib::Engine
{

// Draws a mesh whose vertices follow bones. They are moved on the processor, once in each frame in which it is seen, so
// every shader works on it.
class SkinnedMeshRenderer : public Renderer
{
public:
    // How many bones may move one vertex: 1, 2 or 4.
    static inline int MostWeights = 4;

    Ref<Engine::Mesh> Mesh;
    Ref<Transform> RootBone;
    std::vector<Ref<Transform>> Bones; // in the order of the mesh's bind poses; an empty one follows the root bone
    Engine::Bounds Bounds;             // in the root bone's space; they hold every clip

    Engine::Bounds WorldBounds() const override;

    // The mesh as the bones stand now, in its node's space.
    Engine::Mesh& Skin();

    static void Describe(TypeBuilder<SkinnedMeshRenderer>& type);

private:
    void OnSeen() override { Skin(); }
    bool IsReady() override;
    void AddPieces(IRendererPieces& pieces) override;

    const Transform& Root() const { return RootBone ? *RootBone : GetTransform(); }
    void FindBoneMatrices(std::span<const Matrix4> bindPoses, std::vector<Matrix4>& matrices) const;

    std::unique_ptr<Engine::Mesh> _skinned;
    Ref<Engine::Mesh> _skinnedFrom;
};

}
