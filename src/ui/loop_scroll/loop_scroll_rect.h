#pragma once

#include "engine/assets/authored_event.h"
#include "engine/base/event_list.h"
#include "engine/base/function_ref.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/ui/controls/pointer_event.h"
#include "engine/ui/controls/scroll_motion.h"
#include "engine/ui/controls/scrollbar.h"
#include "engine/ui/layout/layout_group.h"
#include "ui/loop_scroll/i_loop_scroll_data_source.h"

#include <array>
#include <memory>
#include <optional>

// A scroll view for long lists: only the items in view, and a margin, have cells.
//
// - The content is a row, column or grid that fits its children. Child k shows the item `first + k`.
// - Whenever a line comes or goes, the content is laid out and put back so that the other lines stay where they were.
// - Every move recycles first and looks for the list's ends then, so no speed shows a gap or passes an end.
// - Places along an axis are counted as one reads: to the right, or downward, in the viewport's units.

namespace Lib::Engine::UI::LoopScroll
{

class LoopScrollRect : public SceneBehaviour, public IDragHandler, public IWheelHandler, public ILayoutListener
{
public:
    enum class ScrollbarVisibility
    {
        Permanent,
        AutoHide,
        AutoHideAndExpandViewport
    };

    enum class ItemPositionType
    {
        Begin,
        Center,
        End
    };

    struct ScrollbarSetting
    {
        Ref<Scrollbar> Bar; // its value 0 is the left or the top
        ScrollbarVisibility Visibility = ScrollbarVisibility::Permanent;
        float Spacing = 0; // to a viewport that makes room for it

        static void Describe(TypeBuilder<ScrollbarSetting>& type);
    };

    Ref<SceneNode> Blueprint;
    int TotalCount = 0;            // below 0 the list is endless
    float Threshold = 0;           // how far out of view cells stay; grows to one and a half lines
    bool ReverseDirection = false; // it is filled from the bottom or the right
    float RubberScale = 1;
    bool Horizontal = true; // the axes that may move
    bool Vertical = true;
    MovementType Movement = MovementType::Elastic;
    float Elasticity = 0.1f;
    bool Inertia = true;
    float DecelerationRate = 0.135f;
    float ScrollSensitivity = 1; // units for a step of the wheel

    // Not owned. Without a source, and after its end, cells are sent their index.
    ILoopScrollDataSource& DataSource() const;
    void SetDataSource(std::weak_ptr<ILoopScrollDataSource> source) { _dataSource = std::move(source); }

    Ref<RectTransform> Content() const { return _content; }

    // its own rectangle unless it has another
    RectTransform& Viewport() const { return _viewport ? *_viewport : RectOf(*this); }

    // of the content, in units a second: x to the right, y up
    const Vector2& Velocity() const { return _velocity; }
    void SetVelocity(const Vector2& velocity) { _velocity = velocity; }
    void StopMovement() { _velocity = {0, 0}; }

    EventList<> OnDragBegan;
    EventList<> OnStopMoving;          // once after a drag
    EventList<Vector2> OnValueChanged; // with the normalized position

    // Builds all cells anew from an item on. With `fillViewRect` it begins earlier where the rest wouldn't fill the
    // view.
    void RefillCells(int offset = 0, bool fillViewRect = false);
    void RefillCellsFromEnd(int offset = 0);

    // The cells stay and get their data again. It empties an endless list.
    void RefreshCells();

    // Also sets the count to 0.
    void ClearCells();

    // Until the item is at the leading edge, or the list at its end. In units a second of game time.
    void ScrollToCell(int index, float speed);

    bool IsItemExistInBounds(int index) const;
    RectTransform* GetItemsRectIfVisible(int index) const;
    int GetFirstVisibleIndex() const { return _itemTypeStart; }
    std::optional<int> GetIndexOfLastVisibleItem() const;
    int GetClosestToCenterItemsIndex() const;

    // -1 left of the view, +1 right of it, 0 in it or for what is no item
    int GetDirectionIfInvisible(int index) const;

    // the position that puts this point of the item's line in the middle of the view
    float GetNormalizedPosition(int index, ItemPositionType positionType) const;

    // In units along the list, for lines of one size. Unlike normalized positions they are exact with any padding.
    float WayToCenter(int index) const;
    void ScrollBy(float way); // not beyond the list's ends

    // 0 at the left or the top, 1 at the other end; 0.5 without cells. Lines without cells count as the average one.
    Vector2 NormalizedPosition() const;
    float NormalizedPosition(RectAxis axis) const;
    void SetNormalizedPosition(RectAxis axis, float value);
    void SetHorizontalNormalizedPosition(float value) { SetNormalizedPosition(RectAxis::Horizontal, value); }
    void SetVerticalNormalizedPosition(float value) { SetNormalizedPosition(RectAxis::Vertical, value); }

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

