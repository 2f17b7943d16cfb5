#pragma once

#include "engine/render/camera.h"
#include "engine/render/frame/shadow_view.h"
#include "engine/render/renderer.h"

namespace Lib::Engine
{

// What one camera takes.
struct CameraView
{
    Ref<const Camera> Viewer;
    Frustum Room;
    std::optional<ShadowView> Shadows;
    std::vector<Ref<Renderer>> Seen;
    std::vector<Ref<Renderer>> Casters;
};

// Knows the renderers that are on, and finds those that a camera takes.
class Culling
{
public:
    static void Add(Renderer& renderer);
    static void Remove(Renderer& renderer);

    // A round is one look of all cameras. What was taken in the present one is visible.
    static std::uint64_t Round() { return _round; }
    static void BeginRound() { ++_round; }

    // Hears of a renderer that no camera took in the round before, ahead of its OnSeen.
    static inline void (*CameIntoView)(Renderer& renderer) = nullptr;

    // The view's lists keep their memory.
    static void Cull(const Camera& camera, CameraView& view);

    static void AddPieces(Renderer& renderer, IRendererPieces& pieces) { renderer.AddPieces(pieces); }

private:
    static std::vector<Renderer*>& Enabled();
    static void Take(const Camera& camera, CameraView& view);
    static void TellSeen(const std::vector<Ref<Renderer>>& renderers);

    static inline std::uint64_t _round = 2; // 0, for never, is not the round before
};

}
