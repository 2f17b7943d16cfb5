/*
 * Walks the nodes under the enabled canvases and lists the graphics with the alpha, clip, mask
 * depth and hit rules they inherit. ListGraphics sorts the canvases that stand for themselves,
 * ListCanvas gathers what the nodes above such a canvas hand down, and ListBelow descends from
 * there, parents before children. Hit tests make the same list anew and read it backwards, so what
 * is drawn last is hit first. The lists behind this are static, so calls must not overlap on
 * several threads.
 */
#include "engine/ui/canvas/placed_graphics.h"

#include "engine/base/rect_math.h"
#include "engine/device/screen.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/canvas/enabled_parts.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/canvas/masks.h"

#include <algorithm>
#include <ranges>

namespace Lib::Engine
{

namespace
{

Rect ScreenRect() { return {0, 0, Screen::Width, Screen::Height}; }

// What a node hands down to its children.
struct Surroundings
{
    float Alpha = 1;
    Rect Clip = ScreenRect();
    int MaskDepth = 0;
    bool GroupsTakeHits = true;
    bool CanvasTakesHits = true;
    bool SnapsToPixels = true;

    void AddGroups(const SceneNode& node)
    {
        ForEachEnabled<CanvasGroup>(node, [&](CanvasGroup& group) {
            // Nested groups multiply: 0.5 inside 0.5 leaves 0.25. Values outside 0 to 1 are
            // clamped first.
            Alpha *= group.Alpha() > 0 ? std::min(group.Alpha(), 1.f) : 0;
            GroupsTakeHits &= group.BlocksHits();
        });
    }

