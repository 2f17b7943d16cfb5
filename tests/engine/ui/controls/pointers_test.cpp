/*
 * Checks which pointer events reach which nodes, and in what order. Small components write the
 * events they get into a shared trace, and then run a reaction that the test may have registered
 * under the same entry. A case shows the nodes, plays its input and looks at the trace or at a
 * count kept by a reaction. Trace and reactions outlive a case, so they are cleared or set anew
 * for the next one.
 */
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_behaviour.h"
#include "tests/engine/ui/controls/touched_canvas.h"

namespace Lib::Engine
{

namespace
{

std::string trace;
std::map<std::string, std::function<void(PointerEvent&)>> reactions; // by entry, as "Key.down"

class Noting : public SceneBehaviour
{
protected:
    void Note(const char* what, PointerEvent& event)
    {
        const auto entry = Name() + "." + what;
        // Written before the reaction runs, so the entry stays even if the reaction throws.
        // Nothing follows the reaction, because it may destroy this node.
        trace += (trace.empty() ? "" : " ") + entry;
        if (reactions.contains(entry))
            reactions[entry](event);
    }
};

class NotesTaps final : public Noting, public IPressHandler, public IClickHandler
{
public:
    void OnPointerDown(PointerEvent& event) override { Note("down", event); }
    void OnPointerUp(PointerEvent& event) override { Note("up", event); }
    void OnPointerClick(PointerEvent& event) override { Note("click", event); }

    static void Describe(TypeBuilder<NotesTaps>& type) { type.Define<SceneBehaviour>({}); }
};

class NotesDrags final : public Noting, public IDragHandler
{
public:
    void OnPotentialDrag(PointerEvent& event) override { Note("may", event); }
    void OnBeginDrag(PointerEvent& event) override { Note("begin", event); }
    void OnDrag(PointerEvent& event) override { Note("drag", event); }
    void OnEndDrag(PointerEvent& event) override { Note("end", event); }

    static void Describe(TypeBuilder<NotesDrags>& type) { type.Define<SceneBehaviour>({}); }
};

// A key in a list, a stick to the right of it, and a plain key to the left.
constexpr auto screen = R"(
    { "name": "List", "rect": { "w": 400, "h": 400 }, "NotesDrags": {}, "children": [
        { "name": "Key", "rect": { "w": 200, "h": 200 }, "NotesTaps": {}, "children": [{ "Image": { "hits": true } }] }] },
    { "name": "Stick", "rect": { "x": 500, "w": 200, "h": 200 }, "Image": { "hits": true },
      "NotesTaps": {}, "NotesDrags": {} },
    { "name": "Buy", "rect": { "x": -500, "w": 200, "h": 200 }, "Image": { "hits": true }, "NotesTaps": {} })";

// A movement of 13 units is still a tap and one of 14 is a drag, so up is just enough. Moved by
// far, a finger has left a control that reaches 100 units from its middle.
constexpr Vector2 key{0, 0}, stick{500, 0}, buy{-500, 0}, up{0, 14}, far{0, 300};

class PointerEvents : public TouchedCanvasTest
{
protected:
    PointerEvents()
    {
        // The base constructor has sealed the types already, so they are sealed again after these
        // two.
        Types().Add<NotesTaps>();
        Types().Add<NotesDrags>();
        Types().Seal();
    }

    static SceneNode& NodeOf(std::string_view name) { return Named(name).Node(); }

    static void Swipe(Vector2 from, Vector2 way)
    {
        Press(from);
        Move(from + way);
        Release(from + way);
    }
};

}

