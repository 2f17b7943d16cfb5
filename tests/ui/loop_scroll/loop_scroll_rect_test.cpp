/*
 * Checks a scroll list that makes just the cells near its view against the arithmetic of a list
 * built in full. Make builds a scene for a Shape and keeps both, and Offset works out from the
 * live cells how far the full list would be scrolled while it checks numbers, positions and gaps.
 * The tests then drag, jump, refill and swap data sources, and compare with Offset or the cells.
 * The last test covers centring in a plain ScrollView.
 */
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas.h"
#include "tests/ui/ui_test.h"
#include "ui/loop_scroll/loop_scroll_sources.h"
#include "ui/loop_scroll/scroll_rect_extensions.h"

namespace Lib::Engine::UI::LoopScroll
{

// Gets its number in two ways: through Init from a typed data source, or through ScrollCellIndex,
// which gives it the bare index.
struct NumberCell final : SceneBehaviour, ILoopScrollItem<int>
{
    int Number = 0;

    void Init(const int& number) override { Number = number; }
    void ScrollCellIndex(int index) { Number = index; }

    static void Describe(TypeBuilder<NumberCell>& type)
    {
        type.Define<SceneBehaviour>({});
        // Lets the operation be found by its name, without a typed call from the list.
        type.Operations({OPERATION(ScrollCellIndex)});
    }
};

// A view of 350 x 350 with lines of 90, 10 apart, and a padding of 20.
class LoopScrollTest : public UiTest
{
protected:
    struct Shape
    {
        RectAxis Axis = RectAxis::Vertical;
        int Cells = 1; // in a line
        bool IsReversed = false;
        // A negative count means a list without ends, whose indices may go below zero.
        int Count = 100;
        const char* Movement = "Clamped";
    };

    // A step is a cell of 90 and its spacing of 10. With 100 cells in one line each, Range is 100
    // * 100 - 10 + 40 - 350 = 9680.
    static constexpr float View = 350, Step = 100, Padding = 20;

    LoopScrollTest() { AddTypes<NumberCell>(); }

