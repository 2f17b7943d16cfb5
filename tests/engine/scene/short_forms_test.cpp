/*
 * Checks the short JSON forms of node files: rectangles given by edge distances, components named
 * by key, templates with parameters and a slot, and the texts of faults. The fixture builds a
 * small in-memory folder in which one node under test sits inside a parent of fixed size. A test
 * then looks at the loaded node or at the list of faults from that build.
 */
#include "engine/assets/content_build.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/node_files.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/rect_transform.h"
#include "tests/engine/scene/recorder.h"

#include <fmt/format.h>

namespace Lib::Engine
{

namespace
{

class Signboard : public Component
{
public:
    std::string Words;
    int Size = 1;

    static void Describe(TypeBuilder<Signboard>& type)
    {
        // The main field takes a bare value, so "Sign": "old" sets Words.
        type.Define<Component>({FIELD(Words, .IsMain = true), FIELD(Size)});
        // A node with a sign gets a rectangle even if its file names none.
        type.Needs<RectTransform>();
        type.AlsoCalled("Sign");
    }
};

class Pointing : public Component
{
public:
    Ref<SceneNode> Target;

    static void Describe(TypeBuilder<Pointing>& type) { type.Define<Component>({FIELD(Target, .Required = true)}); }
};

// "text" fills two fields at once: nothing before the colon means the root itself, and Title is
// found by name although it lies inside Frame. "slot" names the node that receives the children
// added by a user of the template.
constexpr auto card = R"({
  "rect": { "w": 200, "h": 100 }, "Sign": { "Size": 5 },
  "params": { "text": [":Sign.Words", "Title:Sign.Words"], "width": "Frame.rect.w" }, "slot": "Body",
  "children": [{ "name": "Frame", "children": [{ "name": "Title", "Sign": "old" }, { "name": "Body" }] }] })";

class ShortFormsTest : public SceneTest
{
protected:
    ShortFormsTest()
    {
        Types().Add<Signboard>();
        Types().Add<Pointing>();
        Types().Seal();
    }

    // The node, as the child of one of 1000 x 600.
    SceneNode& Read(const std::string& node, const std::string& usedTemplate = card)
    {
        // The text of Card can be swapped, while Wide always builds on whatever Card is. The
        // returned node belongs to this build, so don't hold it across another call, which
        // replaces Built. Faulty nodes come through here too, so A has to load with a child even
        // then.
        _source.Files = {{"Card.blueprint", usedTemplate},
                         {"Wide.blueprint", R"({ "use": "Card", "width": 400, "params": { "size": ":Sign.Size" } })"},
                         {"A.blueprint", R"({ "rect": { "w": 1000, "h": 600 }, "children": [)" + node + "] }"}};
        Built = BuildContent(_source, _result, {.Trees = &_trees});
        return Built.Store->Load<SceneNode>("A")->Child(0);
    }

private:
    MemoryFolder _source, _result;
    NodeTreeReader _trees;

protected:
    ContentBuild Built;
};

// from the parent's bottom left corner
std::string TextOf(const RectTransform& rect)
{
    // World coordinates start at the parent's centre, so half of 1000 x 600 is added.
    const auto area = rect.WorldRect();
    // Indexed by the bits of OwnSize: 1 is the width, 2 the height, 3 both.
    const char* ownSizes[] = {"", ", own w", ", own h", ", own w h"};
    return fmt::format("{} {} {}x{}, pivot {} {}{}{}", area.X + 500, area.Y + 300, area.Width, area.Height,
                       rect.Pivot().x, rect.Pivot().y, ownSizes[std::to_underlying(rect.OwnSize())],
                       rect.IgnoresLayout() ? ", placed" : "");
}

}

TEST_F(ShortFormsTest, RectanglesAreDistancesFromTheEdges)
{
    // A distance from one edge moves the pivot there: right 10 and w 100 start at 1000 - 10 - 100
    // = 890, with pivot 1. Two edges stretch: 1000 - 10 - 30 = 960 wide. x and y shift from the
    // centre: 500 - 50 - 20 = 430. An inset fills in the edges that aren't given, so top 100 with
    // inset 8 leaves 600 - 100 - 8 = 492.
    const struct
    {
        // Over a template, members that aren't given stay: left 10 keeps the card's w of 200.
        // Giving both edges, or null for w, drops that width and stretches instead.
        const char *Node, *Rect;
    } cases[] = {
        {R"({})", "0 0 1000x600, pivot 0.5 0.5"},
        {R"({ "rect": { "left": 10, "w": 100 } })", "10 0 100x600, pivot 0 0.5, own w, placed"},
        {R"({ "rect": { "right": 10, "w": 100, "top": 20, "h": 50 } })", "890 530 100x50, pivot 1 1, own w h, placed"},
        {R"({ "rect": { "left": 10, "right": 30, "bottom": 5, "h": 50 } })", "10 5 960x50, pivot 0.5 0, own h, placed"},
        {R"({ "rect": { "w": 100, "h": 50 } })", "450 275 100x50, pivot 0.5 0.5, own w h"},
        {R"({ "rect": { "w": 100, "x": -20, "h": 50, "y": 30 } })", "430 305 100x50, pivot 0.5 0.5, own w h, placed"},
        {R"({ "rect": { "top": 100, "inset": 8 } })", "8 8 984x492, pivot 0.5 0.5, placed"},
        {R"({ "rect": { "w": "fit", "h": 50 } })", "500 275 0x50, pivot 0.5 0.5, own h"},
        {R"({ "rect": { "left": 10, "right": 30, "top": 0, "h": 50, "pivot": [1, 0] } })",
         "10 550 960x50, pivot 1 0, own h, placed"},
        {R"({ "use": "Card", "rect": { "left": 10, "h": 40 } })", "10 280 200x40, pivot 0 0.5, own w h, placed"},
        {R"({ "use": "Card", "rect": { "left": 10, "right": 10 } })", "10 250 980x100, pivot 0.5 0.5, own h, placed"},
        {R"({ "use": "Card", "rect": { "w": null } })", "0 250 1000x100, pivot 0.5 0.5, own h"},
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(TextOf(*FindRect(Read(c.Node))), c.Rect) << c.Node;
        EXPECT_EQ(Built.Faults, Events()) << c.Node;
    }
}

