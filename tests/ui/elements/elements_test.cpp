/*
 * Drives two elements through the real input queue and hit test. Touches sent to a swipe detector
 * must give the right direction or none, and a blocking panel must let just the chosen node be hit
 * above it. The fixture sets the static screen size and clears the input first, as both outlive a
 * single test.
 */
#include "engine/device/screen.h"
#include "engine/input/input.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/graphics/image.h"
#include "tests/ui/ui_test.h"
#include "ui/elements/blocking_panel.h"
#include "ui/elements/ui_rect_swipe_detector.h"

namespace Lib::Engine::UI::Elements
{

class ElementsTest : public UiTest
{
protected:
    ElementsTest()
    {
        AddTypes();
        Input::Reset();
        Screen::Width = 1920;
        Screen::Height = 1080;
    }

    // The size is static, so it is put back to zero for the tests that follow.
    ~ElementsTest() override { Screen::Width = Screen::Height = 0; }

    // The event has to be read from the queue before the frame runs, or that frame would not see
    // it.
    static void Touch(InputKind kind, Vector2 place)
    {
        Input::Queue({.Kind = kind, .Position = place});
        Input::ReadQueue();
        Pass(Frame);
    }
};

TEST_F(ElementsTest, ASwipeBeginsInsideAndGoesFarEnough)
{
    using enum SwipeDirection;
    // The larger axis decides, not the length: (-50, 0) and (-30, -40) are both 50 long, but the
    // second has no axis beyond 40 and is no swipe. A tie such as (70, 70) counts as vertical. The
    // last case goes far enough but begins outside the area.
    const struct
    {
        Vector2 From, Way;
        std::optional<SwipeDirection> Direction;
    } cases[] = {
        {{10, 10}, {60, 10}, Right}, {{10, 10}, {-50, 0}, Left}, {{10, 10}, {-30, -40}, {}},
        {{10, 10}, {70, 70}, Up},    {{10, 10}, {5, -90}, Down}, {{400, 10}, {-390, 0}, {}},
    };
    auto& root =
        StartWith(R"("children": [{ "name": "Area", "rect": { "w": 200, "h": 200 }, "UiRectSwipeDetector": {} }])");
    std::optional<SwipeDirection> heard;
    Part<UiRectSwipeDetector>(root, "Area").OnSwipe.Add([&](const SwipeData& swipe) { heard = swipe.Direction; });
    for (auto& c : cases)
    {
        // Without this a case that expects no swipe would see the direction of the case before.
        heard.reset();
        Touch(InputKind::TouchBegan, c.From);
        Touch(InputKind::TouchEnded, c.From + c.Way);
        EXPECT_EQ(heard, c.Direction) << c.Way.x;
    }
}

TEST_F(ElementsTest, APanelInAWindowLiftsANodeOfAScreenBeforeItsStart)
{
    auto& root = StartWith(R"("Canvas": {}, "children": [
        { "name": "Plain", "rect": { "w": 100, "h": 100 }, "Image": { "hits": true } },
        { "name": "Sorted", "rect": { "w": 100, "h": 100 }, "Canvas": { "SortingOrder": 7 }, "Image": { "hits": true } },
        { "Canvas": { "OverridesSorting": true, "SortingOrder": 400 }, "children": [{ "name": "Panel", "active": false,
          "BlockingPanel": {}, "GraphicRaycaster": {}, "Image": { "color": "#00000080", "hits": true } }] }])");
    // The panel's node starts inactive, so the search has to include inactive nodes.
    auto& panel = *root.FindComponentBelow<BlockingPanel>(true);
    auto &plain = root.Child(0), &sorted = root.Child(1);
    // The three images lie on the same spot, so the name found here tells which one is on top.
    auto hit = [&] { return TopmostHit(Vector2(plain.GetTransform().Position()))->Name(); };

    // Darkened is set before ShowOnly, which applies it to the image. The repeated call must leave
    // the same node lifted.
    panel.Darkened = false;
    panel.ShowOnly(&plain);
    panel.ShowOnly(&plain);
    EXPECT_EQ(hit(), "Plain");
    EXPECT_EQ(Part<Image>(panel.Node()).GetColor().A, 0);

    panel.Darkened = true;
    panel.ShowOnly(&sorted);
    EXPECT_EQ(hit(), "Sorted");
    // Sorted brings its own Canvas, which is reported but still used to lift it.
    EXPECT_NE(TakeLog().find("Someone has already added canvas to Sorted"), std::string::npos);
    // The authored alpha is hex 80, or 128 of 255, about 0.5. Plain must have no Canvas left once
    // another node is lifted.
    EXPECT_NEAR(Part<Image>(panel.Node()).GetColor().A, 0.5f, 0.01f);
    EXPECT_FALSE(plain.FindComponent<Canvas>());

    // With nothing lifted the panel covers both nodes, and Sorted has its own order of 7 again.
    panel.RemoveObject();
    EXPECT_EQ(hit(), "Panel");
    EXPECT_EQ(Part<Canvas>(sorted).SortingOrder, 7);
}

}
