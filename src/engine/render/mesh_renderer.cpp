#include "engine/render/mesh_renderer.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/transform.h"

namespace Lib::Engine
{

Bounds MeshRenderer::WorldBounds() const
{
    auto* mesh = Mesh.Get();
    return (mesh ? mesh->LocalBounds() : Bounds()).Moved(GetTransform().ToWorld());
}

bool MeshRenderer::IsReady()
{
    auto* mesh = Mesh.Get();
    return mesh && (mesh->VertexCount() > 0 || mesh->AskForPayload());
}

void MeshRenderer::AddPieces(IRendererPieces& pieces)
{
    if (auto* mesh = Mesh.Get())
        pieces.Add(*mesh, GetTransform().ToWorld());
}

void MeshRenderer::Describe(TypeBuilder<MeshRenderer>& type) { type.Define<Renderer>({FIELD(Mesh)}); }

}