    LoopScrollRect& Make(const Shape& shape)
    {
        // Range, Offset and FingerAt read the shape, so it must match the list that is built here.
        _shape = shape;
        const bool down = shape.Axis == RectAxis::Vertical;
        // The content hangs on the edge where the list begins, which is the far one for a reversed
        // list.
        const char* edge = down ? (shape.IsReversed ? "bottom" : "top") : (shape.IsReversed ? "right" : "left");
        auto content = Format(R"("rect": {{ "{0}": 0, "{1}": "fit" }}, )", edge, down ? "h" : "w");
        if (shape.Cells == 1)
            content += Format(R"("{0}": {{ "spacing": 10, "padding": 20 }})", down ? "Column" : "Row");
        else
            content += Format(
                R"("Grid": {{ "cell": [90, 90], "spacing": [10, 10], "padding": 20, "count": {0}, {1} }})", shape.Cells,
                down ? R"("constraint": "FixedColumnCount")"
                     : R"("constraint": "FixedRowCount", "startAxis": "Vertical")");
        auto& root = StartWith(
            Format(R"("children": [{{ "name": "List", "rect": {{ "w": 350, "h": 350 }}, "Loop{0}ScrollRect": {{
                "Content": "@Content", "Movement": "{1}", "{2}": false }}, "children": [{{ "name": "Content", {3} }}],
                "Image": {{ "hits": true }} }}])",
                   down ? "Vertical" : "Horizontal", shape.Movement, down ? "Horizontal" : "Vertical", content),
            {{"Cell.blueprint", R"({ "rect": { "w": 90, "h": 90 }, "NumberCell": {} })"}});
        StartCanvases();

        _list = &Part<LoopScrollRect>(root, "List");
        // The blueprint, the count and the direction must be set before RefillCells makes the
        // first cells. The frame after it lets the layout settle.
        _list->Blueprint = &Blueprint("Cell");
        _list->TotalCount = shape.Count;
        _list->ReverseDirection = shape.IsReversed;
        _list->RefillCells();
        Pass(Frame);
        return *_list;
    }

    // of the list that is built in full
    float Range() const { return float((_shape.Count - 1) / _shape.Cells + 1) * Step - 10 + 2 * Padding - View; }

    // How far the built list would be scrolled. All cells must agree on it, show their own item and leave no gap.
    float Offset() const
    {
        const auto view = RectOf(*_list).WorldRect();
        const int first = _list->GetFirstVisibleIndex();
        // Rounds down also below zero: in lines of 3, index -1 belongs to line -1, while a
        // division of integers would give 0.
        auto lineOf = [&](int index) { return std::floor(float(index) / float(_shape.Cells)); };
        auto offsetBy = [&](int index) {
            const auto cell = _list->GetItemsRectIfVisible(index)->WorldRect();
            return Padding + lineOf(index) * Step -
                   (_shape.Axis == RectAxis::Vertical ? view.Y + View - cell.Y - cell.Height : cell.X - view.X);
        };

        const float offset = offsetBy(first);
        // Runs on to the first index without a cell, so the cells are those from first up to but
        // not including end.
        int end = first;
        for (; auto* cell = _list->GetItemsRectIfVisible(end); ++end)
        {
            EXPECT_EQ(cell->Node().FindComponent<NumberCell>()->Number, end);
            EXPECT_NEAR(offsetBy(end), offset, 0.1f);
        }
        const bool isEndless = _shape.Count < 0;
        // A gap before the first cell is fine at the true start of the list, and one after the
        // last cell at its true end. Elsewhere the cells have to reach over both edges of the
        // view.
        EXPECT_TRUE((first == 0 && !isEndless) || Padding + lineOf(first) * Step - 10 <= offset + 0.1f) << first;
        EXPECT_TRUE(end == _shape.Count || Padding + lineOf(end) * Step >= offset + View - 0.1f) << end;
        // The view shows about four lines; this limit makes sure that the list does not simply
        // build everything.
        EXPECT_LE(end - first, 14 * _shape.Cells);
        return offset;
    }

    // a finger that has led so far towards later items
    PointerEvent FingerAt(float way) const
    {
        // Later items come into view when the finger moves up, or to the left in a horizontal
        // list.
        return {.Position = _shape.Axis == RectAxis::Vertical ? Vector2(0, way) : Vector2(-way, 0)};
    }

    Shape _shape;
    Ref<LoopScrollRect> _list;
};

