#include "engine/animation/skinned_mesh_renderer.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

Bounds SkinnedMeshRenderer::WorldBounds() const
{
    return Bounds.Moved((RootBone ? *RootBone : GetTransform()).ToWorld());
}

bool SkinnedMeshRenderer::IsReady() { return Mesh && (Mesh->VertexCount() > 0 || Mesh->AskForPayload()); }

void SkinnedMeshRenderer::AddPieces(IRendererPieces& pieces) { pieces.Add(*Mesh, GetTransform().ToWorld()); }

void SkinnedMeshRenderer::Describe(TypeBuilder<SkinnedMeshRenderer>& type)
{
    type.Define<Renderer>({FIELD(Mesh), FIELD(RootBone), FIELD(Bones), FIELD(Bounds)});
}

}
