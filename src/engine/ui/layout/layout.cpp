/*
 * Collects rectangles whose layout is out of date and arranges them in passes, widths before
 * heights and parents before children. Mark and MarkInside add entries to one list per axis and
 * set a matching bit on the rectangle; Update takes the lists, sorts them by depth and runs the
 * enabled controllers down each tree. Controllers ask SizesOf or SizesInGroup what their members
 * want. Marks that a pass leaves behind wait in the same lists for another round, so list and bit
 * have to change together.
 */
#include "engine/ui/layout/layout.h"

#include "engine/base/engine_log.h"
#include "engine/loop/guard.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "engine/ui/canvas/enabled_parts.h"
#include "engine/ui/layout/fitters.h"
#include "engine/ui/layout/layout_group.h"

#include <algorithm>
#include <limits>

namespace Lib::Engine
{

namespace
{

constexpr int MostRounds = 4;

struct MarkedRect
{
    Ref<RectTransform> Rect;
    int Depth = 0;
    int Rank = 0; // in the order of marking
};

// per axis; an entry whose mark is gone was laid out with one above it
std::array<std::vector<MarkedRect>, 2> marked;
std::vector<Ref<ILayoutListener>> listeners;
// A count and not a flag, since a controller run by Update may call RebuildNow, whose end must not
// announce the end of the outer rebuild.
int runningRebuilds = 0;

struct Rebuilding
{
    Rebuilding() { ++runningRebuilds; }
    ~Rebuilding() { --runningRebuilds; }
};

std::vector<MarkedRect>& MarkedOn(RectAxis axis) { return marked[std::to_underlying(axis)]; }

// A size of its own counts only without a fitter, which derives that size from the content.
bool KeepsItsSize(const RectTransform& rect, RectAxis axis)
{
    return Has(rect.OwnSize(), axis) && !ContentSizeFitter::Fits(rect, axis);
}

void SetMark(RectTransform& rect, RectAxis axis)
{
    // The bit stands for an entry in the list: if it stayed set without one, this test would keep
    // turning the rectangle away.
    if (Has(rect.LayoutMarks, axis) || !FindEnabled<ILayoutController>(rect.Node()))
        return;
    rect.LayoutMarks = rect.LayoutMarks | Only(axis);
    MarkedOn(axis).push_back({&rect});
}

void ClearMark(RectTransform& rect, RectAxis axis) { rect.LayoutMarks = rect.LayoutMarks & Only(Other(axis)); }

// Templates and what is still being built have no layout.
RectTransform* LivingRect(const Component& component)
{
    auto* rect = FindRect(component.Node());
    return rect && rect->IsOn() ? rect : nullptr;
}

void RunControllers(SceneNode& node, RectAxis axis, bool ofItself)
{
    // by index: a controller may add components
    for (std::size_t i = 0; i < node.Components().size(); ++i)
    {
        auto& component = *node.Components()[i];
        auto* controller = component.IsEnabled() ? PartOf<ILayoutController>(component) : nullptr;
        if (controller && controller->ArrangesItself() == ofItself)
            Guard(&component, [&] { controller->Arrange(axis); });
    }
}

// Without markedOrNot only marked nodes run their controllers, yet the walk covers the whole
// active tree below: placing a child can mark it through OnResized, and that mark is met further
// down.
void Arrange(SceneNode& node, RectAxis axis, bool markedOrNot)
{
    auto* rect = FindRect(node);
    if (rect && (markedOrNot || Has(rect->LayoutMarks, axis)))
    {
        // what the node's own new size marks here is done in the next line
        RunControllers(node, axis, true);
        // Cleared before the children are placed, so that a mark set during the placing survives
        // for the next round.
        ClearMark(*rect, axis);
        RunControllers(node, axis, false);
    }
    for (int i = 0; i < node.ChildCount(); ++i)
        if (node.Child(i).IsActive())
            Arrange(node.Child(i), axis, markedOrNot);
}

int DepthOf(const SceneNode& node) { return node.Parent() ? 1 + DepthOf(*node.Parent()) : 0; }

void ArrangeMarked(RectAxis axis)
{
    static std::vector<MarkedRect> due;
    // Copied and emptied first, so marks set during the pass collect for the next round and don't
    // grow the vector being walked.
    due = MarkedOn(axis);
    MarkedOn(axis).clear();
    // Depths are taken now, as a node may have got another parent since it was marked. With depths
    // 3, 1, 3 the second entry goes first, then the first and the third.
    for (int rank = 0; auto& entry : due)
        entry = {entry.Rect, entry.Rect ? DepthOf(entry.Rect->Node()) : 0, rank++};
    std::ranges::sort(due, {}, [](auto& entry) { return std::pair(entry.Depth, entry.Rank); });

    for (auto& entry : due)
    {
        auto* rect = entry.Rect.Get();
        // The mark is gone when an entry above has arranged this one already, or when the
        // rectangle stands in the list twice.
        if (!rect || !Has(rect->LayoutMarks, axis))
            continue;
        // its controllers mark it again when it comes back
        if (!rect->Node().IsActiveInHierarchy())
        {
            ClearMark(*rect, axis);
            continue;
        }
        ++CurrentCanvasStatistics().Layouts;
        Arrange(rect->Node(), axis, false);
    }
}

RectTransform* FirstMarked()
{
    for (auto axis : EachAxis)
    {
        auto& entries = MarkedOn(axis);
        // Entries that were done through one above them are dropped, else they would cost another
        // round.
        std::erase_if(entries, [&](auto& entry) { return !entry.Rect || !Has(entry.Rect->LayoutMarks, axis); });
        if (!entries.empty())
            return entries.front().Rect.Get();
    }
    return nullptr;
}

void ArrangeAllMarked()
{
    for (int round = 0; round < MostRounds && FirstMarked(); ++round)
        for (auto axis : EachAxis)
            ArrangeMarked(axis);

    auto* restless = FirstMarked();
    if (!restless)
        return;
    EngineLog::Error(restless, "The layout of {0} does not come to rest.", restless->Node().Text());
    // Giving up clears the bits along with the lists, so that a later change can mark these
    // rectangles again.
    for (auto axis : EachAxis)
        for (auto& entry : std::exchange(MarkedOn(axis), {}))
            if (entry.Rect)
                ClearMark(*entry.Rect, axis);
}

// Of one value of a node's elements.
class Winner
{
public:
    void Offer(float value, int priority)
    {
        // Pairs compare by priority, then by value: after 100 at priority 0, then 90 and 80 at
        // priority 1, the value is 90. A negative value such as NotSet is no offer; without offers
        // 0 remains.
        if (value >= 0 && std::pair(priority, value) > std::pair(_priority, _value))
            std::tie(_priority, _value) = std::pair(priority, value);
    }

