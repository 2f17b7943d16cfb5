/*
 * Builds a disc, a ring or all that lies outside an ellipse from closed contours around one
 * centre. FillMesh chooses the contours by shape, and AddContours joins neighbouring ones with
 * bands of triangles. The rim is smooth because a band one pixel wide blends from full to no alpha
 * there.
 */
#include "engine/ui/graphics/ellipse.h"

#include "engine/base/numbers.h"
#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas.h"

#include <algorithm>
#include <numbers>

namespace Lib::Engine
{

namespace
{

// in units: farther than any screen or map reaches
constexpr float OutsideReach = 8192;

// A line beside the rim. The colour blends from one to the next.
struct Contour
{
    float Outward;
    bool IsFilled;
};

// so many that no chord is a fifth of a pixel off
int CornersFor(float radiusInPixels) { return std::clamp(TruncTo<int>(5 * std::sqrt(radiusInPixels)), 12, 256); }

// Contours go from the innermost to the outermost. A clear one keeps the colour's red, green and
// blue, so that only alpha changes across the band.
void AddContours(MeshBuilder& mesh, const Rect& area, Color32 color, std::initializer_list<Contour> contours)
{
    const auto radii = glm::max(SizeOf(area) / 2.f, 0.f);
    // The larger radius decides: 100 pixels give 5 * 10 = 50 corners, and the count stays within
    // 12 to 256.
    const int corners = CornersFor(std::max(radii.x, radii.y) * Canvas::PixelsPerUnit());
    const int count = static_cast<int>(contours.size());
    for (int corner = 0; corner < corners; ++corner)
    {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(corner) / static_cast<float>(corners);
        const Vector2 way(std::cos(angle), std::sin(angle));
        for (auto& contour : contours)
            mesh.AddVertex({CenterOf(area) + way * glm::max(radii + contour.Outward, 0.f),
                            contour.IsFilled ? color : Color32{color.R, color.G, color.B, 0}});
    }

    for (int corner = 0; corner < corners; ++corner)
        for (int band = 0; band + 1 < count; ++band)
        {
            // Vertices lie corner by corner. With 3 contours, corner 2 and band 1 give here = 7
            // and next = 10; the last corner wraps round to the first.
            const int here = corner * count + band, next = (corner + 1) % corners * count + band;
            mesh.AddTriangle(here, next, next + 1);
            mesh.AddTriangle(next + 1, here + 1, here);
        }
}

}

Rect Ellipse::Reach() const { return Widened(Graphic::Reach(), _shape == EllipseShape::Outside ? OutsideReach : 0); }

void Ellipse::FillMesh(MeshBuilder& mesh)
{
    const auto area = RectOf(*this).LocalRect();
    const auto color = Color32::From(GetColor());
    const float soft = 0.5f / Canvas::PixelsPerUnit();
    // A ring is at least one pixel thick. At one pixel per unit a thickness of 4 puts its contours
    // at -4.5, -3.5, -0.5 and 0.5.
    const float inner = -std::max(_thickness, 2 * soft);
    mesh.Snap = PixelSnap::Nothing;

    // Outside comes before the size check, since an empty rectangle still leaves everything around
    // it to fill. The disc's innermost contour lies deeper than the radius and is cut to the
    // centre.
    if (_shape == EllipseShape::Outside)
        AddContours(mesh, area, color, {{-soft, false}, {soft, true}, {OutsideReach, true}});
    else if (!(area.Width > 0 && area.Height > 0))
        return;
    else if (_shape == EllipseShape::Ring)
        AddContours(mesh, area, color, {{inner - soft, false}, {inner + soft, true}, {-soft, true}, {soft, false}});
    else
        AddContours(mesh, area, color, {{-std::max(area.Width, area.Height), true}, {-soft, true}, {soft, false}});
}

void Describe(EnumBuilder<EllipseShape>& values) { values.Define({VALUE(Disc), VALUE(Ring), VALUE(Outside)}); }

void Ellipse::Describe(TypeBuilder<Ellipse>& type)
{
    type.Define<Graphic>({FIELD(_shape, .Json = "shape"), FIELD(_thickness, .Json = "thickness")});
}

}
