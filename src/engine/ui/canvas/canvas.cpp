#include "engine/ui/canvas/canvas.h"

#include "engine/describe/type_builder.h"
#include "engine/device/screen.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/frame_calls.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas_overlay.h"
#include "engine/ui/layout/layout.h"

#include <algorithm>

namespace Lib::Engine
{

static std::vector<Canvas*>& Enabled()
{
    static auto& canvases = *new std::vector<Canvas*>;
    return canvases;
}

static bool HasScreen() { return Screen::Width > 0 && Screen::Height > 0; }

Canvas::~Canvas() { std::erase(Enabled(), this); }

float Canvas::PixelsPerUnit()
{
    return HasScreen() ? std::min(Screen::Width / LeastUnits.x, Screen::Height / LeastUnits.y) : 1;
}

bool Canvas::IsRoot() const
{
    auto* parent = Node().Parent().Get();
    return !parent || !parent->FindComponentAbove<Canvas>();
}

std::span<Canvas* const> Canvas::AllEnabled() { return Enabled(); }

void Canvas::FollowScreen()
{
    // by index: who hears of the new size may switch canvases
    for (std::size_t i = 0; i < Enabled().size(); ++i)
        Enabled()[i]->TakeItsPlace();
}

// Before any behaviour below is created.
void Canvas::OnSwitched(bool isOn)
{
    std::erase(Enabled(), this);
    if (!isOn)
        return;
    Enabled().push_back(this);
    TakeItsPlace();
}

void Canvas::TakeItsPlace()
{
    auto* rect = FindRect(Node());
    if (!rect)
        return;

    if (IsRoot())
    {
        _coversScreen = true;
        CoverScreen(*rect);
    }
    else if (std::exchange(_coversScreen, false))
    {
        rect->SetLocalScale({1, 1, 1});
        rect->FillParent();
    }
}

void Canvas::CoverScreen(RectTransform& rect)
{
    const auto pixels = HasScreen() ? Vector2(Screen::Width, Screen::Height) : LeastUnits;
    const float scale = PixelsPerUnit();
    if (rect.LocalScale() != Vector3(scale))
        rect.SetLocalScale(Vector3(scale));
    if (const Vector3 pivot(pixels * rect.Pivot(), 0); rect.Position() != pivot)
        rect.SetPosition(pivot);

    // the quotient may fall a hair short
    for (auto axis : EachAxis)
        rect.SetSizeByLayout(axis, std::max(Along(pixels, axis) / scale, Along(LeastUnits, axis)));
}

void Canvas::Describe(TypeBuilder<Canvas>& type)
{
    type.Define<Component>({FIELD(SortingOrder), FIELD(OverridesSorting), FIELD(SnapsToPixels)});
    type.Needs<RectTransform>();
    type.OnePerNode();
}

void GraphicRaycaster::Describe(TypeBuilder<GraphicRaycaster>& type) { type.Define<Component>({}); }

// Nodes that came late in the frame, as the rows of a list, start before they are seen: a label would show its key.
static void FinishCanvases()
{
    Layout::Update();
    FrameCalls::RunStarts();
    Layout::Update();
}

void StartCanvases()
{
    SetStepWork(StepKind::CanvasLayout, &FinishCanvases);
    Overlays::Add(CanvasOverlay::Instance());
}

}
