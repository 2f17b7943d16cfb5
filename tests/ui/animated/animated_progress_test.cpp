#include "engine/base/format.h"
#include "tests/ui/ui_test.h"
#include "ui/animated/animated_progress.h"
#include "ui/animated/progress_bars.h"

namespace Lib::Engine::UI
{

using ProgressTest = UiTest;
using State = AnimatedProgress::MinMaxCurrent;

TEST_F(ProgressTest, GoesOverAndEndsOnTheNextState)
{
    const struct
    {
        State From, To;
        int GoOvers;
        bool Overflows;
        const char* Steps; // what is shown first, then what the callback gets, and what is shown with it
    } cases[] = {
        {{0, 100, 20}, {0, 100, 70}, 0, false, "20/100 0.2|70/100: 70/100 0.7|"},
        {{0, 100, 80}, {100, 200, 130}, 1, false, "80/100 0.8|100/200: 0/100 0|130/200: 130/200 0.3|"},
        {{0, 100, 80}, {0, 100, 250}, 2, false, "80/100 0.8|100/100: 0/100 0|200/100: 0/100 0|250/100: 50/100 0.5|"},
        {{0, 100, 80}, {0, 100, 150}, 0, true, "80/100 0.8|150/100: 150/100 1 red|"},
        {{0, 10, 10}, {0, 10, 15}, 0, true, "10/10 1|15/10: 15/10 1 red|"},
        {{0, 0, 0}, {0, 0, 0}, 1, false, "0/0 0|0/0: 0/0 0|0/0: 0/0 0|"},
    };
    AddTypes();
    for (auto& c : cases)
        for (double frame : {Frame, 0.07})
        {
            auto& root = StartWith(R"("Slider": { "interactable": false }, "TextLabel": {},
                "AnimatedProgress": { "_text": "@", "_progressSlider": "@", "_overflowTextColor": "#ff0000" })");
            auto& progress = Part<AnimatedProgress>(root);
            auto& label = Part<TextLabel>(root);
            progress.Init(c.From, true, c.Overflows);
            std::string steps = Format("{0} {1}|", label.Caption(), Part<Slider>(root).Value());
            progress.Animate(
                c.To, [&](auto&, auto&) { return c.GoOvers; },
                [&](int value, int max) {
                    steps += Format("{0}/{1}: {2} {3}{4}|", value, max, label.Caption(), Part<Slider>(root).Value(),
                                    label.GetColor().G == 0 ? " red" : "");
                });
            for (double time = 0; time < 4; time += frame)
                RunFrame(frame);
            EXPECT_EQ(steps, c.Steps);
        }
}

TEST_F(ProgressTest, AStateIsReadFromItsText)
{
    EXPECT_EQ(State::Parse(State{0, 100, 250}.ToString()), (State{0, 100, 250}));
    EXPECT_EQ(State::Parse("1 x -3 4"), (State{1, 0, -3}));
    EXPECT_EQ(State::Parse("1 2"), State{});
}

TEST_F(ProgressTest, ABarWithoutAMaximumIsEmptyAndRed)
{
    AddTypes();
    auto& root = StartWith(R"("Image": {}, "ColoredProgressBar": { "bar": "@" })");
    Part<BasicProgressBar>(root).Set(1, 2);
    EXPECT_EQ(Part<Image>(root).GetColor(), (Color{1, 1, 0, 1}));
    Part<BasicProgressBar>(root).Set(5, 0);
    EXPECT_EQ(Part<Image>(root).GetColor(), (Color{1, 0, 0, 1}));
}

}