    void Enter(const Canvas& canvas)
    {
        // Each canvas decides on hits anew, whatever the one around it chose: without a raycaster,
        // a root takes them and a nested canvas doesn't. Snapping stays off once a canvas further
        // up has turned it off.
        auto raycaster = canvas.Node().FindComponent<GraphicRaycaster>();
        CanvasTakesHits = raycaster ? raycaster->IsEnabled() : canvas.IsRoot();
        SnapsToPixels &= canvas.SnapsToPixels;
    }
};

bool SortsItself(const Canvas& canvas) { return canvas.OverridesSorting || canvas.IsRoot(); }

void ListBelow(const SceneNode& node, Surroundings around, std::vector<PlacedGraphic>& graphics)
{
    around.AddGroups(node);
    // A node without a rectangle lists and clips nothing, yet its groups still count and its
    // children are visited.
    if (auto* rect = FindRect(node))
    {
        auto* mask = FindEnabled<Mask>(node);
        bool isMasked = false;
        ForEachEnabled<Graphic>(node, [&](Graphic& graphic) {
            if (!graphic.IsOn())
                return;
            // Only the first graphic that is on gives the shape. Later ones on the same node are
            // masked by it: if the first is listed at depth 0, the second gets 1.
            const bool isMask = mask && !std::exchange(isMasked, true);
            graphics.push_back({.Shown = &graphic,
                                .Alpha = around.Alpha,
                                .Clip = around.Clip,
                                .MaskDepth = around.MaskDepth,
                                .IsMask = isMask,
                                .IsHidden = isMask && !mask->ShowsGraphic,
                                .TakesHits = graphic.TakesHits() && around.GroupsTakeHits && around.CanvasTakesHits,
                                .SnapsToPixels = around.SnapsToPixels});
            around.MaskDepth += isMask;
        });
        // Narrowed after the node's own graphics are listed, so its rectangle clips only what is
        // below. A Mask without a graphic that is on changes neither clip nor depth.
        if (isMasked || FindEnabled<RectMask>(node))
            around.Clip = OverlapOf(around.Clip, rect->WorldRect());
    }

    // The parts lie all over the memory. Waiting for each in its turn would take most of the time.
    for (auto& child : node.Children())
        for (auto& component : child->Components())
            __builtin_prefetch(component.get());

    for (auto& child : node.Children())
    {
        if (!child->IsActive())
            continue;
        auto* canvas = child->FindComponent<Canvas>().Get();
        // A canvas that is off hides its whole subtree. One that overrides sorting gets its own
        // turn in ListGraphics and would be listed twice if entered here.
        if (canvas && (!canvas->IsOn() || canvas->OverridesSorting))
            continue;
        // A copy for each child, because Enter changes it and the next sibling must not inherit
        // that.
        auto inside = around;
        if (canvas)
            inside.Enter(*canvas);
        ListBelow(*child, inside, graphics);
    }
}

void ListCanvas(const Canvas& canvas, std::vector<PlacedGraphic>& graphics)
{
    Surroundings around;
    // Starts at the parent, since ListBelow adds the groups of the canvas's own node; counted
    // twice, an alpha of 0.5 would become 0.25. Clip and mask depth are not gathered, so masks
    // further up don't reach this canvas.
    for (auto* node = canvas.Node().Parent().Get(); node; node = node->Parent().Get())
    {
        around.AddGroups(*node);
        if (auto outer = node->FindComponent<Canvas>())
        {
            if (!outer->IsOn())
                return;
            around.SnapsToPixels &= outer->SnapsToPixels;
        }
    }
    around.Enter(canvas);
    ListBelow(canvas.Node(), around, graphics);
}

// The list holds until the next call.
auto HitsAt(const Vector2& pixel)
{
    static std::vector<PlacedGraphic> graphics;
    ListGraphics(graphics);
    return graphics | std::views::reverse | std::views::filter([pixel](auto& placed) { return placed.IsHitAt(pixel); });
}

}

Rect PlacedGraphic::HitArea() const
{
    auto& rect = RectOf(*Shown);
    return RectAround(Widened(rect.LocalRect(), Shown->HitPadding()), rect.ToWorld());
}

bool PlacedGraphic::IsHitAt(const Vector2& pixel) const
{
    if (!TakesHits || !IsInside(pixel, Clip))
        return false;
    // Tested in the graphic's own space, so a turned rectangle is hit by its true shape, while
    // HitArea gives an upright one around it.
    auto& rect = RectOf(*Shown);
    return IsInside(rect.PointInRect(pixel), Widened(rect.LocalRect(), Shown->HitPadding()));
}

bool PlacedGraphic::CoversScreen() const
{
    // Anything under a Mask is ruled out, because Clip knows that mask's rectangle but not its
    // shape.
    if (!Shown->IsOpaque() || IsHidden || MaskDepth > 0 || Alpha * Shown->GetColor().A * Shown->FadeColor().A < 1)
        return false;

    // the middles of the screen's corner pixels
    const auto screen = Widened(ScreenRect(), -0.5f);
    auto& rect = RectOf(*Shown);
    // Four corners are enough: clip and rectangle are both convex, so they also hold all that lies
    // between.
    return std::ranges::all_of(std::array{Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)},
                               [&](auto corner) {
                                   const auto pixel = MinOf(screen) + SizeOf(screen) * corner;
                                   return IsInside(pixel, Clip) && IsInside(rect.PointInRect(pixel), rect.LocalRect());
                               });
}

void ListGraphics(std::vector<PlacedGraphic>& graphics)
{
    static std::vector<const Canvas*> sorted;
    sorted.clear();
    // Each goes behind those of equal order, so ties keep the sequence of AllEnabled: orders 0, 2,
    // 0 come out as first, third, second.
    for (auto* canvas : Canvas::AllEnabled())
        if (SortsItself(*canvas))
            sorted.insert(std::ranges::upper_bound(sorted, canvas->SortingOrder, {}, &Canvas::SortingOrder), canvas);

    graphics.clear();
    for (auto* canvas : sorted)
        ListCanvas(*canvas, graphics);
}

void FindHits(const Vector2& pixel, std::vector<Ref<Graphic>>& hits)
{
    hits.clear();
    for (auto& placed : HitsAt(pixel))
        hits.push_back(placed.Shown);
}

Ref<Graphic> TopmostHit(const Vector2& pixel)
{
    auto hits = HitsAt(pixel);
    return hits.empty() ? nullptr : hits.front().Shown;
}

}
