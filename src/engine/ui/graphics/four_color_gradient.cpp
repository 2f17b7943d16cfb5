/*
 * Tints a finished mesh by blending four corner colours over its rectangle. Whatever changes the
 * outcome goes through MarkGraphic, which has the node's Graphic build its mesh anew; ChangeMesh
 * then works on the fresh vertices, so tints don't pile up.
 */
#include "engine/ui/graphics/four_color_gradient.h"

#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

void FourColorGradient::SetColors(const Corners& colors)
{
    if (std::exchange(_colors, colors) != colors)
        MarkGraphic();
}

void FourColorGradient::MarkGraphic()
{
    if (auto graphic = Node().FindComponent<Graphic>())
        graphic->MarkMesh();
}

void FourColorGradient::ChangeMesh(MeshBuilder& mesh, const Rect& area) const
{
    auto parts = [](const auto& color) { return Vector4(color.R, color.G, color.B, color.A); };
    for (auto& vertex : mesh.Vertices())
    {
        // Vertices outside the area, such as a soft rim, take the colour of the nearest edge.
        const auto at = glm::clamp((vertex.Position - MinOf(area)) / SizeOf(area), 0.f, 1.f);
        const auto bottom = glm::mix(parts(_colors.BottomLeft), parts(_colors.BottomRight), at.x);
        const auto top = glm::mix(parts(_colors.TopLeft), parts(_colors.TopRight), at.x);
        // Vertex colours run to 255, the gradient's to 1: a red of 51 under a gradient red of 0.5
        // becomes 0.1.
        const auto mixed = glm::mix(bottom, top, at.y) * parts(vertex.Color) / 255.f;
        vertex.Color = Color32::From({mixed[0], mixed[1], mixed[2], mixed[3]});
    }
}

void FourColorGradient::Corners::Describe(TypeBuilder<Corners>& type)
{
    type.Define({
        FIELD(TopLeft, .Json = "topLeft"),
        FIELD(TopRight, .Json = "topRight"),
        FIELD(BottomLeft, .Json = "bottomLeft"),
        FIELD(BottomRight, .Json = "bottomRight"),
    });
}

void FourColorGradient::Describe(TypeBuilder<FourColorGradient>& type)
{
    type.Define<SceneBehaviour>({FIELD(_colors, .Json = "colors")});
    type.AfterLoad<&FourColorGradient::MarkGraphic>();
}

}