TEST_F(LoopScrollTest, LooksLikeTheListBuiltInFull)
{
    using enum RectAxis;
    const Shape shapes[] = {
        {Vertical},
        {Horizontal},
        {Vertical, 1, true},
        {Horizontal, 1, true, 100, "Elastic"},
        {Vertical, 3, false, 200},
        {Horizontal, 3, false, 200, "Elastic"},
        {Vertical, 1, false, 5, "Elastic"},
        {Vertical, 3, false, -1},
    };
    for (int seed = 0; auto& shape : shapes)
    {
        // Names the shape in a failure, and the same number seeds the random moves, so a failing
        // run can be repeated.
        SCOPED_TRACE(++seed);
        auto& list = Make(shape);
        const bool hasEnds = shape.Count >= 0, isClamped = hasEnds && list.Movement == MovementType::Clamped;
        // A reversed list begins at its end, which is the full range in the terms of Offset.
        EXPECT_NEAR(Offset(), shape.IsReversed ? Range() : 0, 0.1f);

        RandomStream random(seed);
        for (int round = 0; round < 24 && !HasFailure(); ++round)
        {
            const float start = Offset();
            auto finger = FingerAt(0);
            list.OnPotentialDrag(finger);
            list.OnBeginDrag(finger);
            float way = 0;
            for (int move = 0; move < 5; ++move)
            {
                // Even rounds throw the list up to 2400 in one move, far beyond the cells it has;
                // odd rounds move it by at most 120.
                way += float(random.Next(-40, 41) * (round % 2 ? 3 : 60));
                // The event is stored as well as passed on, so that OnEndDrag below gets the last
                // position.
                list.OnDrag(finger = FingerAt(way));
                // The third frame takes no time, where a speed found by dividing by the frame's
                // length would have no value.
                RunFrame(move == 2 ? 0 : Frame);

                // the item stays under the finger, and beyond an end follows less far
                const float wanted = start + way, inside = hasEnds ? std::clamp(wanted, 0.0f, Range()) : wanted;
                // Elastic lists add the rubber part of the way beyond an end. Clamped ones stop
                // there, and without ends nothing lies beyond.
                EXPECT_NEAR(Offset(), inside + (isClamped ? 0 : RubberDelta(wanted - inside, View)), 0.5f);
            }
            list.OnEndDrag(finger);
            // Time for the list to glide out or spring back. Offset is called for its checks in
            // each frame; its result is not needed.
            for (int frame = 0; frame < 130; ++frame)
            {
                RunFrame(Frame);
                Offset();
            }
            EXPECT_EQ(list.Velocity(), Vector2(0));
            EXPECT_TRUE(!hasEnds || (Offset() > -0.2f && Offset() < Range() + 0.2f)) << Offset();

            if (hasEnds && round % 6 == 5)
            {
                const float part = float(random.Next(0, 3)) / 2;
                list.SetNormalizedPosition(shape.Axis, part);
                // Both ends must be exact, while the middle may be off by the padding.
                EXPECT_NEAR(Offset(), part * Range(), part == 0.5f ? Padding : 0.5f);
            }
            if (round % 12 == 7)
            {
                list.RefillCells();
                Pass(Frame);
            }
        }
    }
}

TEST_F(LoopScrollTest, ScrollsToACellAtAnySpeed)
{
    // The offset is 20 + 100 * index, so cell 50 lies at 5020. Cell 99 would be at 9920, but the
    // range ends at 9680. A speed of 1e7 covers the way within a single frame.
    const struct
    {
        int Index;
        float Speed, Offset;
    } cases[] = {{50, 4000, 5020}, {3, 1e7f, 320}, {99, 9000, 9680}, {60, 1e7f, 6020}};
    auto& list = Make({});
    for (auto& c : cases)
    {
        list.ScrollToCell(c.Index, c.Speed);
        Pass(2);
        EXPECT_NEAR(Offset(), c.Offset, 0.5f) << c.Index;
    }
    // At 6020 the middle of the view is 6195. The middle of cell 61 is 6165 and that of 62 is
    // 6265, so 61 is closer. The view ends at 6370, after the start of 63 and before that of 64.
    EXPECT_EQ(list.GetClosestToCenterItemsIndex(), 61);
    EXPECT_EQ(list.GetIndexOfLastVisibleItem(), 63);
    // The middle of cell 50 counts as 50.5 steps, and half the view is taken off to centre it:
    // 4875 / 9680, about 0.504.
    EXPECT_NEAR(list.GetNormalizedPosition(50, LoopScrollRect::ItemPositionType::Center), (5050 - 175) / Range(), 1e-4);

    // Index 100 is one past the last. Both calls are refused with a warning.
    list.ScrollToCell(100, 1);
    list.ScrollToCell(1, 0);
    EXPECT_EQ(TakeLog(), "Warning: invalid index 100\nWarning: invalid speed 0\n");
}