TEST_F(PointerEvents, ComeInTheirOrder)
{
    // In a drag from a button the key hears up once the list takes over, and no click follows. The
    // stick handles both presses and drags, so it keeps its press and is clicked at the end.
    const struct
    {
        const char* Name;
        std::function<void()> Input;
        const char* Trace;
    } cases[] = {
        {"a tap shorter than a frame", [] { Tap(key); }, "Key.down List.may Key.up Key.click"},
        {"a shaky tap", [] { Swipe(key, {0, 13}); }, "Key.down List.may Key.up Key.click"},
        {"released beside it", [] { Swipe(buy, far); }, "Buy.down Buy.up"},
        {"a drag from a button", [] { Swipe(key, up); }, "Key.down List.may List.begin Key.up List.drag List.end"},
        {"an aimed shot", [] { Swipe(stick, up); },
         "Stick.down Stick.may Stick.begin Stick.drag Stick.up Stick.click Stick.end"},
        {"handed on",
         [] {
             // Key has no drag handler, so the drag goes to the list above it. The stick gets its
             // up, but no click and no end.
             reactions["Stick.begin"] = [](PointerEvent& event) { event.DragTarget = &NodeOf("Key"); };
             Swipe(stick, up);
         },
         "Stick.down Stick.may Stick.begin Stick.drag List.may List.begin Stick.up List.end"},
        {"two fingers on one control",
         [] {
             Press(buy, 1);
             Tap(buy);
             Release(buy, 1);
         },
         "Buy.down Buy.up Buy.click"},
        {"two fingers on two",
         [] {
             // The finger is released 300 units away without a move before. The drag still begins
             // and ends, and there is no click.
             Press(stick, 1);
             Tap(buy);
             Release(stick + far, 1);
         },
         "Stick.down Stick.may Buy.down Buy.up Buy.click Stick.begin Stick.drag Stick.up Stick.end"},
        {"cancelled",
         [] {
             Press(stick);
             Move(stick + up);
             // A cancelled touch closes what it began with up and end, but clicks nothing.
             Act(InputKind::TouchCancelled);
         },
         "Stick.down Stick.may Stick.begin Stick.drag Stick.up Stick.end"},
        {"the focus is lost",
         [] {
             Press(buy);
             Act(InputKind::FocusLost);
             Release(buy);
         },
         "Buy.down Buy.up"},
        {"switched off and on",
         [] {
             Press(stick);
             // Going inactive drops the press, so neither up nor end follows, although the node is
             // back before the release.
             NodeOf("Stick").SetActive(false);
             NodeOf("Stick").SetActive(true);
             Release(stick + up);
         },
         "Stick.down Stick.may"},
        {"destroyed by its own handler",
         [] {
             // The list goes while its drag is starting, so neither drag nor end may reach it. The
             // tap afterwards shows that input still works.
             reactions["Key.up"] = [](PointerEvent&) { DestroyNow(NodeOf("List")); };
             Swipe(key, up);
             Tap(buy);
         },
         "Key.down List.may List.begin Key.up Buy.down Buy.up Buy.click"},
        {"lifted above a veil while it is pressed",
         [] {
             Press(buy);
             // The stick is about to fill its parent as the last sibling and so to cover Buy. A
             // canvas of its own with order 1 keeps Buy on top, and the release still finds it.
             auto canvas = NodeOf("Buy").AddComponent<Canvas>();
             canvas->OverridesSorting = true;
             canvas->SortingOrder = 1;
             NodeOf("Buy").AddComponent<GraphicRaycaster>();
             Named("Stick").FillParent();
             NodeOf("Stick").SetSiblingIndex(2);
             Release(buy);
         },
         "Buy.down Buy.up Buy.click"},
        {"a handler throws",
         [this] {
             reactions["Buy.down"] = [](PointerEvent&) { throw InvalidOperationError("no"); };
             ++ExpectedLogLines;
             Tap(buy);
         },
         "Buy.down Buy.up Buy.click"},
    };
    for (auto& c : cases)
    {
        Show(screen);
        trace.clear();
        c.Input();
        EXPECT_EQ(trace, c.Trace) << c.Name;
        reactions.clear();
        // A pause long enough that the next case's first tap isn't taken for the second half of a
        // double tap.
        RunFrames(20);
    }
}

TEST_F(PointerEvents, ADoubleTapClicksNothingThatItHasUncovered)
{
    // The tapped window hides itself and uncovers Buy. A second tap after 10 frames clicks nothing
    // there; after 20 it counts, as does one 90 units aside. Two quick taps on Buy itself both
    // count.
    const struct
    {
        const char* Name;
        const char* Tapped; // goes off with its click, unless it is the lower one
        int FramesBetween;
        Vector2 SecondPlace;
        int ClicksBelow;
    } cases[] = {
        {"a double tap", "Window", 10, {20, 20}, 0},
        {"a tap that was waited with", "Window", 20, {20, 20}, 1},
        {"a tap beside it", "Window", 0, {90, 0}, 1},
        {"two quick taps on one thing", "Buy", 0, {20, 20}, 2},
    };
    for (auto& c : cases)
    {
        Show(R"({ "name": "Buy", "rect": { "w": 400, "h": 400 }, "Image": { "hits": true }, "NotesTaps": {} },
                { "name": "Window", "rect": { "w": 400, "h": 400 }, "Image": { "hits": true }, "NotesTaps": {} })");
        NodeOf("Window").SetActive(c.Tapped == std::string("Window"));
        int clicks = 0;
        reactions["Window.click"] = [](PointerEvent&) { NodeOf("Window").SetActive(false); };
        reactions["Buy.click"] = [&](PointerEvent&) { ++clicks; };

        Tap();
        RunFrames(c.FramesBetween);
        Tap(c.SecondPlace);
        EXPECT_EQ(clicks, c.ClicksBelow) << c.Name;
        RunFrames(20);
    }
    // The reactions refer to a counter that lives inside the loop, so they mustn't stay behind.
    reactions.clear();
}

}
