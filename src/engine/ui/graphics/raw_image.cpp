/*
 * Puts one texture on a single quad over the node's local rectangle, tinted by the graphic's
 * colour; a new texture marks the mesh, while setting the same one again does nothing.
 */
#include "engine/ui/graphics/raw_image.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void RawImage::SetTexture(Ref<Texture> texture)
{
    if (std::exchange(_texture, texture) != texture)
        MarkMesh();
}

void RawImage::FillMesh(MeshBuilder& mesh)
{
    if (!_texture)
        return;
    mesh.UseTexture(_texture);
    mesh.AddQuad(RectOf(*this).LocalRect(), Color32::From(GetColor()), _coordinates);
}

void RawImage::Describe(TypeBuilder<RawImage>& type)
{
    type.Define<Graphic>(
        {FIELD(_texture, .Json = "texture", .IsMain = true), FIELD(_coordinates, .Json = "coordinates")});
}

}
