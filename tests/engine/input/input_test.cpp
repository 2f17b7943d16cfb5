/*
 * Checks how Input turns queued events into the state that a frame reads. Frame queues events and
 * reads the queue once, which stands for one frame, and Read puts keys, mouse button and touches
 * into one text to compare. Input is shared static state, so each test resets it before its first
 * events. The last two tests cover text entry, which takes the keys for itself, and the names that
 * the content gives to keys.
 */
#include "engine/assets/register_types.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/input/input_map.h"
#include "engine/input/register_types.h"
#include "engine/scene/register_types.h"
#include "engine/scene/start_content.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace Lib::Engine;
using enum InputKind;

namespace
{

InputEvent Down(Key key) { return {.Kind = KeyDown, .Key = key}; }
InputEvent Again(Key key) { return {.Kind = KeyDown, .Key = key, .IsRepeat = true}; }
InputEvent Up(Key key) { return {.Kind = KeyUp, .Key = key}; }
InputEvent Finger(InputKind kind, int finger, float x) { return {.Kind = kind, .Finger = finger, .Position = {x, 0}}; }

// Reads the queue even without events, since that is what ends the "down" and "up" of the frame
// before.
void Frame(const std::vector<InputEvent>& events)
{
    for (auto& event : events)
        Input::Queue(event);
    Input::ReadQueue();
}

// What a frame reads of the key W, the left button and the touches, as "id phase x+delta".
std::string Read()
{
    std::string text;
    // Adds nothing for a button at rest. In the frame of a press both "down" and "held" are true.
    auto add = [&](std::string_view name, auto button) {
        if (Input::WentDown(button) || Input::IsHeld(button) || Input::WentUp(button))
            text += fmt::format("{}{}{}{}; ", name, Input::WentDown(button) ? " down" : "",
                                Input::IsHeld(button) ? " held" : "", Input::WentUp(button) ? " up" : "");
    };
    add("W", Key::W);
    add("mouse", MouseButton::Left);

    // Indexed by the phase's value, so the order must match that of the enumeration.
    constexpr const char* phases[] = {"began", "moved", "held", "ended", "cancelled"};
    for (auto& touch : Input::Touches())
        text +=
            fmt::format("{} {} {}{:+}; ", touch.FingerId, phases[int(touch.Phase)], touch.Position.x, touch.Delta.x);
    // Cuts the last "; ". For an empty text size() - 2 wraps round to a huge count, which substr
    // limits to the end, so the result is empty too.
    return text.substr(0, text.size() - 2);
}

}

TEST(Input, FramesReadWhatWasQueued)
{
    struct Step
    {
        std::vector<InputEvent> Events;
        const char* Expected;
    };
    // A key may go down and up in one frame, but a touch that begins shows only that, and the rest
    // waits for the next frame. So the flick is "began 10+0" and then "ended 50+40", as 50 - 10 =
    // 40. Moves within a frame are joined: 10 to 12 to 15 gives +5. Touches get small ids of their
    // own: the second tap is 1 because 0 is still in use, and finger 7 takes 0 once finger 9 has
    // left it. After the focus is lost, repeats and moves count for nothing.
    const struct
    {
        const char* What;
        std::vector<Step> Frames;
    } cases[] = {
        {"a held key repeats",
         {{{Down(Key::W)}, "W down held"}, {{Again(Key::W)}, "W held"}, {{Up(Key::W)}, "W up"}, {{}, ""}}},
        {"presses within a frame",
         {{{Down(Key::W), Up(Key::W), {MouseDown}, {MouseUp}}, "W down up; mouse down up"}, {{}, ""}}},
        {"releases without a press", {{{Up(Key::W), {MouseUp}, Finger(TouchEnded, 5, 0)}, ""}}},
        {"a drag",
         {{{Finger(TouchBegan, 77, 10)}, "0 began 10+0"},
          {{Finger(TouchMoved, 77, 12), Finger(TouchMoved, 77, 15)}, "0 moved 15+5"},
          {{}, "0 held 15+0"},
          {{Finger(TouchEnded, 77, 14)}, "0 ended 14-1"},
          {{}, ""}}},
        {"a flick within a frame",
         {{{Finger(TouchBegan, 1, 10), Finger(TouchMoved, 1, 30), Finger(TouchEnded, 1, 50)}, "0 began 10+0"},
          {{}, "0 ended 50+40"},
          {{}, ""}}},
        {"two taps within a frame",
         {{{Finger(TouchBegan, 1, 10), Finger(TouchEnded, 1, 10), Finger(TouchBegan, 1, 20), Finger(TouchEnded, 1, 20)},
           "0 began 10+0"},
          {{}, "0 ended 10+0; 1 began 20+0"},
          {{}, "1 ended 20+0"}}},
        {"ids stay, and free ones are taken again",
         {{{Finger(TouchBegan, 9, 1), Finger(TouchBegan, 8, 2)}, "0 began 1+0; 1 began 2+0"},
          {{Finger(TouchEnded, 9, 1)}, "0 ended 1+0; 1 held 2+0"},
          {{Finger(TouchBegan, 7, 3)}, "1 held 2+0; 0 began 3+0"}}},
        {"the focus goes",
         {{{Down(Key::W), {MouseDown}, Finger(TouchBegan, 1, 5)}, "W down held; mouse down held; 0 began 5+0"},
          {{Finger(TouchBegan, 2, 6), {FocusLost}}, "W up; mouse up; 0 cancelled 5+0; 1 began 6+0"},
          {{Again(Key::W), Finger(TouchMoved, 1, 9)}, "1 cancelled 6+0"},
          {{}, ""}}},
    };
    for (auto& c : cases)
    {
        Input::Reset();
        for (auto& step : c.Frames)
        {
            Frame(step.Events);
            EXPECT_EQ(Read(), step.Expected) << c.What << ", frame " << &step - c.Frames.data();
        }
    }
}

