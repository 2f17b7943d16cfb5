#pragma once

#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/layout/layout_group.h"
#include "engine/ui/lists/item_views_holder.h"
#include "engine/ui/lists/list_lines.h"

#include <functional>
#include <memory>
#include <optional>
#include <span>

// A list of any length of which only the visible rows exist.
//
// - It stands beside a scroll view with one axis, and fills that one's content with copies of a template.
// - Rows may differ in size. One that was never seen counts with the template's; it is measured when it comes into
//   view, in the same frame.
// - What is on screen never jumps when a row before it is measured, added or removed.
// - The grid form puts cells of the template's size into lines.
// - It initializes itself at first use, and needs none of a behaviour's callbacks: they are the subclass's. While it is
//   off it makes no rows.

namespace Lib::Engine
{

enum class ScrollEasing
{
    SlowOut,
    FastInSlowOut,
    SlowInOut,
    Linear
};

void Describe(EnumBuilder<ScrollEasing>& values);

// Which point of an item is to lie on which point of the viewport: 0 is the top or the left, 1 the other end.
struct ScrollAim
{
    float ItemPoint = 0;
    float ViewPoint = 0;
};

struct SmoothScroll
{
    float Seconds = 0; // real ones
    ScrollEasing Easing = ScrollEasing::SlowOut;
    std::function<void()> OnDone = {}; // not when it is cancelled, as by a drag
    bool Overrides = false;            // one that is running
};

struct ResetOptions
{
    bool KeepsEndEdge = false; // the distance to the list's end stays, not that to its start
    bool KeepsVelocity = false;
};

class ListAdapter : public SceneBehaviour, public IScrollContent, public IDragHandler
{
public:
    bool IsInitialized() const { return _isInitialized; }
    void Initialize();

    int ItemCount() const { return _itemCount; }

    // Counts and indices outside the list are an OutOfRangeError. The hooks that make and fill rows must not call
    // these.
    void ResetItems(int count, ResetOptions options = {});
    void InsertItems(int index, int count);
    void RemoveItems(int index, int count);

    // Both are cut to the list's ends. The second answers whether it has begun.
    void JumpTo(int index, ScrollAim aim = {});
    bool SmoothScrollTo(int index, ScrollAim aim, SmoothScroll scroll);

    bool IsAnimating() const { return _animation.has_value(); }
    void CancelAnimation() { _animation.reset(); }
    bool IsDragging() const { return View().IsDragging(); }

    // 0 at the first item, 1 at the last
    double Position() const;
    void SetPosition(double position);

    // At the end of each frame in which position, size or items have changed.
    EventList<double>& PositionChanged() { return _positionChanged; }

    const LayoutPadding& Padding() const { return _padding; }
    void SetPadding(const LayoutPadding& padding);

    // in the order of their items
    std::span<const std::unique_ptr<ItemViewsHolder>> VisibleHolders() const { return _shown; }
    std::optional<int> FirstVisibleIndex() const;
    std::optional<int> LastVisibleIndex() const;

    // None for an item that is out of view. A holder lives at least until the frame's layout.
    ItemViewsHolder* HolderOf(int index) const;

    // 0 for an item that lies wholly in the viewport. Otherwise the part of it that is hidden: up to 1 behind the
    // viewport's end, down to -1 before its start.
    float SignedVisibility(int index) const;

    ScrollView& View() const;

    static void Describe(TypeBuilder<ListAdapter>& type);

protected:
    // A subclass with a holder of its own answers MakeHolder<ItsHolder>(index).
    virtual std::unique_ptr<ItemViewsHolder> CreateViewsHolder(int index) { return MakeHolder<ItemViewsHolder>(index); }

    // Shows the item of the holder's index.
    virtual void UpdateViewsHolder(ItemViewsHolder& holder) = 0;

    // If not, its row is destroyed when it leaves the view.
    virtual bool IsRecyclable(const ItemViewsHolder&) const { return true; }

    // The button on a row's root was clicked.
    virtual void OnItemClicked(ItemViewsHolder&) {}

    virtual void OnDragEnded() {}

    // before the listeners
    virtual void OnPositionChanged(double /*position*/) {}

    template <class Holder>
    std::unique_ptr<Holder> MakeHolder(int index)
    {
        auto holder = std::make_unique<Holder>();
        GiveRow(*holder, index);
        return holder;
    }

private:
    struct Animation
    {
        int Index;
        ScrollAim Aim;
        SmoothScroll Scroll;
        double Start;
        double WayGone = 0; // as a part
    };

    ScrollSpan Span() override;
    void MoveTo(double offset) override;
    void FinishFrame() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

    // list_adapter.cpp: items and position
    ScrollSpan CurrentSpan() const;
    double StartOf(int index) const;
    double OffsetFor(int index, ScrollAim aim) const;
    void ChangeItems(int index, int removed, int inserted);
    void GoTo(std::function<double()> goal);
    void ReachGoal();
    void Animate();
    void FollowViewport();
    void CheckIndex(int index, int end) const;
    void CheckNotFilling() const;

    // list_adapter_rows.cpp: which rows exist, and where
    void Fill();
    std::optional<int> NextToShow(int first, int end) const;
    void Show(int index, int anchorLine);
    std::unique_ptr<ItemViewsHolder> TakeHolder(int index);
    void GiveRow(ItemViewsHolder& holder, int index);
    void Release(int first, int end);
    void PlaceAcross(ItemViewsHolder& holder) const;
    void Measure(ItemViewsHolder& holder, int anchorLine);
    void TidySpares();

    int LineOf(int index) const { return index / _perLine; }
    int LinesFor(int count) const { return count == 0 ? 0 : LineOf(count - 1) + 1; }
    int CellsThatFit() const;
    float RoomAcross() const;
    float TemplateSize(RectAxis axis) const;

    Ref<SceneNode> _template;
    float _spacing = 0;
    LayoutPadding _padding;
    bool _isGrid = false;
    int _cellsPerLine = 0; // of a grid; 0 for as many as fit

    bool _isInitialized = false;
    RectAxis _axis = RectAxis::Vertical;
    int _itemCount = 0;
    int _perLine = 1;
    float _room = 0; // across, as the rows have it
    ListLines _lines;
    double _offset = 0;

    // The offset that was asked for moves while rows are measured, and until the viewport has its size.
    std::function<double()> _goal;
    std::optional<Animation> _animation;

    std::vector<std::unique_ptr<ItemViewsHolder>> _shown;
    std::vector<std::unique_ptr<ItemViewsHolder>> _spare;
    bool _isFilling = false;

    std::optional<ScrollSpan> _told;
    EventList<double> _positionChanged;
};

}