    static void Describe(TypeBuilder<LoopScrollRect>& type);

protected:
    explicit LoopScrollRect(RectAxis axis) : _axis(axis) {}

    bool HasUnsupportedGrid() const;

private:
    struct Span
    {
        float Start = 0;
        float End = 0;

        float Length() const { return End - Start; }
        float Middle() const { return (Start + End) / 2; }

        bool operator==(const Span&) const = default;
    };

    // what the content's layout says
    struct Lines
    {
        int Cells = 1;
        float Spacing = 0;
        LayoutPadding Padding;
        std::optional<float> CellSize; // of a grid
    };

    enum class Side
    {
        Start,
        End
    };

    // loop_scroll_cells.cpp
    const Lines& ContentLines() const;
    int LinesOf(int items) const;
    bool HasMoreAt(Side side) const;
    float GetSize(const RectTransform& cell) const;
    float LineStep() const;
    RectTransform& Cell(int child) const;
    RectTransform& InstantiateNextItem(int index, Side side);
    float AddLine(Side side);
    bool MayDropLine(Side side) const;
    void DropLine(Side side);
    void DropAllCells();
    void BeginWindowAt(int index, const char* line);
    std::pair<float, float> FillView(Side side);
    void PlaceContent(float position);
    void ChangeLinesAt(Side side, FunctionRef<void()> change);
    bool UpdateItemsAt(Side side);
    void UpdateItems();
    void JumpToLine(int line);

    // loop_scroll_queries.cpp
    Span SpanOf(const RectTransform& rect, RectAxis axis) const;
    Span ViewSpan(RectAxis axis) const;
    Span ContentSpan(RectAxis axis) const;
    Span WholeSpan(RectAxis axis) const;
    float BeyondEnds(RectAxis axis) const;

    // loop_scroll_rect.cpp
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateUpdate() override;
    void OnLayout(LayoutPhase phase) override;

    bool MayMove(RectAxis axis) const { return axis == RectAxis::Horizontal ? Horizontal : Vertical; }
    float Overstretch(RectAxis axis) const;
    void Shift(RectAxis axis, float way);
    void Scroll(RectAxis axis, float way);
    void PullInside(RectAxis axis);
    void Glide(RectAxis axis, float seconds);
    bool StepToCell(int index, float longestWay);
    Fiber RunToCell(int index, float speed);

    const ScrollbarSetting& ScrollbarOf(RectAxis axis) const;
    void ListenToScrollbars();
    bool IsScrollingNeeded(RectAxis axis) const;
    bool MakesRoomFor(RectAxis axis) const;
    void ArrangeScrollbars();
    void ShowOnScrollbar(RectAxis axis);

    const RectAxis _axis;
    Ref<RectTransform> _content;
    Ref<RectTransform> _viewport;
    ScrollbarSetting _horizontalScrollbar;
    ScrollbarSetting _verticalScrollbar;
    AuthoredEvent _authoredDragBegan;
    AuthoredEvent _authoredStop;
    AuthoredEvent _authoredChange;

    std::weak_ptr<ILoopScrollDataSource> _dataSource;
    int _itemTypeStart = 0; // the items from here to before the end have cells
    int _itemTypeEnd = 0;
    mutable std::optional<Lines> _lines; // read once

    Vector2 _velocity{0, 0};
    Vector2 _dragStart{0, 0}; // the finger in the viewport
    Vector2 _dragged{0, 0};   // how far this drag has scrolled
    Vector2 _draggedBefore{0, 0};
    bool _isDragging = false;
    bool _isWaitingToStop = false;
    std::array<Subscription, 2> _scrollbarListeners;
    std::array<Span, 4> _told; // view and content on both axes, at the last OnValueChanged
    int _toldStart = 0;
};

void Describe(EnumBuilder<LoopScrollRect::ScrollbarVisibility>& values);

// A grid as its content needs a fixed count of columns.
class LoopVerticalScrollRect final : public LoopScrollRect
{
public:
    LoopVerticalScrollRect() : LoopScrollRect(RectAxis::Vertical) {}

    static void Describe(TypeBuilder<LoopVerticalScrollRect>& type);

private:
    void OnCreated() override;
};

// A grid as its content needs a fixed count of rows. It makes its cells one threshold ahead of the view.
class LoopHorizontalScrollRect final : public LoopScrollRect
{
public:
    LoopHorizontalScrollRect() : LoopScrollRect(RectAxis::Horizontal) {}

    static void Describe(TypeBuilder<LoopHorizontalScrollRect>& type);

private:
    void OnCreated() override;
};

}
