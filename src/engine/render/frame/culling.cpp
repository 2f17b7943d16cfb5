/*
 * Keeps the list of enabled renderers and sorts them for a camera into those it sees and those
 * whose shadows matter to it. Cull first fills the view, then tells the renderers taken, and the
 * round number keeps a renderer from being told twice in one round.
 */
#include "engine/render/frame/culling.h"

#include "engine/loop/guard.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

static bool AskForTextures(const Renderer& renderer)
{
    // The &= doesn't stop at the first texture that is missing, so the rest are asked for in the
    // same call.
    bool areThere = renderer.Block().AskForTextures();
    for (int slot = 0; slot < std::ssize(renderer.SharedMaterials()); ++slot)
        if (auto* material = renderer.MaterialInUse(slot))
            areThere &= material->IsReady();
    return areThere;
}

std::vector<Renderer*>& Culling::Enabled()
{
    static auto& renderers = *new std::vector<Renderer*>;
    return renderers;
}

void Culling::Add(Renderer& renderer)
{
    renderer._seenInRound = 0;
    renderer._placeInList = static_cast<int>(Enabled().size());
    Enabled().push_back(&renderer);
}

void Culling::Remove(Renderer& renderer)
{
    if (renderer._placeInList < 0)
        return;
    // The last renderer fills the gap: of places 0 to 4, removing 1 moves the one at 4 there. The
    // -1 is written last, as the removed one may itself be the last.
    auto* last = Enabled().back();
    Enabled()[renderer._placeInList] = last;
    last->_placeInList = renderer._placeInList;
    Enabled().pop_back();
    renderer._placeInList = -1;
}

void Culling::Cull(const Camera& camera, CameraView& view)
{
    Take(camera, view);
    // Told only after the loop over Enabled has ended, since an Add or Remove out of a callback
    // would change that list.
    TellSeen(view.Seen);
    TellSeen(view.Casters);
}

void Culling::Take(const Camera& camera, CameraView& view)
{
    view.Viewer = &camera;
    view.Room = Frustum(camera.ProjectionMatrix() * camera.ViewMatrix());
    view.Shadows = camera.DrawsOnScreen() ? ShadowView::For(camera) : std::nullopt;
    view.Seen.clear();
    view.Casters.clear();

    for (auto* renderer : Enabled())
    {
        if (!camera.Mask.Has(renderer->Node().Layer()) || !renderer->IsReady())
            continue;
        const auto bounds = renderer->WorldBounds();
        const bool isSeen = view.Room.Touches(bounds);
        const bool casts = view.Shadows && renderer->CastsShadows && view.Shadows->Matters(bounds, view.Room);
        if ((!isSeen && !casts) || !AskForTextures(*renderer))
            continue;
        if (isSeen)
            view.Seen.push_back(renderer);
        if (casts)
            view.Casters.push_back(renderer);
    }
}

void Culling::TellSeen(const std::vector<Ref<Renderer>>& renderers)
{
    for (auto& reference : renderers)
        if (auto* renderer = reference.Get(); renderer && renderer->_seenInRound != _round)
            Guard(renderer, [&] {
                // In round 7 a mark of 6 means it was seen just before, while 5 calls
                // CameIntoView. The mark is set ahead of the callbacks.
                if (std::exchange(renderer->_seenInRound, _round) != _round - 1 && CameIntoView)
                    CameIntoView(*renderer);
                renderer->OnSeen();
            });
}

}
