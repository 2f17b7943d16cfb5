#pragma once

#include "engine/render/changed_parts.h"

#include <optional>

namespace Lib::Engine
{

namespace Gl
{
class Surface;
}

class RenderTexture;

// Something that is drawn after all cameras, on the screen itself at its full resolution.
class IOverlay
{
public:
    // Once before each frame that is drawn: adds where its picture differs from that of the last one.
    virtual void FindChanges(ChangedParts& changes) { changes.AddScreen(); }

    // Draws through DrawNow what lies in a part of the screen, which is the scissor at first. It begins with the
    // screen, or a picture of its size, as target, a stencil of 0, and matrices in which a point is a pixel from the
    // bottom left. What it throws is logged once.
    virtual void DrawOverlay(const Rect& part) = 0;

    // While one does, only cameras with a texture draw.
    virtual bool CoversScreen() const { return false; }

protected:
    ~IOverlay() = default;
};

// What lies behind the overlays, where it stays from frame to frame.
struct Backdrop
{
    Gl::Surface* Picture = nullptr; // of the screen's size; none when overlays hide it all
    Rect Changed;                   // since the last frame
};

// What the cameras leave to the overlays. With neither, it is on the screen already.
struct CamerasPicture
{
    std::optional<Backdrop> Still = {};
    RenderTexture* Unshown = nullptr; // it has the screen's size, and takes the overlays too before it is shown
};

// Overlays are drawn in the order in which they were added. Each must be removed before its end.
struct Overlays
{
    static void Add(IOverlay& overlay);
    static void Remove(IOverlay& overlay);

    // For the renderer.
    static bool CoverScreen();

    // Over a backdrop that stays, only what has changed.
    static void Draw(const CamerasPicture& behind);
};

}
