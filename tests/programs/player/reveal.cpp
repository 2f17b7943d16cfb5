#include "tests/programs/player/reveal.h"

#include "engine/base/rect_math.h"
#include "engine/scene/node_paths.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/controls/pointers.h"
#include "engine/ui/controls/scroll_view.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/target.h"

#include <fmt/format.h>
#include <glm/geometric.hpp>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

constexpr double restLimit = 5;
constexpr float longestStroke = 0.8f; // of the viewport
constexpr float leeway = 2;           // units

bool IsAtRest(const ScrollView& list) { return length(list.Velocity()) < leeway; }

// Offsets grow as the content moves up, or to the left.
RectAxis AxisOf(const ScrollView& list)
{
    return Has(list.Axes, RectAxis::Vertical) ? RectAxis::Vertical : RectAxis::Horizontal;
}
float Forward(RectAxis axis) { return axis == RectAxis::Vertical ? 1 : -1; }

// The way that the content must go, in units, cut to the list's ends. Of a node larger than the view the middle counts.
Vector2 WayIntoView(const SceneNode& node, const ScrollView& list)
{
    const auto view = list.Viewport().WorldRect(), area = FindRect(node)->WorldRect();
    const auto offCentre = (CenterOf(view) - CenterOf(area)) / Canvas::PixelsPerUnit();
    const auto play = glm::max(SizeOf(view) - SizeOf(area), 0.0f) / 2.0f / Canvas::PixelsPerUnit();

    Vector2 way{0, 0};
    for (auto axis : EachAxis)
    {
        if (!Has(list.Axes, axis) || std::abs(Along(offCentre, axis)) <= Along(play, axis) + leeway)
            continue;
        const auto span = list.Span(axis);
        Along(way, axis) =
            Forward(axis) * float(span.Cut(span.Offset + Forward(axis) * Along(offCentre, axis)) - span.Offset);
    }
    return way;
}

// Where a press goes to the list, and not to a slider or a scrollbar in it.
Vector2 Grip(ScrollView& list, Vector2 way)
{
    const auto view = list.Viewport().WorldRect();
    const auto middle = CenterOf(view) - way * Canvas::PixelsPerUnit() / 2.0f;
    const auto across = AxisOf(list) == RectAxis::Vertical ? Vector2(view.Width, 0) : Vector2(0, view.Height);
    for (float aside : {0.0f, -0.25f, 0.25f, -0.45f, 0.45f})
    {
        auto hit = TopmostHit(middle + across * aside);
        if (hit &&
            hit->Node().FindComponentAbove<IDragHandler>().Get() == list.Node().FindComponent<IDragHandler>().Get())
            return middle + across * aside;
    }
    auto hit = TopmostHit(middle);
    Fail(fmt::format("{} can't be dragged: {} is hit", PathOf(list.Node()), hit ? PathOf(hit->Node()) : "nothing"));
}

void Stroke(Player& player, Ref<ScrollView> list, Vector2 way)
{
    const auto longest = SizeOf(list->Viewport().WorldRect()) / Canvas::PixelsPerUnit() * longestStroke;
    way = glm::clamp(way, -longest, longest);

    const int finger = player.Hand.FreeFinger();
    player.Hand.Press(finger, Grip(*list, way));

    // what it takes to begin a drag moves nothing
    player.Hand.Move(finger, normalize(way) * (Pointers::DragDistance + leeway), 0);
    player.Hand.Move(finger, way, 0.1);
    player.WaitUntil(restLimit, [&] { return !list || IsAtRest(*list) ? Obstacle() : "the list is still moving"; });
    player.Hand.Release(finger);
}

Ref<ScrollView> ListNamedBy(const Target& target, const Sight& sight)
{
    for (auto* scope = target.Scope(); scope; scope = scope->Scope())
        if (const auto nodes = scope->Find(sight); nodes.size() == 1)
        {
            auto inside = nodes.front()->FindComponentBelow<ScrollView>();
            if (auto list = inside ? inside : nodes.front()->FindComponentAbove<ScrollView>())
                return list;
        }
    Fail("it is not there, and no \"in\" names a list to search");
}

// Goes to and fro, further each time, so that a near row of a long list is found soon.
class Search
{
public:
    void GoOn(Player& player, Ref<ScrollView> list)
    {
        const auto axis = AxisOf(*list);
        const auto span = list->Span(axis);
        _hasSeenStart |= span.Offset < leeway;
        _hasSeenEnd |= span.Offset > span.Range() - leeway;
        if (_hasSeenStart && _hasSeenEnd)
            Fail("it is nowhere in " + PathOf(list->Node()));

        const bool goesForward = _hasSeenStart || (!_hasSeenEnd && IsSweepForward());
        const double offset = span.Cut(span.Offset + (goesForward ? span.View : -span.View));
        Vector2 way{0, 0};
        Along(way, axis) = Forward(axis) * float(offset - span.Offset);
        Stroke(player, list, way);
    }

private:
    bool IsSweepForward()
    {
        if (++_strokes > _sweep)
        {
            _strokes = 0;
            _sweep *= 3;
            _isForward = !_isForward;
        }
        return _isForward;
    }

    int _strokes = 0;
    int _sweep = 6; // strokes
    bool _isForward = true;
    bool _hasSeenStart = false;
    bool _hasSeenEnd = false;
};

}

void Reveal(Player& player, const Target& target)
{
    constexpr int mostStrokes = 500;

    Search search;
    for (int strokes = 0; strokes < mostStrokes; ++strokes)
    {
        const Sight sight;
        if (target.Find(sight, Presence::Clipped).empty())
        {
            search.GoOn(player, ListNamedBy(target, sight));
            continue;
        }

        Obstacle obstacle;
        auto* node = target.FindOnly(sight, obstacle, Presence::Clipped);
        if (!node)
            Fail(obstacle);
        auto list = node->Parent() ? node->Parent()->FindComponentAbove<ScrollView>() : nullptr;
        if (!list)
            Fail(PathOf(*node) + " is in no list");

        const auto way = WayIntoView(*node, *list);
        if (length(way) > leeway)
            Stroke(player, list, way);
        else if (IsAtRest(*list))
            return;
        else
            player.Wait(0.1);
    }
    Fail(fmt::format("it is not in view after {} drags", mostStrokes));
}

}
