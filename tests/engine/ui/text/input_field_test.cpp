/*
 * Tests a text field through queued touches, keys and characters, as a player would use it. The
 * fixture's listeners write every event into Trace, so a test can compare which events came and in
 * what order. PlainField is a second, much simpler editor with the same rules; a long random run
 * feeds both and expects the same text after each step. The other tests cover how editing ends,
 * text set by code, scrolling to the caret and a field destroyed by its own listener.
 */
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/scene/copying.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/pointers.h"
#include "tests/engine/ui/text/text_test.h"

#include <random>

using namespace Lib::Engine;

namespace
{

// The label is inset by 20 on both sides of 400, which leaves it 360 wide. The scrolling test
// counts on this.
constexpr auto blueprint = R"({
    "rect": { "w": 400, "h": 88 }, "Image": { "hits": true }, "InputField": { "label": "@Text", "placeholder": "@Hint" },
    "children": [
        { "name": "Text", "rect": { "left": 20, "right": 20 }, "TextLabel": { "align": "MiddleLeft" } },
        { "name": "Hint", "TextLabel": "Name" }]
})";

class TextField : public TextTest
{
protected:
    TextField() : TextTest(Sources{{"Field.blueprint", blueprint}})
    {
        LeaveOutDrawing(true);
        Pointers::Start();
        auto& node = Instantiate(*Content->Load<SceneNode>("Field"), Root.Get());
        Entry = node.FindComponent<InputField>();
        Label = node.FindComponentBelow<TextLabel>();

        // Builds a listener that adds one entry such as "changed(ab) ". The space behind each
        // entry is part of what the tests expect.
        auto note = [this](std::string what) {
            return [this, what](const std::string& text) { Trace += what + "(" + text + ") "; };
        };
        Entry->OnSelected().Add(note("select"));
        Entry->OnValueChanged().Add(note("changed"));
        Entry->OnEndEdit().Add(note("end"));
        Entry->OnDeselected().Add(note("deselect"));
    }

    // Begin and end get a frame each. The default place is in the field but to the right of a
    // short text, so the caret lands behind the last character.
    static void Tap(Vector2 position = {1100, 540})
    {
        for (auto kind : {InputKind::TouchBegan, InputKind::TouchEnded})
        {
            Input::Queue({.Kind = kind, .Position = position});
            RunFrame(0);
        }
    }

    // The held key goes down first and up last, so it is down for the whole press of the other
    // one. All of it is queued for a single frame.
    static void Press(Key key, Key held = Key::None)
    {
        if (held != Key::None)
            Input::Queue({.Kind = InputKind::KeyDown, .Key = held});
        Input::Queue({.Kind = InputKind::KeyDown, .Key = key});
        Input::Queue({.Kind = InputKind::KeyUp, .Key = key});
        Input::Queue({.Kind = InputKind::KeyUp, .Key = held});
        RunFrame(0);
    }

    static void Type(std::string_view text)
    {
        Input::QueueText(text);
        RunFrame(0);
    }

    Ref<InputField> Entry;
    Ref<TextLabel> Label;
    std::string Trace;
};

// The same rules on three texts: what stands before the selection, in it, and behind it.
struct PlainField
{
    static constexpr std::size_t Limit = 8;

    // The three parts always make up the whole text. The caret is at the left end of Selected if
    // IsCaretFirst is set, else at its right end; with nothing selected both are the same place.
    // Each element is one character, so an emoji counts once towards the limit.
    std::u32string Before, Selected, Behind, Clipboard;
    bool IsCaretFirst = false;

    std::string Text() const { return ToUtf8(Before + Selected + Behind); }

    void Type(char32_t character)
    {
        // What is selected does not count, as the new character would replace it: with 8
        // characters and one selected, 7 remain and there is room. A refused character leaves the
        // selection alone.
        if (character == 'x' || Before.size() + Behind.size() >= Limit)
            return;
        Selected.clear();
        Before += Before.empty() ? ToUpper(character) : character;
    }

    // Moves one character over the border between two neighbours, from the end of the left part to
    // the start of the right one. An empty part gives nothing, which is how the caret stops at the
    // ends of the text.
    static void TakeLast(std::u32string& from, std::u32string& to)
    {
        if (!from.empty())
            to.insert(0, 1, from.back()), from.pop_back();
    }

    static void TakeFirst(std::u32string& from, std::u32string& to)
    {
        if (!from.empty())
            to += from.front(), from.erase(0, 1);
    }

