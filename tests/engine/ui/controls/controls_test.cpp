/*
 * Plays touches, wheel steps and frames on small canvases and checks how buttons, toggles, sliders
 * and scroll views answer. Callbacks count clicks or record values, and the tests read these along
 * with the state of the controls. Touch points are measured from the middle of the canvas, and
 * time passes through frames, so their number between two touches matters.
 */
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/scrollbar.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "tests/engine/ui/controls/touched_canvas.h"

namespace Lib::Engine
{

class Controls : public TouchedCanvasTest
{
protected:
    // 1,000 units of buttons in a view of 400
    ScrollView& ShowList()
    {
        // Rows overflows the view by 1,000 - 400 = 600 units, which is the offset at the far end.
        Show(R"({ "name": "List", "rect": { "w": 400, "h": 400 },
                  "ScrollView": { "content": "@Rows", "verticalScrollbar": "@Bar" }, "children": [
                    { "name": "Rows", "rect": { "top": 0, "h": 1000 }, "Image": { "hits": true }, "Button": {} },
                    { "name": "Bar", "rect": { "right": 0, "w": 20 }, "Image": { "hits": true },
                      "Scrollbar": { "handle": "@Handle" }, "children": [{ "name": "Handle" }] }] })");
        Named<Button>("Rows").OnClick().Add([this] { ++Clicks; });
        RunFrames(1);
        return Named<ScrollView>("List");
    }

    static double OffsetOf(const ScrollView& list) { return list.Span(RectAxis::Vertical).Offset; }

    int Clicks = 0;
};

TEST_F(Controls, AButtonLooksNormalWhenItComesBackAndBlocksWhileDisabled)
{
    Show(R"({ "name": "Under", "Image": { "hits": true }, "Button": {} },
            { "name": "Key", "Image": { "hits": true }, "CanvasGroup": {}, "Button": { "shrinks": "@Face" },
              "children": [{ "name": "Face" }] })");
    auto& key = Named<Button>("Key");
    // Both buttons share the counter, so a count of 0 also shows that the tap didn't fall through
    // to the one below.
    for (auto* button : {&key, &Named<Button>("Under")})
        button->OnClick().Add([this] { ++Clicks; });

    Press({0, 0});
    EXPECT_EQ(key.State(), SelectionState::Pressed);
    EXPECT_LT(Named("Face").LocalScale().x, 1);
    key.Node().SetActive(false);
    key.Node().SetActive(true);
    EXPECT_EQ(key.State(), SelectionState::Normal);
    EXPECT_EQ(Named("Face").LocalScale().x, 1);
    Release({0, 0});

    Named<CanvasGroup>("Key").SetInteractable(false);
    Tap();
    EXPECT_EQ(Clicks, 0);

    Named<CanvasGroup>("Key").SetEnabled(false);
    Tap();
    EXPECT_EQ(Clicks, 1);
}

TEST_F(Controls, APatientButtonTakesNoPressThatWasMeantForWhatStoodThereBefore)
{
    Show(R"({ "name": "Buy", "Image": { "hits": true }, "Button": { "patience": 0.5 } })");
    auto& buy = Named<Button>("Buy");
    buy.OnClick().Add([this] { ++Clicks; });

    // A press that starts too early doesn't click, even if it is released after the wait is over.
    // The second round shows that the wait starts again when the button comes back.
    for (int expected : {1, 2})
    {
        Tap();
        Press({0, 0});
        RunFrames(30);
        Release({0, 0});
        EXPECT_EQ(Clicks, expected - 1);

        Tap();
        EXPECT_EQ(Clicks, expected);
        buy.Node().SetActive(false);
        buy.Node().SetActive(true);
    }
}

