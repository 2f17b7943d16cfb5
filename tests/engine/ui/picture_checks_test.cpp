/*
 * Tries the picture checks on a table of small screens, each with one fault or none. The fixture
 * turns every entry into a blueprint file of its own, beside three shared ones that the entries
 * build on. The test shows one screen at a time, runs CheckPicture, joins what it finds into a
 * text and compares that with the entry. An empty text stands for a screen without findings, so
 * the table also pins down what must not be reported.
 */
#include "tests/support/picture_checks.h"

#include "tests/engine/ui/text/text_test.h"
#include "tests/support/shown_screen.h"

namespace Lib::Engine
{

namespace
{

// The children of a screen, and its one finding, if any, up to the reason.
constexpr struct
{
    // The entries come in near pairs that mark a limit. A key of 80 is too small, but 80 with a
    // hit padding of 4 on each side makes 88 and passes. A second text 10 away overlaps, while at
    // 30 it does not, although the two rects of 50 still share 20.
    const char *Children, *Finding;
} screens[] = {
    {R"({ "use": "Text" }, { "use": "Key", "rect": { "x": 300 } })", ""},

    {R"({ "use": "Text", "rect": { "w": 60 } })", "cut text: Text"},
    {R"({ "use": "Text", "rect": { "w": 60 }, "TextLabel": { "mayCut": true } })", ""},
    {R"({ "use": "Text", "rect": { "w": 60, "h": 400 }, "TextLabel": { "style": "body" } })", "cut text: Text"},
    {R"({ "name": "Slit", "rect": { "w": 60 }, "RectMask": {}, "children": [{ "use": "Text" }] })",
     "cut text: Slit/Text"},

    {R"({ "use": "Text" }, { "use": "Text", "name": "Over", "rect": { "y": 10 } })", "overlap: Over"},
    {R"({ "use": "Text" }, { "use": "Text", "name": "Over", "rect": { "y": 30 } })", ""},
    {R"({ "use": "Text" }, { "use": "Panel" }, { "use": "Text" })", ""},
    {R"({ "use": "Text" }, { "use": "Text", "Unchecked": "floats" })", ""},

    {R"({ "use": "Text", "rect": { "right": -150 } })", "off screen: Text"},
    {R"({ "use": "Text", "rect": { "top": -500 } })", "off screen: Text"},
    {R"({ "use": "Key", "rect": { "left": 20 } })", "off screen: Key"}, // under the notch
    {R"({ "use": "Panel", "rect": { "inset": 0 }, "RectMask": {}, "ScrollView": {}, "Image": { "hits": true },
          "children": [{ "use": "Text", "rect": { "right": -150 } }] })",
     ""},

    {R"({ "use": "Key", "rect": { "h": 80 } })", "too small: Key"},
    {R"({ "use": "Key", "rect": { "h": 80 }, "Image": { "hitPadding": 4 } })", ""},
    {R"({ "use": "Text", "scale": [0.5, 0.5, 1] })", "too small: Text"},

    {R"({ "use": "Key" }, { "use": "Panel", "Image": { "color": "$ink/0", "hits": true } })", "covered: Key"},
    {R"({ "use": "Key", "Button": { "interactable": false } }, { "use": "Panel", "Image": { "hits": true } })", ""},

    {R"({ "use": "Text", "TextLabel": "{0} left" })", "raw: Text"},
    {R"({ "use": "Text", "TextLabel": "[COUNT] left" })", "raw: Text"},
    {R"({ "use": "Text", "TextLabel": "<i>5</i>" })", "raw: Text"},
    {R"({ "use": "Text", "TextLabel": "中" })", "raw: Text"},
    {R"({ "use": "Text", "TextLabel": { "text": "[CLAN] <b>", "rich": false } })", ""},

    {R"({ "use": "Panel", "Image": { "color": "$text" } })", "empty: Panel"},
    {R"({ "name": "Photo", "RawImage": {} })", "empty: Photo"},
    {R"({ "use": "Panel", "rect": { "left": 1000, "right": 1000 } })", "empty: Panel"},

    // nobody sees these
    {R"({ "use": "Text", "rect": { "w": 60 }, "CanvasGroup": { "Alpha": 0 } })", ""},
    {R"({ "use": "Text", "rect": { "w": 60 } }, { "Image": { "color": "$veil", "hits": true } })", ""},
};

class PictureChecksTest : public TextTest
{
protected:
    // The safe area leaves out the first 60 units on the left, which the entry with the key at 20
    // needs. It is set on Screen and not on the fixture, so the destructor has to put it back for
    // the tests that follow.
    PictureChecksTest() : TextTest(Files()) { Screen::SetSafeArea(Rect{60, 0, 1860, 1080}); }
    ~PictureChecksTest() override { Screen::SetSafeArea({}); }

    static std::string NameOfScreen(std::size_t index) { return "Screen" + std::to_string(index); }

    static Sources Files()
    {
        // The sizes in the table rest on these: a text is 300 by 50, a key 88 by 88. An entry
        // overrides only what it names.
        Sources files{{"Text.blueprint",
                       R"({ "rect": { "w": 300, "h": 50 }, "TextLabel": { "text": "Wolfsbane", "style": "number" } })"},
                      {"Panel.blueprint", R"({ "rect": { "w": 400, "h": 200 }, "Image": { "color": "$night" } })"},
                      {"Key.blueprint", R"({ "use": "Panel", "rect": { "w": 88, "h": 88 }, "Image": { "hits": true },
                                   "Button": {} })"}};
        // The index ties a file to its entry, and the test builds the same name to load it. The
        // children are pasted between the brackets as they are, so an entry may hold several,
        // parted by commas.
        for (std::size_t i = 0; i < std::size(screens); ++i)
            files[NameOfScreen(i) + ".blueprint"] =
                std::string(R"({ "rect": {}, "children": [)") + screens[i].Children + "] }";
        return files;
    }
};

}

TEST_F(PictureChecksTest, FindEachFaultAndNameNodeAndFile)
{
    for (std::size_t i = 0; i < std::size(screens); ++i)
    {
        const auto name = NameOfScreen(i);
        auto& screen = ShowScreen(*Content->Load<SceneNode>(name));
        std::string found;
        for (auto& finding : CheckPicture())
        {
            // The path must begin with the canvas and the screen, which are cut off to leave
            // "Slit/Text" or "Over". Findings are joined without anything between them, so a
            // second one spoils the comparison.
            found += finding.Kind + ": " + finding.Node.substr(("Canvas/" + name + "/").size());
            // The fault is reported for the screen's own file, even where the node is taken from a
            // shared blueprint.
            EXPECT_EQ(finding.File, name + ".blueprint");
        }
        EXPECT_EQ(found, screens[i].Finding) << screens[i].Children;
        // The screen goes at once, before the next is shown, so the next check sees only its own
        // nodes.
        DestroyNow(screen.Root());
    }
}

}
