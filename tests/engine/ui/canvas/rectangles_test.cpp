/*
 * Checks where rectangles end up, who is told of a new size, and which graphics a point hits.
 * Layouts are shown as blueprint text and then changed through setters, mostly without a frame in
 * between, so the values read back have to be current at once. A witness component writes a line
 * for each creation and resize into a shared list, which the tests take and empty.
 */
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "tests/engine/ui/canvas/one_canvas.h"

namespace Lib::Engine
{

class SizeWitness : public SceneBehaviour, public IRectListener
{
public:
    static inline std::vector<std::string> Seen;

    void OnCreated() override { Note("created"); }
    void OnResized(RectAxes) override { Note("resized"); }

    static void Describe(TypeBuilder<SizeWitness>& type) { type.Define<SceneBehaviour>({}); }

private:
    void Note(const char* what)
    {
        const auto rect = RectOf(*this).WorldRect();
        Seen.push_back(Name() + " " + what + " " + PairText(rect.Width, " x ", rect.Height));
    }
};

class CanvasRectangles : public OneCanvasTest
{
protected:
    using Lines = std::vector<std::string>;

    CanvasRectangles()
    {
        Types().Add<SizeWitness>();
        Types().Seal();
    }

    static Lines TakeSeen() { return std::exchange(SizeWitness::Seen, {}); }
};

TEST_F(CanvasRectangles, ARootHasAtLeastItsUnitsBeforeAnythingBelowIsCreated)
{
    // The canvas has at least 1920 x 1080 units, so the smaller ratio sets its scale: 1024 / 1920
    // = 0.533. That gives 768 / 0.533 = 1440 units of height and 300 x 0.533 = 160 pixels for the
    // bar. A single line in the list means that the bar had its final size when it was created.
    Screen::Width = 1024;
    Screen::Height = 768;
    auto& root = *FindRect(Show(R"({ "name": "Bar", "rect": { "w": 300 }, "SizeWitness": {} })"));
    EXPECT_EQ(TakeSeen(), Lines{"Bar created 160 x 768"});
    EXPECT_NEAR(root.Size().x, 1920, 0.01);
    EXPECT_NEAR(root.Size().y, 1440, 0.01);

    Screen::Width = 2400;
    Screen::Height = 1080;
    // The root takes up the new size with a frame. Now 1080 / 1080 is the smaller ratio, and the
    // bar starts at (2400 - 300) / 2 = 1050.
    RunFrame(0);
    EXPECT_EQ(root.Size(), Vector2(2400, 1080));
    EXPECT_EQ(Named("Bar").WorldRect(), (Rect{1050, 0, 300, 1080}));
}

TEST_F(CanvasRectangles, AreCurrentAfterEverySetter)
{
    using Change = void (*)(RectTransform&);
    // The centre of A starts at 100 + 400 / 2 = 300 and 200. A new pivot keeps the anchored
    // position, so the rectangle shifts around that point. Moved to the root with its place kept,
    // A gets the anchored position 300 - 960 = -660 and 200 - 540 = -340; otherwise it stays 0 and
    // A jumps to the middle.
    struct
    {
        Change Do;
        Rect InWorld;
        Vector2 Anchored;
    } cases[] = {
        {[](RectTransform&) {}, {250, 175, 100, 50}, {0, 0}},
        {[](RectTransform& r) { r.SetPivot({0, 1}); }, {300, 150, 100, 50}, {0, 0}},
        {[](RectTransform& r) { r.SetAnchors({0, 0}, {1, 0}); }, {50, 75, 500, 50}, {0, 0}},
        {[](RectTransform& r) { r.SetPosition({50, 25, 7}); }, {0, 0, 100, 50}, {-250, -175}},
        {[](RectTransform& r) { r.ParentRect()->SetPivot({1, 1}); }, {-150, -25, 100, 50}, {0, 0}},
        {[](RectTransform& r) { r.ParentRect()->SetSizeDelta({200, 200}); }, {150, 175, 100, 50}, {0, 0}},
        {[](RectTransform& r) { r.Node().SetParent(&r.Node().Root(), true); }, {250, 175, 100, 50}, {-660, -340}},
        {[](RectTransform& r) { r.Node().SetParent(&r.Node().Root(), false); }, {910, 515, 100, 50}, {0, 0}},
        {[](RectTransform& r) { r.Node().SetParent(nullptr, false); }, {-50, -25, 100, 50}, {0, 0}},
    };
    for (auto& c : cases)
    {
        Show(R"({ "rect": { "left": 100, "bottom": 100, "w": 400, "h": 200 }, "active": false,
                  "children": [{ "name": "A", "rect": { "w": 100, "h": 50 } }] })");
        c.Do(Named("A"));
        EXPECT_EQ(Named("A").WorldRect(), c.InWorld) << &c - cases;
        EXPECT_EQ(Named("A").AnchoredPosition(), c.Anchored) << &c - cases;
    }
}

