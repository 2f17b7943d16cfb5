/*
 * Breaks the renderers a camera took into pieces, one for a mesh and material slot, and draws
 * selections of them. Gather has the renderers hand their meshes to Add; Draw then filters and
 * sorts pointers to the pieces and draws them queue by queue. Gather must come before Draw, which
 * uses its camera, and must not run during one, because it would leave the selected pointers
 * dangling.
 */
#include "engine/render/frame/draw_list.h"

#include "engine/loop/guard.h"
#include "engine/render/draw_now.h"
#include "engine/render/frame/culling.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/render_pipeline.h"
#include "engine/scene/scene_node.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>

#include <algorithm>

namespace Lib::Engine
{

// Of what is seen through, this pass is drawn first for a whole queue: a figure of several meshes shows no inner faces.
static const std::array depthPass{std::string("Depth")};

static bool IsAmong(std::span<const std::string> names, const std::string& name)
{
    return std::ranges::find(names, name) != names.end();
}

static bool IsWanted(const ShaderPass& pass, const RendererSelection& selection)
{
    // Names given by the selection decide alone, even over the pipeline's skipped passes. Without
    // names the shadow and depth passes stay out, so they are drawn only on request.
    if (!selection.PassNames.empty())
        return IsAmong(selection.PassNames, pass.Name);
    return pass.Name != Shader::ShadowPass && pass.Name != depthPass[0] &&
           !IsAmong(RenderPipelineAsset::ActiveOrDefault().SkippedPasses, pass.Name);
}

void DrawList::Gather(const Camera& camera, const Frustum& room, std::span<const Ref<Renderer>> renderers)
{
    _camera = &camera;
    _room = room;
    _forward = camera.GetTransform().Forward();
    _pieces.clear();
    // _asked tells Add whose materials, layer and block belong to the meshes it is handed.
    for (auto& renderer : renderers)
        if (_asked = renderer.Get(); _asked && _asked->IsOn())
            Guard(_asked, [&] { Culling::AddPieces(*_asked, *this); });
}

void DrawList::Add(Mesh& mesh, const Matrix4& toWorld)
{
    const int lastPart = static_cast<int>(mesh.SubMeshes().size()) - 1;
    if (lastPart < 0)
        return;

    // a place that is no number could not be sorted
    const auto room = mesh.LocalBounds().Moved(toWorld);
    // Measured from the world's origin, not from the eye. That shifts the distances of a list by
    // the same amount and leaves their order as it is.
    const float distance = glm::dot(_forward, room.Center);
    if (std::isnan(distance))
        return;

    // now, while nothing is drawn: new vertices would wait for all draws before them
    mesh.OnDevice();

    // Slots beyond the last part draw that part again: three slots on a mesh of two parts give
    // parts 0, 1 and 1. A slot without a material gives no piece.
    for (int slot = 0; slot < std::ssize(_asked->SharedMaterials()); ++slot)
        if (auto* material = _asked->MaterialInUse(slot))
            _pieces.push_back({_asked, &mesh, material, toWorld, std::min(slot, lastPart), _asked->Node().Layer(),
                               material->Queue(), room, distance});
}

void DrawList::Select(const RendererSelection& selection)
{
    _selected.clear();
    // Both ends of the queue range belong to it. MayBeHidden comes last in the test because it may
    // walk through the whole list.
    for (auto& piece : _pieces)
        if (piece.Queue >= selection.FirstQueue && piece.Queue <= selection.LastQueue &&
            selection.Layers.Has(piece.Layer) && (!selection.OnlyHidden || MayBeHidden(piece, selection.Layers)))
            _selected.push_back(&piece);

    // ties keep the order of the list, so that the slots of one renderer do
    const float sign = selection.Sorting == RendererSorting::NearToFar ? 1 : -1;
    // The queue outranks the distance. Far to near, distances 5 and 9 turn into -5 and -9, so 9 is
    // drawn first.
    std::ranges::sort(_selected, {},
                      [&](const Piece* piece) { return std::tuple(piece->Queue, sign * piece->Distance, piece); });
}

bool DrawList::MayBeHidden(const Piece& piece, const LayerSet& layers) const
{
    // Things on the selected layers don't count as cover, so the parts of a figure there can't
    // hide one another.
    const auto eye = _camera->GetTransform().Position();
    return std::ranges::any_of(_pieces, [&](auto& other) {
        return other.Queue < RenderQueue::Ground && !layers.Has(other.Layer) && other.Room.MayHide(piece.Room, eye);
    });
}

void DrawList::SetOtherCamera(const RendererSelection& selection) const
{
    auto& camera = *_camera;
    // Moving the camera one way is moving the world the other way, hence the minus. The offset is
    // given along the camera's own axes and turned into the world's first.
    const auto view =
        glm::translate(camera.ViewMatrix(), -camera.GetTransform().DirectionToWorld(selection.CameraOffset));
    DrawNow::SetMatrices(view, selection.FieldOfView ? glm::perspectiveRH_NO(glm::radians(*selection.FieldOfView),
                                                                             camera.Aspect(), camera.Near, camera.Far)
                                                     : camera.ProjectionMatrix());
}

void DrawList::Draw(const RendererSelection& selection)
{
    // Brings back the place and its matrices at the end, also when a draw throws.
    const KeptDrawPlace kept;
    if (selection.FieldOfView || selection.CameraOffset != Vector3(0))
        SetOtherCamera(selection);
    Select(selection);
    for (auto first = _selected.begin(), end = first; first != _selected.end(); first = end)
    {
        // Finds the end of a run of equal queues: 5, 5, 7 gives a run of two and a run of one.
        end = std::find_if(first, _selected.end(), [&](auto* piece) { return piece->Queue != (*first)->Queue; });
        // The depth of the whole run must be there before its first colors. Named passes or
        // another material ask for something specific and go without it.
        if (selection.Sorting == RendererSorting::FarToNear && selection.PassNames.empty() && !selection.OtherMaterial)
            DrawPieces({first, end}, {.PassNames = depthPass});
        DrawPieces({first, end}, selection);
    }
}

void DrawList::DrawPieces(std::span<const Piece* const> pieces, const RendererSelection& selection)
{
    for (auto* piece : pieces)
        if (piece->Owner && piece->Shape && piece->Surface)
            DrawPiece(*piece, selection);
}

void DrawList::DrawPiece(const Piece& piece, const RendererSelection& selection)
{
    auto draw = [&](const Material& material, int pass) {
        DrawNow::Draw(
            {*piece.Shape, material, piece.ToWorld, piece.SubMesh, pass, &piece.Owner->Block(), selection.State});
    };

    // without a shader it shows once, in magenta
    auto* shader = piece.Surface->GetShader().Get();
    if (!shader)
    {
        // A selection with named passes, such as that of the shadow map, leaves out a piece
        // without a shader.
        if (selection.PassNames.empty())
            draw(*piece.Surface, AllPasses);
        return;
    }

    for (int pass = 0; pass < shader->PassCount(); ++pass)
    {
        if (!IsWanted(shader->Head().Passes[pass], selection))
            continue;
        // Returns after the first wanted pass, so the other material is drawn once however many
        // passes match. A piece whose shader has no wanted pass isn't drawn with it either.
        if (selection.OtherMaterial)
            return draw(*selection.OtherMaterial, selection.OtherMaterialPass);
        draw(*piece.Surface, pass);
    }
}

}
