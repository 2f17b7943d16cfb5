/*
 * Checks how groups place and size their children, by showing a blueprint, running a frame and
 * comparing a text picture of the children's rects. Picture writes that text, and LayoutsOfAFrame
 * reads a running counter around one more frame to tell whether the layout has come to rest. Two
 * behaviours stand in for awkward content: one whose height hangs on its width, and one that never
 * has enough. Changes take effect in the next frame, so a test runs one between a change and its
 * check, or calls Layout::RebuildNow.
 */
#include "engine/ui/layout/layout.h"

#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "engine/ui/layout/layout_element.h"
#include "tests/engine/ui/canvas/one_canvas.h"

namespace Lib::Engine
{

// Wraps as a text does: 6,000 square units at whatever width it gets.
class Paragraph : public SceneBehaviour, public ILayoutElement, public IRectListener
{
public:
    // The height is worked out from the width the rect has at that moment, so the width has to be
    // set before the vertical axis is measured. At 200 wide it asks for 30, at 100 wide for 60.
    LayoutSizes Measure(RectAxis axis) override
    {
        return {.Preferred = axis == RectAxis::Horizontal ? 600 : 6000 / RectOf(*this).Size().x};
    }

    void OnResized(RectAxes axes) override
    {
        // Only a new width changes what Measure answers for the height. Marking on a new height as
        // well would ask for another layout without any new answer.
        if (Has(axes, RectAxis::Horizontal))
            Layout::Mark(*this, RectAxes::Vertical);
    }

    static void Describe(TypeBuilder<Paragraph>& type) { type.Define<SceneBehaviour>({}); }
};

// Always wants more than it has.
class Glutton : public SceneBehaviour, public ILayoutElement, public IRectListener
{
public:
    // The wish is the present size plus one, so granting it raises it again. Together with the
    // mark in OnResized this makes a circle that cannot settle by itself.
    LayoutSizes Measure(RectAxis axis) override { return {.Preferred = Along(RectOf(*this).Size(), axis) + 1}; }
    void OnResized(RectAxes axes) override { Layout::Mark(*this, axes); }

    static void Describe(TypeBuilder<Glutton>& type) { type.Define<SceneBehaviour>({}); }
};

class CanvasLayout : public OneCanvasTest
{
protected:
    CanvasLayout()
    {
        // The blueprints below name both types, so they are added before the first Show, and
        // before the types are sealed.
        Types().Add<Paragraph>();
        Types().Add<Glutton>();
        Types().Seal();
    }

    // "500x100: 10,10 100x80; ...": its size, then those of its active children from its top left corner
    static std::string Picture(const RectTransform& group)
    {
        // World y grows upwards while the picture counts downwards, hence top edge minus top edge
        // for y. A child whose top lies above the group's gets a negative y, as in "0,-50
        // 400x200".
        const auto outer = group.WorldRect();
        auto text = PairText(outer.Width, "x", outer.Height) + ":";
        for (auto& child : group.Node().Children())
            if (const auto inner = FindRect(*child)->WorldRect(); child->IsActive())
                text += " " + PairText(inner.X - outer.X, ",", MaxOf(outer).y - MaxOf(inner).y) + " " +
                        PairText(inner.Width, "x", inner.Height) + ";";
        return text;
    }

    // The counter only runs on, so the difference is what this one frame added. Zero means that
    // nothing was marked any more.
    static std::int64_t LayoutsOfAFrame()
    {
        const auto before = CurrentCanvasStatistics().Layouts;
        RunFrame(0);
        return CurrentCanvasStatistics().Layouts - before;
    }

    // The heights 10, 20 and 30 give the list its 60. B is itself a row around a Cell, so a test
    // can change a wish one level deeper. The frame at the end leaves the list settled, and
    // whatever a test sees later comes from its own change.
    void ShowThreeRows()
    {
        Show(R"({ "name": "List", "rect": { "w": 300, "h": "fit" }, "Column": { "align": "UpperCenter" }, "children": [
                    { "name": "A", "rect": { "h": 10 } },
                    { "name": "B", "rect": { "h": 20 }, "Row": {}, "children": [{ "name": "Cell", "LayoutElement": {} }] },
                    { "name": "C", "rect": { "h": 30 } }] })");
        RunFrame(0);
    }
};