TEST_F(CanvasRectangles, ANewSizeIsToldInsideTheSetterToAllThatItStretches)
{
    Show(R"({ "name": "A", "rect": { "w": 400, "h": 200 }, "SizeWitness": {}, "children": [
                { "name": "Fixed", "rect": { "w": 10, "h": 10 }, "SizeWitness": {} },
                { "children": [{ "name": "Inset", "rect": { "inset": 10 }, "SizeWitness": {} }] }] })");
    TakeSeen();
    Named("A").SetSizeDelta({300, 200});
    // Fixed isn't told because its size stays 10 x 10. The news passes through the nameless node,
    // and the inset takes 10 from each side: 300 - 20 = 280.
    EXPECT_EQ(TakeSeen(), (Lines{"A resized 300 x 200", "Inset resized 280 x 180"}));

    Named("A").SetSizeDelta({300, 200});
    Named("A").SetAnchoredPosition({5, 5});
    Named("A").SetPivot({0, 0});
    EXPECT_EQ(TakeSeen(), Lines{});
}

TEST_F(CanvasRectangles, HitsComeTopmostFirst)
{
    constexpr auto farMask = R"("RectMask": {}, "rect": { "left": 0, "w": 100 },)";
    // With its left edge at 970 Inner is hit, because its padding of 20 reaches 950; at 990 it
    // stops at 970, short of 960. An alpha of 0 doesn't keep hits away, but BlocksHits set to
    // false does, and a nested canvas needs its own raycaster. A sorting order counts only
    // together with OverridesSorting.
    struct
    {
        const char *Outer, *Inner, *Hits;
    } cases[] = {
        {"", "", "Last Inner First"},
        {"", R"("rotation": [0, 180, 0],)", "Last Inner First"},
        {"", R"("scale": [0, 1, 1],)", "Last First"},
        {"", R"("rect": { "left": 970, "w": 50 },)", "Last Inner First"}, // by its padding
        {"", R"("rect": { "left": 990, "w": 50 },)", "Last First"},
        {R"("CanvasGroup": { "Alpha": 0, "IsInteractable": false },)", "", "Last Inner First"},
        {R"("CanvasGroup": { "BlocksHits": false },)", "", "Last First"},
        {R"("CanvasGroup": { "BlocksHits": false, "enabled": false },)", "", "Last Inner First"},
        {farMask, R"("scale": [20, 1, 1],)", "Last First"},
        {R"("Canvas": {},)", "", "Last First"},
        {R"("Canvas": { "SortingOrder": 5 }, "GraphicRaycaster": {},)", "", "Last Inner First"},
        // a lifted node leaves the masks above it
        {farMask, R"("scale": [20, 20, 1], "Canvas": { "OverridesSorting": true }, "GraphicRaycaster": {},)",
         "Inner Last First"},
        {"", R"("Canvas": { "OverridesSorting": true, "SortingOrder": -1 }, "GraphicRaycaster": {},)",
         "Last First Inner"},
    };
    for (auto& c : cases)
    {
        Show(std::string(R"({ "name": "First", "Image": { "hits": true } }, { "name": "Deaf", "Image": {} }, {)") +
             c.Outer + R"("children": [{ )" + c.Inner +
             R"("name": "Inner", "Image": { "hits": true, "hitPadding": 20 } }] },
                { "name": "Last", "Image": { "hits": true } })");
        std::vector<Ref<Graphic>> hits;
        FindHits({960, 540}, hits);
        std::string names;
        for (auto hit : hits)
            names += (names.empty() ? "" : " ") + hit->Name();
        EXPECT_EQ(names, c.Hits) << c.Outer << c.Inner;
    }
}

}
