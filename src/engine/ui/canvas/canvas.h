#pragma once

#include "engine/scene/rect_transform.h"

#include <span>

namespace Lib::Engine
{

// Shows the graphics of its node and of all below it, over what the cameras draw. A disabled one hides them.
//
// A root canvas covers the screen. World positions below it are pixels from the bottom left corner, local ones are
// units, of which the screen has at least 1920 x 1080.
//
// Order of drawing: sorting order, then the order of enabling, then parents before children and siblings by index. A
// nested canvas stays in its place unless it overrides sorting; then the masks above it don't apply.
class Canvas final : public Component
{
public:
    static constexpr Vector2 LeastUnits{1920, 1080};

    int SortingOrder = 0;
    bool OverridesSorting = false;
    bool SnapsToPixels = true;

    ~Canvas() override;

    // The same for all canvases; 1 without a screen.
    static float PixelsPerUnit();

    // no canvas stands above it
    bool IsRoot() const;

    // those that are on, in the order of enabling
    static std::span<Canvas* const> AllEnabled();

    // Gives the roots the screen's size. Every update of the layout begins with it.
    static void FollowScreen();

    static void Describe(TypeBuilder<Canvas>& type);

private:
    void OnSwitched(bool isOn) override;
    void TakeItsPlace();
    static void CoverScreen(RectTransform& rect);

    bool _coversScreen = false;
};

// The graphics of a nested canvas take hits only with one of these beside it. A disabled one stops a root's hits too.
class GraphicRaycaster final : public Component
{
public:
    static void Describe(TypeBuilder<GraphicRaycaster>& type);
};

// Puts the layout's step into the frame, and the canvases among the overlays.
void StartCanvases();

}
