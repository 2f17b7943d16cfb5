/*
 * Scales the vertices of a mesh to the graphic's rectangle and copies its triangles, or leaves the
 * drawing to Graphic when no mesh is set.
 */
#include "ui/layout/custom_ui_mesh.h"

#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine::UI
{

void CustomUiMesh::FillMesh(MeshBuilder& mesh)
{
    if (!_mesh)
        return Graphic::FillMesh(mesh);

    _mesh->BringPayload(true);
    auto& data = _mesh->Data();
    const auto area = RectOf(*this).LocalRect();
    for (std::size_t i = 0; i < data.Vertices.size(); ++i)
    {
        // A coordinate set is either empty, which gives zeros, or has an entry for each vertex.
        auto coordinate = [&](auto& set) { return set.empty() ? Vector2(0) : set[i]; };
        // In a 200 by 100 rectangle whose corner is (-100, -50), the vertex (0.5, 0.25) lands at
        // (0, -25). Its depth is dropped.
        mesh.AddVertex({MinOf(area) + Vector2(data.Vertices[i]) * SizeOf(area), Color32::From(GetColor()),
                        coordinate(data.Coordinates[0]), coordinate(data.Coordinates[1])});
    }
    // Indices are passed on unchanged, so this mesh's vertices must be the first in the builder.
    // An incomplete last triple is skipped.
    for (std::size_t i = 0; i + 2 < data.Triangles.size(); i += 3)
        mesh.AddTriangle(data.Triangles[i], data.Triangles[i + 1], data.Triangles[i + 2]);
}

void CustomUiMesh::Describe(TypeBuilder<CustomUiMesh>& type) { type.Define<Graphic>({FIELD(_mesh)}); }

}