// In the first case 500 less two paddings of 10, two gaps of 20 and the fixed 100 leaves 340,
// shared 1 to 3 as 85 and 255. In the lower right column only two children flow: 20 + 4 + 40 = 64,
// so the first starts at 200 - 64 = 136. The grid 250 wide takes two cells a line, as 100 + 10 +
// 100 = 210 fits and a third does not, and centres them with 20 on either side.
TEST_F(CanvasLayout, IsFinalAfterOneFrame)
{
    struct
    {
        const char *Group, *Children, *Expected;
    } cases[] = {
        {R"("rect": { "w": 500, "h": 100 }, "Row": { "padding": 10, "spacing": 20 })",
         R"({ "rect": { "w": 100 } }, { "rect": { "grow": 1 } }, { "rect": { "grow": 3 } })",
         "500x100: 10,10 100x80; 130,10 85x80; 235,10 255x80;"},
        // missing room: half of each span, and then no more than all of it
        {R"("rect": { "w": 300, "h": 10 }, "Row": {})",
         R"({ "LayoutElement": { "min": [100, -1], "preferred": [200, -1] } }, { "LayoutElement": { "preferred": [300, -1] } })",
         "300x10: 0,0 150x10; 150,0 150x10;"},
        {R"("rect": { "w": 50, "h": 10 }, "Row": {})",
         R"({ "LayoutElement": { "min": [100, -1], "preferred": [200, -1] } })", "50x10: 0,0 100x10;"},
        {R"("rect": { "w": 200, "h": 200 }, "Column": { "align": "LowerRight", "spacing": 4 })",
         R"({ "rect": { "w": 50, "h": 20, "pivot": [0, 1] } }, { "rect": { "h": 30 }, "active": false },
            { "rect": { "left": 1, "top": 2, "w": 3, "h": 4 } }, { "rect": { "h": 40 } })",
         "200x200: 150,136 50x20; 1,2 3x4; 0,160 200x40;"},
        // priority, then the largest value
        {R"("rect": { "w": "fit", "h": "fit" }, "Row": {})",
         R"({ "components": [{ "$type": "Paragraph" }, { "$type": "LayoutElement", "preferred": [100, -1] },
                             { "$type": "LayoutElement", "preferred": [60, -1] }] })",
         "100x60: 0,0 100x60;"},
        // heights follow widths, also through a row
        {R"("rect": { "w": 220, "h": "fit" }, "Column": { "padding": 10 })",
         R"({ "Paragraph": {} }, { "Row": {}, "children": [{ "rect": { "w": 100 } }, { "Paragraph": {} }] })",
         "220x110: 10,10 200x30; 10,40 200x60;"},
        {R"("rect": { "w": 900, "h": 50 }, "Column": { "align": "MiddleCenter" })",
         R"({ "rect": { "w": "fit" }, "Paragraph": {} })", "900x50: 150,20 600x10;"},
        {R"("rect": { "w": 250, "h": "fit" }, "Grid": { "cell": [100, 40], "spacing": [10, 5], "align": "UpperCenter" })",
         "{}, {}, {}", "250x85: 20,0 100x40; 130,0 100x40; 20,45 100x40;"},
        {R"("rect": { "w": "fit", "h": 100 }, "Grid": { "cell": [10, 40], "startAxis": "Vertical" })", "{}, {}, {}",
         "20x100: 0,0 10x40; 0,40 10x40; 10,0 10x40;"},
        {R"("rect": { "w": "fit", "h": "fit" }, "Grid": { "cell": [10, 10], "constraint": "FixedRowCount", "count": 2 })",
         "{}, {}, {}", "20x20: 0,0 10x10; 10,0 10x10; 0,10 10x10;"},
        {R"("rect": { "w": 400, "h": 100 })",
         R"({ "AspectRatioFitter": { "mode": "FitInParent", "ratio": 2 } },
            { "AspectRatioFitter": { "mode": "CoverParent", "ratio": 2 } },
            { "AspectRatioFitter": { "mode": "WidthFromHeight", "ratio": 3 } },
            { "AspectRatioFitter": { "mode": "HeightFromWidth", "ratio": 8 } })",
         "400x100: 100,0 200x100; 0,-50 400x200; 50,0 300x100; 0,25 400x50;"},
    };
    for (auto& c : cases)
    {
        Show(std::string(R"({ "name": "Group", )") + c.Group + R"(, "children": [)" + c.Children + "] }");
        RunFrame(0);
        EXPECT_EQ(Picture(Named("Group")), c.Expected);
        // A right picture is not enough: a second frame must find nothing left to lay out, or the
        // first result was only a step on the way.
        EXPECT_EQ(LayoutsOfAFrame(), 0) << c.Expected;
    }
}