    void Step(bool isLeft, bool selects)
    {
        // With nothing selected, the direction decides which end the caret will hold. With a
        // selection and no shift, the step only drops it towards that side and moves no further.
        if (Selected.empty())
            IsCaretFirst = isLeft;
        else if (!selects)
            return Drop(isLeft);

        // From "Ab" before and "c" behind, a selecting step left makes "A", "b", "c" with the
        // caret first. A selecting step right then gives the "b" back to Before. Without
        // selecting, the character is taken the same way and dropped at once.
        if (IsCaretFirst)
            isLeft ? TakeLast(Before, Selected) : TakeFirst(Selected, Before);
        else
            isLeft ? TakeLast(Selected, Behind) : TakeFirst(Behind, Selected);
        if (!selects)
            Drop(isLeft);
    }

    // The caret ends up on the side given: going left, the selected text falls behind it, going
    // right, before it.
    void Drop(bool isLeft)
    {
        const auto text = std::exchange(Selected, {});
        isLeft ? Behind.insert(0, text) : Before.append(text);
    }

    void Press(Key key, bool selects)
    {
        if (key == Key::Backspace || key == Key::Delete)
        {
            // With nothing selected, one character is selected in the key's direction and then
            // cleared. At the end of the text there is none to take and nothing changes.
            if (Selected.empty())
                Step(key == Key::Backspace, true);
            return Selected.clear();
        }
        // Twice the limit is more than enough steps to reach either end, including one spent on
        // dropping a selection. Steps beyond the end do nothing.
        for (auto steps = key == Key::Home || key == Key::End ? 2 * Limit : 1; steps > 0; --steps)
            Step(key == Key::Left || key == Key::Home, selects);
    }

    void Command(Key key)
    {
        // Home and then a selecting End leave the caret behind the text.
        if (key == Key::A)
            Press(Key::Home, false), Press(Key::End, true);
        // Without a selection the clipboard keeps what it had.
        if ((key == Key::C || key == Key::X) && !Selected.empty())
            Clipboard = Selected;
        if (key == Key::X)
            Selected.clear();
        // Each character passes the rules by itself. "ёx ж" pasted into an empty field becomes "Ё
        // ж": the first is raised, the x refused. The first one accepted replaces the selection.
        if (key == Key::V)
            for (auto character : Clipboard)
                Type(character);
    }
};

}

// A character that comes while control is held belongs to a command and is dropped. With the right
// Alt held as well it is real input, as keyboards with AltGr type "@" that way.
TEST_F(TextField, TheLetterOfACommandIsNotTyped)
{
    const struct
    {
        std::vector<Key> Held;
        char32_t Character;
        const char* Text;
    } cases[] = {{{Key::LeftControl}, U'ф', "ab"}, {{Key::LeftControl, Key::RightAlt}, U'@', "ab@"}};

    Tap();
    Type("ab");
    for (auto& c : cases)
    {
        for (auto key : c.Held)
            Input::Queue({.Kind = InputKind::KeyDown, .Key = key});
        Input::Queue({.Kind = InputKind::Character, .Character = c.Character});
        for (auto key : c.Held)
            Input::Queue({.Kind = InputKind::KeyUp, .Key = key});
        RunFrame(0);
        EXPECT_EQ(Entry->Content(), c.Text);
    }
}

TEST_F(TextField, EditsAsAPlainModelDoes)
{
    Entry->SetCharacterLimit(PlainField::Limit);
    // A validator answers the character to insert, and zero refuses it. This one and the next
    // repeat the rules in PlainField::Type.
    Entry->AddValidator([](std::u32string_view, int, char32_t c) { return c == 'x' ? 0 : c; });
    Entry->AddValidator([](std::u32string_view, int index, char32_t c) { return index == 0 ? ToUpper(c) : c; });
    PlainField model;
    model.Clipboard = U"ёx ж";
    // The field turns the line break into a space when pasting, so the model's clipboard holds the
    // space from the start.
    Device::WriteClipboard("ёx\nж");
    Tap();

    std::mt19937 random(3);
    // Left is listed twice among the keys below, which makes it twice as likely and keeps the
    // caret moving inside the text.
    auto pick = [&](auto... choices) { return std::array{choices...}[random() % sizeof...(choices)]; };
    for (int step = 0; step < 4000; ++step)
    {
        const auto before = model.Text();
        Trace.clear();
        if (const auto kind = random() % 8; kind < 3)
        {
            const auto character = pick(U'a', U'x', U'я', U'<', U'b', U'>', U' ', U'🙂');
            model.Type(character);
            Type(ToUtf8({&character, 1}));
        }
        else if (kind < 7)
        {
            const auto key = pick(Key::Left, Key::Left, Key::Right, Key::Home, Key::End, Key::Backspace, Key::Delete);
            const bool selects = random() % 2;
            model.Press(key, selects);
            Press(key, selects ? Key::LeftShift : Key::None);
        }
        else
        {
            const auto key = pick(Key::A, Key::C, Key::X, Key::V);
            model.Command(key);
            Press(key, Key::LeftControl);
        }
        ASSERT_EQ(Entry->Content(), model.Text()) << "step " << step;
        // One event for each step that changes the text, also for a paste of several characters,
        // and none if the text ends up the same.
        ASSERT_EQ(Trace, model.Text() == before ? "" : "changed(" + model.Text() + ") ");
        ASSERT_EQ(Trim(Label->ShownText()), Trim(model.Text())) << "it shows no tags";
        ASSERT_EQ(Entry->Placeholder()->IsEnabled(), model.Text().empty());
    }
}