    float Value() const { return _value; }

private:
    int _priority = std::numeric_limits<int>::min();
    float _value = 0;
};

}

// Climbs while a group places the rectangle and its size follows its content. For a label in a row
// in a column both groups are marked, but a row with its own height ends the vertical climb at
// itself.
void Layout::Mark(const Component& component, RectAxes axes)
{
    for (auto axis : EachAxis)
        for (auto* rect = Has(axes, axis) ? LivingRect(component) : nullptr; rect;)
        {
            SetMark(*rect, axis);
            rect = LayoutGroup::Of(*rect) && !KeepsItsSize(*rect, axis) ? rect->ParentRect() : nullptr;
        }
}

void Layout::MarkInside(const Component& component, RectAxes axes)
{
    for (auto axis : EachAxis)
        if (auto* rect = Has(axes, axis) ? LivingRect(component) : nullptr)
            SetMark(*rect, axis);
}

void Layout::Register(Ref<ILayoutListener> listener)
{
    if (std::ranges::find(listeners, listener) == listeners.end())
        listeners.push_back(listener);
}

void Layout::RebuildNow(RectTransform& rect)
{
    const Rebuilding running;
    ++CurrentCanvasStatistics().Layouts;
    for (auto axis : EachAxis)
        Arrange(rect.Node(), axis, true);
}

void Layout::Update()
{
    // The static lists here and in ArrangeMarked are in use during an update, so a nested one must
    // not start.
    if (IsRebuilding())
        return;
    const Rebuilding running;
    Canvas::FollowScreen();

    static std::vector<Ref<ILayoutListener>> told;
    told = listeners;
    // Emptied before the calls, so a listener that registers again from OnLayout is told in the
    // next update.
    listeners.clear();
    for (auto phase : {LayoutPhase::Before, LayoutPhase::During, LayoutPhase::After})
    {
        for (auto listener : told)
            if (listener)
                Guard(listener.Handle().Find(), [&] { listener->OnLayout(phase); });
        ArrangeAllMarked();
    }
}

bool Layout::IsRebuilding() { return runningRebuilds > 0; }

LayoutSizes Layout::SizesOf(const RectTransform& rect, RectAxis axis)
{
    // Each value has its own winner, so minimum and preferred size may come from different
    // elements. With minimum 50 and preferred 30 the preferred size is raised to 50.
    Winner min, preferred, flexible;
    ForEachEnabled<ILayoutElement>(rect.Node(), [&](ILayoutElement& element) {
        const auto sizes = element.Measure(axis);
        min.Offer(sizes.Min, element.LayoutPriority());
        preferred.Offer(sizes.Preferred, element.LayoutPriority());
        flexible.Offer(sizes.Flexible, element.LayoutPriority());
    });
    return {min.Value(), std::max(min.Value(), preferred.Value()), flexible.Value()};
}

LayoutSizes Layout::SizesInGroup(const RectTransform& rect, RectAxis axis)
{
    if (!KeepsItsSize(rect, axis))
        return SizesOf(rect, axis);
    const float size = Along(rect.Size(), axis);
    // With both sizes equal and no share, the group can neither squeeze nor stretch it.
    return {size, size, 0};
}

}
