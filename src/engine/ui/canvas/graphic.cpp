/*
 * Keeps a graphic's colours and a cached mesh that is built on demand. CurrentMesh goes by the
 * graphic's own mark, its rectangle, the canvas scale and a number shared by all graphics, and
 * refills the mesh only when one of them calls for it. The fade is worked out from the clock
 * whenever it is asked for, so it needs no step per frame and leaves the mesh alone.
 */
#include "engine/ui/canvas/graphic.h"

#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "engine/ui/canvas/enabled_parts.h"
#include "engine/ui/layout/layout.h"

namespace Lib::Engine
{

// Builds and calls of MarkAllMeshes count on this one number, so a mesh is current only while its
// own is above lastOutdatedNumber. After builds 1 to 5, MarkAllMeshes sets both to 6, and the next
// build gets 7.
static std::uint64_t lastMeshNumber = 0;
static std::uint64_t lastOutdatedNumber = 0;

void Graphic::SetColor(const Color& color)
{
    if (std::exchange(_color, color) != color)
        MarkMesh();
}

Color Graphic::FadeColor() const
{
    const double passed = Clock::UnscaledNow() - _fadeStart;
    // With 0 seconds this returns before the division below.
    if (!(passed < _fadeSeconds))
        return _fadeTo;
    auto mixed = [share = static_cast<float>(passed / _fadeSeconds)](float a, float b) { return a + (b - a) * share; };
    return {mixed(_fadeFrom.R, _fadeTo.R), mixed(_fadeFrom.G, _fadeTo.G), mixed(_fadeFrom.B, _fadeTo.B),
            mixed(_fadeFrom.A, _fadeTo.A)};
}

void Graphic::CrossFadeColor(const Color& target, float seconds)
{
    // Read before the fields change, as FadeColor depends on them: a fade from 1 to 0 cut off
    // halfway goes on from 0.5.
    _fadeFrom = FadeColor();
    _fadeTo = target;
    _fadeStart = Clock::UnscaledNow();
    _fadeSeconds = seconds;
}

void Graphic::CrossFadeAlpha(float target, float seconds)
{
    // The present colour becomes the target, so a colour fade that is still running stops there
    // and only alpha moves on.
    auto color = FadeColor();
    color.A = target;
    CrossFadeColor(color, seconds);
}

void Graphic::MarkAllMeshes() { lastOutdatedNumber = ++lastMeshNumber; }

std::uint64_t Graphic::OutdatedMeshNumber() { return lastOutdatedNumber; }

const MeshBuilder& Graphic::CurrentMesh()
{
    const auto area = RectOf(*this).LocalRect();
    const float scale = Canvas::PixelsPerUnit();
    if (!_isMeshMarked && _meshNumber > lastOutdatedNumber && area == _meshArea && scale == _meshScale)
        return _mesh;

    // Mark and number are set before the fill, so a MarkMesh or MarkAllMeshes during FillMesh
    // outlasts it and causes another build.
    _isMeshMarked = false;
    _meshArea = area;
    _meshScale = scale;
    _meshNumber = ++lastMeshNumber;
    ++CurrentCanvasStatistics().MeshesBuilt;
    _mesh.Clear();
    Guard(this, [&] {
        FillMesh(_mesh);
        ForEachEnabled<IMeshEffect>(Node(), [&](IMeshEffect& effect) { effect.ChangeMesh(_mesh, area); });
    });
    return _mesh;
}

Rect Graphic::Reach() const
{
    // more than any bleed, outline or accent
    constexpr float margin = 64;
    return Widened(RectOf(*this).LocalRect(), margin);
}

void Graphic::FillMesh(MeshBuilder& mesh) { mesh.AddQuad(RectOf(*this).LocalRect(), Color32::From(_color)); }

void Graphic::OnEnabled() { MarkLayoutIfElement(); }
void Graphic::OnDisabled() { MarkLayoutIfElement(); }

void Graphic::MarkLayoutIfElement()
{
    if (PartOf<ILayoutElement>(*this))
        Layout::Mark(*this);
}

void Graphic::Describe(TypeBuilder<Graphic>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_color, .Json = "color"),
        FIELD(_material, .Json = "material"),
        FIELD(_takesHits, .Json = "hits"),
        FIELD(_hitPadding, .Json = "hitPadding"),
        FIELD(_isOpaque, .Json = "opaque"),
    });
    type.Operations({OPERATION(SetColor)});
    type.Needs<RectTransform>();
    type.AfterLoad<&Graphic::MarkMesh>();
}

}