TEST(Input, TheEleventhFingerIsIgnored)
{
    Input::Reset();
    for (int finger = 0; finger < 11; ++finger)
        Input::Queue(Finger(TouchBegan, 100 + finger, 0));
    Input::ReadQueue();
    // Ten touches at most, with ids 0 to 9. The eleventh leaves no event either, so the last one
    // belongs to id 9.
    EXPECT_EQ(Input::Touches().size(), 10u);
    EXPECT_EQ(Input::Events().back().Finger, 9);
}

TEST(Input, ATextEntryTakesTheKeysAndLeavesTheMouse)
{
    Input::Reset();
    Frame({Down(Key::W)});
    {
        // Takes the keys for as long as it lives, here until the end of the block.
        TextEntry entry;
        Input::QueueText("Ж");
        Frame({Down(Key::LeftControl), Down(Key::V), Up(Key::LeftControl), {MouseDown}, Down(Key::Escape)});

        // W was held when the entry began, so the game sees it released; the mouse passes through
        // as usual.
        EXPECT_EQ(Read(), "W up; mouse down held");
        EXPECT_FALSE(Input::WentDown(Key::Escape));
        EXPECT_EQ(Input::Events().size(), 1u);
        // The character, control down, V, control up and Escape, in this order. Each event keeps
        // the state of the control key at its own time, so V at index 2 has it and Escape at index
        // 4 does not.
        ASSERT_EQ(entry.Events().size(), 5u);
        EXPECT_EQ(entry.Events()[0].Character, U'Ж');
        EXPECT_TRUE(entry.Events()[2].IsControlHeld);
        EXPECT_FALSE(entry.Events()[4].IsControlHeld);
    }

    // the key that ended the entry must not close its window as well
    Frame({Again(Key::Escape), Up(Key::Escape)});
    // Escape went down inside the entry, so outside it neither the repeat nor the release counts.
    EXPECT_FALSE(Input::WentDown(Key::Escape) || Input::WentUp(Key::Escape));
    EXPECT_TRUE(Input::Events().empty());
}

TEST(Input, NamesStandForTheKeysOfTheContent)
{
    RegisterAssetTypes(Types());
    RegisterSceneTypes(Types());
    RegisterInputTypes(Types());
    Types().Seal();
    auto files = std::make_unique<MemoryFolder>();
    // Copies two files of the real content into memory, so the names below must agree with that
    // content.
    for (auto* path : {"Input.asset", "Project.asset"})
        files->Write(path, DiskFolder("content").Read(path));
    InputMap::Load(StartContent(std::move(files), FileForm::Source));

    Input::Reset();
    Frame({Down(Key::A), Down(Key::W), Down(Key::Up), Down(Key::RightShift)});
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
    // W and Up are both held and still give 1, not 2.
    EXPECT_EQ(Input::Axis("Vertical"), 1);
    EXPECT_TRUE(Input::WentDown("Maneuver"));
    EXPECT_FALSE(Input::IsHeld("Weapon"));

    Frame({Down(Key::Right)});
    // A is still held, so -1 and +1 cancel out.
    EXPECT_EQ(Input::Axis("Horizontal"), 0);
    EXPECT_THROW(Input::IsHeld("Jump"), ArgumentError);
    // Known as a button, as IsHeld above accepts it, but not as an axis; this throws like a name
    // that does not exist.
    EXPECT_THROW(Input::Axis("Weapon"), ArgumentError);
    StopContent();
}