TEST_F(Controls, AGroupKeepsOneToggleTickedUnlessItAllowsNone)
{
    Show(R"({ "name": "Tabs", "ToggleGroup": {}, "children": [
                { "name": "A", "rect": { "w": 100, "x": -100 }, "Image": { "hits": true }, "Toggle": { "group": "@Tabs" } },
                { "name": "B", "rect": { "w": 100 }, "Image": { "hits": true }, "Toggle": { "group": "@Tabs" } }] })");
    std::string told;
    for (std::string name : {"A", "B"})
        Named<Toggle>(name).OnValueChanged().Add([&told, name](bool value) { told += name + (value ? "+" : "-"); });

    // The frame lets the group tick A by itself. The first tap then moves the tick to B, and the
    // second can't take it away.
    RunFrames(1);
    Tap();
    Tap();
    EXPECT_EQ(std::exchange(told, ""), "A+A-B+");

    Named<Toggle>("A").SetValueWithoutEvent(true);
    EXPECT_FALSE(Named<Toggle>("B").Value());
    Named<ToggleGroup>("Tabs").AllowsNone = true;
    Tap({-100, 0});
    EXPECT_EQ(told, "A-");
}

TEST_F(Controls, ASliderFollowsTheFingerInWholeSteps)
{
    Show(R"({ "name": "Slider", "rect": { "w": 400, "h": 88 }, "Image": { "hits": true },
              "Slider": { "min": 10, "max": 20, "value": 10, "wholeNumbers": true, "fill": "@Fill", "handle": "@Handle" },
              "children": [{ "name": "Fill" }, { "name": "Handle", "rect": { "w": 80 } }] })");
    std::vector<float> told;
    Named<Slider>("Slider").OnValueChanged().Add([&](float value) { told.push_back(value); });

    // (200 - 75) / 400 = 0.3125 of the way from 10 to 20 is 13.1, so 13, and the fill takes 0.3 x
    // 400 = 120 units.
    Tap({-75, 0});
    EXPECT_NEAR(Named("Fill").Size().x, 120, 0.01);

    // taken by its rim, the handle doesn't jump
    Press({-45, 0});
    // The handle's centre is at -80, and the finger holds it 35 to the right. At -30 the value is
    // still 13, with no event; at 35 the centre is at 0, halfway, which is 15. The release far
    // outside stops at 20.
    Move({-30, 0});
    Move({35, 0});
    Release({900, 0});
    EXPECT_EQ(told, (std::vector<float>{13, 15, 20}));
}

TEST_F(Controls, AListGlidesOnUntilAPressThatClicksNothing)
{
    auto& list = ShowList();
    Press({0, 0});
    Move({0, 20});
    Move({0, 60});
    Release({0, 100});
    const double released = OffsetOf(list);
    RunFrames(5);
    EXPECT_GT(OffsetOf(list), released + 20);

    // The press that stops the list is used up by that and mustn't click the button.
    Tap();
    const double stopped = OffsetOf(list);
    RunFrames(5);
    EXPECT_EQ(OffsetOf(list), stopped);
    EXPECT_EQ(Clicks, 0);
    Tap();
    EXPECT_EQ(Clicks, 1);
}

TEST_F(Controls, AListSpringsBackAndFollowsWheelAndScrollbar)
{
    auto& list = ShowList();
    Press({0, 0});
    // The first move starts the drag, so the pull past the top counts from here: 220 - 20 = 200
    // units, damped for a view of 400.
    Move({0, -20});
    Move({0, -220});
    EXPECT_NEAR(OffsetOf(list), -RubberDelta(200, 400), 0.01);
    Release({0, -220});
    RunFrames(60);
    EXPECT_NEAR(list.NormalizedPosition(RectAxis::Vertical), 1, 1e-4);

    Queue(InputKind::MouseMoved, {0, 0});
    Input::Queue({.Kind = InputKind::Wheel, .Steps = {0, -1}});
    RunFrames(1);
    // One wheel step is 120 of the 600 units: 1 - 120 / 600 = 0.8.
    EXPECT_NEAR(Named<Scrollbar>("Bar").Value(), 0.8, 1e-4);

    Tap({190, -195});
    EXPECT_NEAR(OffsetOf(list), 600, 0.01);

    // what fits stays at the top
    Named("Rows").SetSizeDelta({0, 300});
    RunFrames(1);
    EXPECT_NEAR(OffsetOf(list), 0, 0.01);
    EXPECT_FALSE(Named("Bar").Node().IsActive());
}

}