TEST_F(LoopScrollTest, RefillsFromEitherEnd)
{
    auto& list = Make({});
    list.RefillCells(98, true);
    EXPECT_EQ(list.GetFirstVisibleIndex(), 97);
    list.RefillCellsFromEnd();
    EXPECT_EQ(list.GetIndexOfLastVisibleItem(), 99);

    // a view that grows shows earlier items at once
    Pass(Frame);
    // The larger view holds more than nine steps. The layout is run directly, so the earlier cells
    // must appear without a frame in between.
    RectOf(list).SetSize(RectAxis::Vertical, 950);
    Layout::Register(&list);
    Layout::Update();
    EXPECT_LE(list.GetFirstVisibleIndex(), 91);

    // Without cells there is nothing to measure, and both axes report the middle.
    list.ClearCells();
    EXPECT_EQ(list.NormalizedPosition(), Vector2(0.5f));

    // With three cells to a line, index 4 is in the middle of one and can't begin the list
    // properly.
    Make({RectAxis::Vertical, 3}).RefillCells(4);
    EXPECT_EQ(TakeLog(), "Warning: Grid will become strange since we can't fill items in the first line\n");
}

TEST_F(LoopScrollTest, FollowsACollectionUntilItsSourceEnds)
{
    auto& list = Make({});
    // The index must be in view, because the rectangle is used without a check.
    auto shownAt = [&](int index) {
        return list.GetItemsRectIfVisible(index)->Node().FindComponent<NumberCell>()->Number;
    };
    Basis::ReactiveCollection<int> items(std::vector<int>(20, 7));
    {
        // The source lives in this block, and its end must cut the link between the collection and
        // the list. The function makes the number from item and index: 8 at index 11 gives 811.
        LoopScrollReactiveDataSource<int, int> source(list, items,
                                                      [](int item, int index) { return item * 100 + index; });
        source.Update();
        // Brings cell 11 into view before its item changes.
        list.RefillCells(10);
        items.Set(11, 8);
        source.Update();
        EXPECT_EQ(shownAt(11), 811);

        // Adding an item takes the list back to its start, so cell 0 is in view again and shows
        // 700.
        items.Add(9);
        source.Update();
        EXPECT_EQ(shownAt(0), 700);
    }
    // The source is gone, so clearing the collection must not reach the list. Its cells now get
    // their bare index.
    items.Clear();
    list.RefreshCells();
    EXPECT_EQ(shownAt(1), 1);

    const auto numbers = std::make_shared<LoopScrollListSource<int>>();
    // Two values for more than two cells: index 1 shows 6, while index 2 has no value and falls
    // back to its index.
    numbers->Data = {5, 6};
    list.SetDataSource(numbers);
    list.RefreshCells();
    EXPECT_EQ(shownAt(1), 6);
    EXPECT_EQ(shownAt(2), 2);
}

TEST_F(LoopScrollTest, APlainViewCentresAChild)
{
    // The child's middle less half the view, divided by the way the content can move: (550 + 50 -
    // 100) / (1200 - 200) = 0.5. Results are kept between 0 and 1, and content no wider than the
    // view gives 0.
    const struct
    {
        int ContentWidth, Left, Width;
        float Position;
    } cases[] = {{1200, 550, 100, 0.5f},
                 {1200, 0, 100, 0},
                 {1200, 1100, 100, 1},
                 {200, 100, 100, 0},
                 {1200, 300, 400, 0.3f}}; // of a large one the beginning
    for (auto& c : cases)
    {
        auto& root = StartWith(Format(R"("children": [{{ "name": "View", "rect": {{ "w": 200, "h": 100 }},
            "ScrollView": {{ "content": "@Content", "axes": "Horizontal" }}, "Image": {{ "hits": true }},
            "children": [{{ "name": "Content",
            "rect": {{ "left": 0, "w": {0} }}, "children": [{{ "name": "Child", "rect": {{ "left": {1}, "w": {2} }} }}] }}] }}])",
                                      c.ContentWidth, c.Left, c.Width));
        EXPECT_FLOAT_EQ(ScrollRectExtensions::GetScrollToCenterNormalizedPosition(
                            Part<ScrollView>(root, "View"), Part<RectTransform>(root, "Child"), RectAxis::Horizontal),
                        c.Position)
            << c.Left;
    }
}

}