// Each case starts with "a", types "b" and ends the editing in another way. Escape goes back to
// "a" and so reports a change first. A character queued just before the tap elsewhere still gets
// in ahead of the end. Switching the field off ends the editing without events, and switching it
// on again does not resume it.
TEST_F(TextField, EditingEndsOnce)
{
    auto& other = AddPart<TextLabel>({100, 100});
    other.SetTakesHits(true);
    RectOf(other).SetAnchoredPosition({0, 300});
    other.Node().AddComponent<Button>()->OnClick().Add([&] { Trace += "click "; });

    const std::pair<std::function<void()>, const char*> cases[] = {
        {[] { Press(Key::Enter), Press(Key::Enter); }, "end(ab) deselect(ab) "},
        {[] { Press(Key::Escape); }, "changed(a) end(a) deselect(a) "},
        {[] { Tap({10, 10}); }, "end(ab) deselect(ab) "},
        {[] { Input::QueueText("c"), Tap({960, 840}); }, "changed(abc) end(abc) deselect(abc) click "},
        {[&] { Entry->SetInteractable(false), Entry->SetInteractable(true); }, ""},
        {[&] { Entry->SetEnabled(false), Entry->SetEnabled(true); }, ""},
        {[&] { Entry->Node().SetActive(false), Entry->Node().SetActive(true); }, ""},
    };
    for (auto& [end, events] : cases)
    {
        Entry->SetContent("a");
        // Setting the text may raise an event of its own, so the trace is cleared after it.
        Trace.clear();
        Tap();
        Type("b");
        end();
        EXPECT_FALSE(Input::WentDown(Key::Escape)) << "the back chain must not get it";
        EXPECT_FALSE(Input::IsEnteringText());
        // Nobody is editing any more, so this must leave no entry in the trace.
        Type("z");
        EXPECT_EQ(Trace, std::string("select(a) changed(ab) ") + events);
    }
}

TEST_F(TextField, CodeSetsTextPastTheRulesAlsoFromInsideItsEvent)
{
    Entry->SetCharacterLimit(4);
    Entry->AddValidator([](std::u32string_view, int, char32_t) { return U'\0'; });
    // This listener sets the text from inside the event. " Wolfsbane" is reported, then the
    // trimmed text; trimming that one changes nothing, so no third event comes and the calls end.
    // Setting "Wolfsbane" once more from outside is silent for the same reason.
    Entry->OnValueChanged().Add([&](const std::string& text) { Entry->SetContent(Trim(text)); });
    Entry->SetContent(" Wolfsbane");
    Entry->SetContent("Wolfsbane");
    EXPECT_EQ(Trace, "changed( Wolfsbane) changed(Wolfsbane) ");
}

TEST_F(TextField, ScrollsToItsCaretWhichAPressPlaces)
{
    // 40 digits of 18.56 units in a label from 780 to 1140
    Entry->SetContent("0123456789012345678901234567890123456789");
    // Two digits' widths from the label's left edge is the border between "1" and "2", so the "a"
    // goes in there.
    Tap({780 + 2 * 18.56f, 540});
    Type("a");
    EXPECT_TRUE(Entry->Content().starts_with("01a2"));

    // The text is about twice as wide as the label, so it has to scroll to show the caret at the
    // end. No vertex may then stand out past 180, half the label's width.
    Press(Key::End);
    for (auto& vertex : Label->CurrentMesh().Vertices())
        ASSERT_LE(std::abs(vertex.Position.x), 180);
    // Now the scrolled text ends near the right edge, and a press about one digit before it must
    // count the scroll in to land between "8" and "9".
    Tap({1140 - 3 - 18.56f, 540});
    Type("b");
    EXPECT_TRUE(Entry->Content().ends_with("8b9")) << Entry->Content();
}

// The field is gone after the first character's event. The "b" from the same input must reach
// nothing, no end or deselect follows, and text entry is switched off all the same.
TEST_F(TextField, AListenerMayDestroyIt)
{
    Entry->OnValueChanged().Add([&](const std::string&) { DestroyNow(Entry->Node()); });
    Tap();
    Type("ab");
    EXPECT_EQ(Trace, "select() changed(a) ");
    EXPECT_FALSE(Input::IsEnteringText());
    EXPECT_EQ(Log.Lines(), std::vector<std::string>());
}
