/*
 * Gives lists of letters to the different list views and reads back which child showed what.
 * LetterView collects the letters it gets until it is torn down, so the text of a child tells
 * whether its view was kept, reused from the pool or left alone. The first test compares the
 * initializers directly, the others go through components and a scrolling list.
 */
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/text_label.h"
#include "tests/ui/ui_test.h"
#include "ui/lists/dynamic_list_view.h"
#include "ui/lists/fixed_list_initializers.h"
#include "ui/lists/initializable_list_adapter.h"

namespace Lib::Engine::UI::Collections
{

// Shows all letters that it has got since it left the pool.
struct LetterView final : SceneBehaviour, IInitializable<char>, Pooling::ITearDown
{
    std::string Got;

    // A zero letter, which the fixed lists give to views without an item, shows as an underscore.
    void Init(const char& letter) override { Got += letter ? letter : '_'; }
    // A view that returns to the pool forgets its letters, so a reused one can be told from one
    // that stayed.
    void TearDown() override { Got.clear(); }

    static void Describe(TypeBuilder<LetterView>& type) { type.Define<SceneBehaviour>({}); }
};

struct LetterList final : Zqa::InitializableListAdapter<char>
{
    static void Describe(TypeBuilder<LetterList>& type) { type.Define<ListAdapter>({}); }
};

namespace
{

struct Lists : UiTest
{
    // Instances of templates have to be registered one by one before a blueprint can name them.
    Lists() { AddTypes<LetterView, InitializableRef<char>, FixedElementListView<char>, LetterList>(); }

    SceneNode& Begin(const std::string& members)
    {
        return StartWith(members, {{"Letter.blueprint", R"({ "rect": { "h": 50 }, "LetterView": {} })"}});
    }

    static std::vector<char> Letters(std::string_view text) { return {text.begin(), text.end()}; }

    // Joins the children in their order with spaces. A dot is a child without a LetterView, such
    // as Line, and an empty view adds nothing but its space, which explains the double and
    // trailing spaces in the expected texts.
    static std::string Shown(SceneNode& node)
    {
        std::string text;
        for (auto& child : node.Children())
        {
            const auto view = child->FindComponent<LetterView>();
            text += (text.empty() ? "" : " ") + (view ? view->Got : ".");
        }
        return text;
    }

    static constexpr auto Authored =
        R"("children": [{ "name": "A", "LetterView": {} }, { "name": "Line" }, { "name": "B", "LetterView": {} }])";
};

}

TEST_F(Lists, EachKindKeepsItsViewsItsOwnWay)
{
    using List = std::shared_ptr<IInitializable<std::vector<char>>>;
    using Maker = List (*)(SceneNode&);
    // The makers are plain function pointers, so these lambdas can't capture anything.
    const Maker dynamic = [](SceneNode& node) -> List {
        return std::make_shared<DynamicElementListInitializer<char>>(node, &Blueprint("Letter"), true);
    };
    const Maker keyed = [](SceneNode& node) -> List {
        return std::make_shared<KeyBasedListInitializer<char, int>>(node, &Blueprint("Letter"),
                                                                    [](char letter) { return std::tolower(letter); });
    };
    // Being static, this can be used inside the makers without a capture.
    static constexpr auto viewsOf = [](SceneNode& node) {
        std::vector<IInitializable<char>*> views;
        node.FindComponentsBelow(views);
        return views;
    };
    const Maker fixed = [](SceneNode& node) -> List {
        return std::make_shared<FixedElementListInitializer<char>>(viewsOf(node));
    };
    const Maker fast = [](SceneNode& node) -> List {
        return std::make_shared<FastFixedElementListInitializer<char>>(viewsOf(node));
    };

    // Commas separate the lists given one after another; "ab," ends with an empty one. In
    // "abcde,fgh,ijkl" the views of d and e go back, so the fourth letter later shows as l alone.
    // Keyed views follow their letter: "ab,ba" gives "aa bb", and a and A share a key. Fixed lists
    // drop what has no view, and the fast one skips views whose letter stays the same, so
    // "a,a,ab,c" leaves "ac" in the first.
    const struct
    {
        Maker Make;
        const char *Lists, *Expected;
    } cases[] = {
        {dynamic, "abcd", "a . b c d"},
        {dynamic, "abcde,fgh,ijkl", "afi . bgj chk l"},
        {dynamic, "ab,", "."},
        {keyed, "ac,abc", "aa b cc  . "},
        {keyed, "ac,xac", "x aa cc  . "},
        {keyed, "ab,ba", "aa bb  . "},
        {keyed, "abA,b", "bb  . "},
        {fixed, "a,bcd", "ab . _c"},
        {fast, "a,a,ab,c", "ac . b_"},
    };
    for (auto& c : cases)
    {
        auto& node = Begin(Authored);
        const auto list = c.Make(node);
        // The same initializer gets each list, as the views it holds from the last one are the
        // point.
        for (auto letters : Split(c.Lists, ','))
            list->Init(Letters(letters));
        EXPECT_EQ(Shown(node), c.Expected) << c.Lists;
    }
}

TEST_F(Lists, ComponentsRefuseWhatTheyCannotShow)
{
    auto& node =
        Begin(R"("active": false, "IntToGwvTextView": {}, "DynamicListView": { "_blueprint": "Preloaded/Letter",
        "_countView": { "_targets": ["@:IntToGwvTextView"] } })");
    auto& dynamic = Part<View::DynamicListView>(node);
    // The first Init settles the item type. The list of int is then refused as a whole, so both
    // letters and the count of 2 stay.
    dynamic.Init(Letters("ab"));
    dynamic.Init(std::vector{1, 2, 3});
    EXPECT_TRUE(TakeLog().contains("Using initializers of different types is not supported!"));
    EXPECT_EQ(Shown(node) + Part<TextLabel>(node).Caption(), "a b2");
    // Tearing down removes the views that the list has made.
    dynamic.TearDown();
    EXPECT_EQ(node.ChildCount(), 0);

    // The component is a template instance, so its registered name is asked for instead of written
    // out.
    auto& row = Begin(Authored + std::string(R"(, ")") + TypeOf<FixedElementListView<char>>().Name +
                      R"(": { "_views": [{ "_targets": ["@A:LetterView"] }, { "_targets": ["@B:LetterView"] }] })");
    // The first list leaves the second view with an underscore. The second list is too long and is
    // refused entirely, unlike in FixedElementListInitializer, which shows what fits.
    Part<FixedElementListView<char>>(row).Init(Letters("a"));
    Part<FixedElementListView<char>>(row).Init(Letters("bcd"));
    EXPECT_TRUE(TakeLog().contains("Too many entries, can't display them all 3 vs 2"));
    EXPECT_EQ(Shown(row), "a . _");
}

TEST_F(Lists, ALongOneFillsOnlyWhatIsSeen)
{
    auto& node = Begin(R"("children": [{ "name": "List", "rect": { "w": 100, "h": 120 }, "Image": { "hits": true },
        "ScrollView": { "viewport": "@List", "content": "@Content", "axes": "Vertical" },
        "LetterList": { "template": "Preloaded/Letter" }, "children": [{ "name": "Content" }] }])");
    // Cells of 50 in a view of 120 need three to cover it, as two reach just 100. The other nine
    // letters must get no view.
    Part<LetterList>(node, "List").Init(Letters("abcdefghijkl"));
    Layout::Update();
    EXPECT_EQ(Shown(*FindChildWithName(node, "Content")), "a b c");
}

}
