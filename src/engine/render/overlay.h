#pragma once

namespace Lib::Engine
{

// Something that is drawn after all cameras, on the screen itself at its full resolution.
class IOverlay
{
public:
    // Draws through DrawNow. It begins with the screen as target, a stencil of 0, no scissor, and matrices in which a
    // point is a pixel from the bottom left corner. What it throws is logged once.
    virtual void DrawOverlay() = 0;

    // While one does, only cameras with a texture draw.
    virtual bool CoversScreen() const { return false; }

protected:
    ~IOverlay() = default;
};

// Overlays are drawn in the order in which they were added. Each must be removed before its end.
struct Overlays
{
    static void Add(IOverlay& overlay);
    static void Remove(IOverlay& overlay);

    // For the renderer.
    static bool CoverScreen();
    static void Draw();
};

}