// Each change meets a settled list and has one frame to show. Hiding or destroying B closes its
// gap, so C moves from 30 up to 10. A set to 100 wide is centred in 300, hence its x of 100.
TEST_F(CanvasLayout, FollowsItsChildren)
{
    struct
    {
        void (*Change)();
        const char* Expected;
    } cases[] = {
        {[] { Named("B").Node().SetActive(false); }, "300x40: 0,0 300x10; 0,10 300x30;"},
        {[] { Destroy(Named("B").Node()); }, "300x40: 0,0 300x10; 0,10 300x30;"},
        {[] { Named("C").Node().SetAsFirstSibling(); }, "300x60: 0,0 300x30; 0,30 300x10; 0,40 300x20;"},
        {[] { Instantiate(Named("A").Node(), &Named("List").Node()); },
         "300x70: 0,0 300x10; 0,10 300x20; 0,30 300x30; 0,60 300x10;"},
        {[] { Named("A").SetSizeDelta({100, 5}); }, "300x55: 100,0 100x5; 0,5 300x20; 0,25 300x30;"},
        // what changes while it is off shows when it comes back
        {[] {
             // The frame in between runs with the list off, so A's change must be remembered until
             // the list is back on.
             Named("List").Node().SetActive(false);
             Named("A").Node().SetActive(false);
             RunFrame(0);
             Named("List").Node().SetActive(true);
         },
         "300x50: 0,0 300x20; 0,20 300x30;"},
    };
    for (auto& c : cases)
    {
        // The changes destroy, reorder and add rows, so each case starts from a fresh list.
        ShowThreeRows();
        c.Change();
        RunFrame(0);
        EXPECT_EQ(Picture(Named("List")), c.Expected);
    }
}

TEST_F(CanvasLayout, AMovedRowStaysWhileItIsWidened)
{
    ShowThreeRows();
    auto& row = Named("B");
    // Moving a row by hand is no reason for a layout, and the column does not pull it back.
    row.SetAnchoredPosition(row.AnchoredPosition() + Vector2(0, 7));
    EXPECT_EQ(LayoutsOfAFrame(), 0);

    // B lay at depth 10 and was lifted by 7, so it stays at 3. 340 in a list of 300 juts out by 20
    // on each side, hence -20. Its height is fixed at 20, so the Cell's wish for 99 must change
    // neither that nor the place.
    row.SetSizeDelta({340, row.SizeDelta().y});
    Named<LayoutElement>("Cell").SetPreferred(RectAxis::Vertical, 99);
    RunFrame(0);
    EXPECT_EQ(Picture(Named("List")), "300x60: 0,0 300x10; -20,3 340x20; 0,30 300x30;");
}

// The parent fits its width to a child that always asks for one more. The layout has to give up
// within the first frame, say so once, and not start again in the next.
TEST_F(CanvasLayout, ACircleEndsWithOneError)
{
    Show(
        R"({ "name": "Greedy", "rect": { "w": "fit" }, "Row": {}, "children": [{ "rect": { "w": "fit" }, "Glutton": {} }] })");
    RunFrame(0);
    EXPECT_EQ(LayoutsOfAFrame(), 0);
    EXPECT_EQ(Log.Lines(), std::vector<std::string>{"Error: The layout of Greedy (SceneNode) does not come to rest."});
    ExpectedLogLines = 1;
}

TEST_F(CanvasLayout, RebuildsInsideTheCallOutsideACanvas)
{
    ShowThreeRows();
    // The copy is made without a parent, so it stands outside the canvas. No frame runs before the
    // picture is taken: the rebuild must be complete when the call returns. With A off, B and C
    // remain, 20 + 30 = 50 high.
    auto& list = *FindRect(Instantiate(Named("List").Node()));
    list.Node().Child(0).SetActive(false);
    Layout::RebuildNow(list);
    EXPECT_EQ(Picture(list), "300x50: 0,0 300x20; 0,20 300x30;");
}

}