TEST_F(ShortFormsTest, ParametersAndSlotHoldThroughAnotherTemplate)
{
    // "text" belongs to Card and is reached through Wide, while "size" is defined by Wide. The
    // target leaves out the nodes between Wide and Added, which come from the template.
    auto& node = Read(R"({ "use": "Wide", "text": "new", "size": 7, "Pointing": { "Target": "@Wide/Added/Title" },
                           "children": [{ "name": "Added", "children": [{ "name": "Title" }] }] })");
    ASSERT_EQ(Built.Faults, Events());
    auto& frame = node.Child(0);
    // The three are the rectangle, the sign and the Pointing; setting words or size must not add a
    // second sign.
    EXPECT_EQ(node.Components().size(), 3u) << "the template's sign is the one that is set";
    EXPECT_EQ(node.FindComponent<Signboard>()->Words, "new");
    EXPECT_EQ(node.FindComponent<Signboard>()->Size, 7);
    EXPECT_EQ(frame.Child(0).FindComponent<Signboard>()->Words, "new");
    // 400 comes from the width that Wide passes on. The frame has no height of its own and
    // stretches over the 100 of the card.
    EXPECT_EQ(FindRect(frame)->Size(), Vector2(400, 100));
    EXPECT_EQ(PathOf(*node.FindComponent<Pointing>()->Target, &node), "Frame/Body/Added/Title");
}

TEST_F(ShortFormsTest, FaultsNameTheirPlace)
{
    // Places are given as the path in the file, but a required field left out is named by its
    // node, as in "Hand:Pointing.Target". "@Title" is ambiguous because the added child lands in
    // Body beside the card's own Title. Top alone is too little for a rectangle: it needs bottom
    // or h as well.
    const struct
    {
        const char *Node, *Fault;
    } cases[] = {
        {R"({ "Signbord": {} })", R"(children[0].Signbord: expected a member of nodes, a parameter or a class of )"
                                  R"(components, found "Signbord" (the nearest is "Signboard"))"},
        {R"({ "use": "Card", "txet": "" })", R"(children[0].txet: expected a member of nodes, a parameter or a class )"
                                             R"(of components, found "txet" (the nearest is "text"))"},
        {R"({ "use": "Cart" })", R"(children[0].use: expected a template, found "Cart" (the nearest is "Card"))"},
        {R"({ "use": "Card", "width": "wide" })", R"(children[0].width.w: expected 32-bit number, found "wide")"},
        {R"({ "use": "Card", "Pointing": { "Target": "@Card/Titel" } })",
         R"(children[0].Pointing.Target: expected a reference to SceneNode, found "@Card/Titel" )"
         R"((the nearest is "Title"))"},
        {R"({ "use": "Card", "Pointing": { "Target": "@Title" }, "children": [{ "name": "Title" }] })",
         R"(children[0].Pointing.Target: expected a reference to SceneNode, found "@Title", )"
         R"(which is both Card/Frame/Title and Card/Frame/Body/Title)"},
        {R"({ "name": "Hand", "Pointing": {} })",
         "Hand:Pointing.Target: expected a reference to SceneNode, found none"},
        {R"({ "rect": { "left": 1, "right": 1, "w": 1 } })",
         "children[0].rect: expected left and right, or w with at most one of left, right and x, found left, right, w"},
        {R"({ "rect": { "top": 1 } })",
         "children[0].rect: expected bottom and top, or h with at most one of bottom, top and y, found top"},
        {R"({ "rect": { "lfet": 1 } })",
         R"(children[0].rect.lfet: expected a member of rectangles, found "lfet" (the nearest is "left"))"},
        {R"({ "slot": "" })", "children[0].slot: expected it in the root of a template, found it in another node"},
    };
    for (auto& c : cases)
    {
        Read(c.Node);
        // Compares only the first fault. A build without faults yields an empty text, so the
        // comparison fails instead of reading from an empty list.
        EXPECT_EQ(Built.Faults.empty() ? "" : Built.Faults.front(), std::string("A.blueprint: ") + c.Fault);
    }

    // A fault inside a template names the place that uses it first, then the place in the
    // template.
    Read(R"({ "use": "Card" })", R"({ "params": { "text": "Nobody:Sign.Words" } })");
    EXPECT_EQ(Built.Faults.front(), "A.blueprint: children[0].use > Card.blueprint: params.text: expected the path of "
                                    "a node, found \"Nobody\"");
}

}
