/*
 * Lays out children in a square of 300 and compares their places as text. Each case gives the
 * group component and its children as blueprint text. After one layout update the world rectangles
 * are turned into whole numbers measured from the square's top left corner.
 */
#include "engine/base/format.h"
#include "engine/ui/layout/layout.h"
#include "tests/ui/ui_test.h"

namespace Lib::Engine::UI
{

using LayoutsTest = UiTest;

TEST_F(LayoutsTest, PlaceTheChildrenOfASquareOf300)
{
    // Writes one child of height 120 for each width, with a comma before all but the first.
    auto children = [](std::initializer_list<int> widths) {
        std::string text;
        for (int width : widths)
            text += Format(R"({0}{{ "rect": {{ "w": {1}, "h": 120 }} }})", text.empty() ? "" : ",", width);
        return text;
    };
    // In the first case 100 + 10 + 100 fit but a third doesn't, so the line starts at (300 - 210)
    // / 2 = 45 and the next at 120 + 5. InvertOrder fills from the last child: 70 and 60 share the
    // bottom line and 200 goes above. Four flexible children of 70 leave gaps of 6.67, which gives
    // 77 and 153 after rounding. The relative position moves the centre by 75 and 30, to (225,
    // 180).
    const struct
    {
        std::string Group, Children, Rectangles; // left, top, width, height
    } cases[] = {
        {R"("FlowLayoutGroup": { "SpacingX": 10, "SpacingY": 5, "align": "UpperCenter" })", children({100, 100, 100}),
         "45 0 100 120|155 0 100 120|100 125 100 120|"},
        {R"("FlowLayoutGroup": { "padding": 10 })", children({50, 400}), "10 10 50 120|10 130 280 120|"},
        {R"("FlowLayoutGroup": { "ExpandHorizontalSpacing": true, "align": "MiddleRight" })", children({50, 50, 50}),
         "0 90 50 120|125 90 50 120|250 90 50 120|"},
        {R"("FlowLayoutGroup": { "ChildForceExpandWidth": true })", children({50, 150}), "0 0 100 120|100 0 200 120|"},
        {R"("FlowLayoutGroup": { "align": "LowerLeft", "InvertOrder": true })", children({200, 60, 70}),
         "0 60 200 120|0 180 60 120|60 180 70 120|"},
        {R"("FlowLayoutGroup": { "StartAxis": "Vertical", "SpacingX": 10, "align": "UpperCenter" })",
         children({40, 80, 50}), "100 0 40 120|80 120 80 120|170 0 50 120|"},
        {R"("Row": {}, "FlexibleLayoutGroup": {})", children({1, 1, 1, 1}),
         "0 0 70 120|77 0 70 120|153 0 70 120|230 0 70 120|"},
        {R"("Row": {}, "FlexibleLayoutGroup": {})", children({1, 1}), "0 0 100 120|110 0 100 120|"},
        {R"("Row": {})",
         R"({ "rect": { "h": 50 }, "AspectRatioFitter": { "mode": "WidthFromHeight", "ratio": 2 },
              "AspectRatioToLayoutElement": {} },)" +
             children({10}),
         "0 0 100 50|100 0 10 120|"},
        {R"("CanvasGroup": {})", R"({ "RelativeSizeAndPosition": { "_mode": "PositionAndSize",
            "_relativePosition": [0.25, -0.1], "_relativeSize": [0.5, 0.2] } })",
         "150 150 150 60|"},
    };
    AddTypes();
    for (auto& c : cases)
    {
        auto& root = StartWith(R"("children": [{ "rect": { "w": 300, "h": 300 }, )" + c.Group + R"(, "children": [)" +
                               c.Children + "] }]");
        // The rectangles are valid after this update; no frame is run here.
        Layout::Update();
        auto& group = root.Child(0);
        // Measuring from the square keeps the expected numbers independent of where it lies in the
        // world.
        const auto square = FindRect(group)->WorldRect();
        std::string rectangles;
        for (auto& child : group.Children())
        {
            // World y grows upwards while the expected top is counted downwards, so it is the
            // square's upper edge less the child's upper edge.
            const auto area = FindRect(*child)->WorldRect();
            rectangles += Format("{0} {1} {2} {3}|", std::lround(area.X - square.X),
                                 std::lround(square.Y + 300 - area.Y - area.Height), std::lround(area.Width),
                                 std::lround(area.Height));
        }
        EXPECT_EQ(rectangles, c.Rectangles) << c.Group;
    }
}

}
