/*
 * Renders small canvases off screen and checks what comes out, mostly as letters for the colours
 * of a 4 x 4 grid. A test writes nodes as blueprint text, runs a frame of no length, reads the
 * pixels back and compares them. Others count draws and uploads, measure sprite quads without a
 * frame, or compare whole screens. Nodes are shown before they are looked up by name, and a change
 * is read only after another frame.
 */
#include "engine/assets/load_hooks.h"
#include "engine/describe/members.h"
#include "engine/loop/clock.h"
#include "engine/particles/particle_system.h"
#include "engine/render/overlay.h"
#include "engine/render/render_statistics.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/raw_image.h"
#include "tests/engine/ui/canvas/one_canvas.h"

namespace Lib::Engine
{

// A unit is a twentieth of a pixel here. Pictures are read as 4 x 4 cells of a square of 960 units, from its top left.
class CanvasDrawing : public OneCanvasTest
{
protected:
    CanvasDrawing() : OneCanvasTest(GraphicsMode::OffScreen)
    {
        Screen::Width = 96;
        Screen::Height = 54;
        RenderPipelineAsset::Active = &_pipeline;
    }

    void ShowSquare(const std::string& children)
    {
        Show(R"({ "Image": { "color": "#000000" } },
                { "rect": { "w": 960, "h": 960 }, "children": [)" +
             children + "] }");
    }

    // One letter a cell: a capital for a full colour, a small one for half of it, "." for black.
    static std::string Cells()
    {
        RunFrame(0);
        const auto pixels = ReadScreen();
        std::string text;
        // The square spans x 24 to 72 and y 3 to 51, so these are the middles of cells of 12
        // pixels. Rows of pixels count from the bottom, and the text reads from the top.
        for (int y : {45, 33, 21, 9})
        {
            for (int x : {30, 42, 54, 66})
            {
                const auto [r, g, b, a] = pixels[y * 96 + x];
                // Half of white over black is about 127: above 100, so the colour counts, but not
                // above 240, so the letter is small. Red and green give 1 + 2 = 3, a Y or y.
                const bool isFull = std::max({r, g, b}) > 240;
                text += (isFull ? ".RGYBMCW" : ".rgybmcw")[(r > 100) + (g > 100) * 2 + (b > 100) * 4];
            }
            text += y > 9 ? " " : "";
        }
        return text;
    }

private:
    RenderPipelineAsset _pipeline;
};

// Yellow times the particle's cyan leaves green, and the group's alpha halves it. The particle is
// 9 x 240 units high, so the mask has to cut it off after three rows, and the later red panel
// hides the top one.
TEST_F(CanvasDrawing, ParticlesMoveInUnitsUnderMasksAlphasAndLaterPanels)
{
    InstallParticleStep();
    ShowSquare(R"({ "rect": { "top": 0, "h": 720 }, "RectMask": {}, "CanvasGroup": { "Alpha": 0.5 }, "children": [
                    { "rect": { "left": 0, "w": 240 }, "CanvasParticles": { "color": "#ffff00" },
                      "ParticleSystem": { "bursts": [[0, 1]], "life": 0.25, "size": 240, "axes": [1, 9, 1],
                                          "at": [120, 0, 0], "velocity": [2400, 0, 0], "color": "#00ffff" } }] },
                  { "rect": { "top": 0, "h": 240 }, "Image": { "color": "#ff0000" } })");
    EXPECT_EQ(Cells(), "RRRR g... g... ....");
    // A step of 0.1 moves the particle 240 units, one cell. At the third its age of 0.3 is past
    // its life of 0.25.
    for (auto expected : {"RRRR .g.. .g.. ....", "RRRR ..g. ..g. ....", "RRRR .... .... ...."})
    {
        RunFrame(0.1);
        EXPECT_EQ(Cells(), expected);
    }
}

TEST_F(CanvasDrawing, ShowsOrderMasksFillsAndAlphas)
{
    // Nested alphas multiply: 0.7 x 0.7 = 0.49, about 125 of 255, reads as w. In the three-deep
    // case the ellipse drops the corner cells, the red fill keeps three columns and the hidden
    // fill the lower two rows, and green has to lie in all three. The blue strip after them is
    // under the ellipse alone, and the white square is under no mask.
    struct
    {
        // A fill of 7 counts as 1. A radial fill of 0.75 runs clockwise from the top and leaves
        // the upper left quarter empty. The ring lies between radius 280 and 480, so it takes the
        // cell middles at 379 and misses those at 170 and 509.
        const char *Nodes, *Expected;
    } cases[] = {
        {R"({ "Image": { "color": "#ff0000" }, "children": [{ "rect": { "left": 0, "w": 480 }, "Image": { "color": "#00ff00" } }] },
            { "rect": { "top": 0, "h": 240 }, "Image": { "color": "#0000ff" }, "rotation": [0, 180, 0] })",
         "BBBB GGRR GGRR GGRR"},
        {R"({ "Canvas": { "OverridesSorting": true, "SortingOrder": 1 }, "rect": { "top": 0, "h": 240 }, "Image": {} },
            { "Image": { "color": "#ff0000" } })",
         "WWWW RRRR RRRR RRRR"},
        {R"({ "CanvasGroup": { "Alpha": 0.7 }, "children": [
                { "CanvasGroup": { "Alpha": 0.7 }, "rect": { "left": 0, "w": 240 }, "Image": {} },
                { "CanvasGroup": { "Alpha": 0 }, "Image": {} }] })",
         "w... w... w... w..."},
        {R"({ "RectMask": {}, "rect": { "left": 0, "w": 720 }, "children": [
                { "RectMask": {}, "rect": { "left": 240, "w": 900, "top": 0, "h": 480 }, "children": [
                    { "rect": { "w": 3000, "h": 3000 }, "Image": {} }] }] },
            { "rect": { "bottom": 0, "h": 240 }, "Image": {} })",
         ".WW. .WW. .... WWWW"},
        // three masks deep, and what follows each of them
        {R"({ "Mask": { "ShowsGraphic": false }, "Ellipse": {}, "children": [
                { "Mask": {}, "Image": { "color": "#ff0000", "fill": "Horizontal", "amount": 0.75 }, "children": [
                    { "Mask": { "ShowsGraphic": false }, "Image": { "fill": "Vertical", "amount": 0.5 }, "children": [
                        { "Image": { "color": "#00ff00" } }] }] },
                { "rect": { "top": 0, "h": 240 }, "Image": { "color": "#0000ff" } }] },
            { "rect": { "right": 0, "bottom": 0, "w": 240, "h": 240 }, "Image": {} })",
         ".BB. RRR. GGG. .GGW"},
        {R"({ "Mask": {}, "rect": { "left": 5000, "w": 10 }, "Image": {}, "children": [
                { "rect": { "w": 20000 }, "Image": {} }] })",
         ".... .... .... ...."},
        {R"({ "Image": { "fill": "Horizontal", "origin": "Right", "amount": 0.25 } })", "...W ...W ...W ...W"},
        {R"({ "Image": { "fill": "Vertical", "origin": "Top", "amount": 7 } })", "WWWW WWWW WWWW WWWW"},
        {R"({ "Image": { "fill": "Radial", "origin": "Top", "amount": 0.75 } })", "..WW ..WW WWWW WWWW"},
        {R"({ "Image": { "fill": "Radial", "origin": "Right", "clockwise": false, "amount": 0.25 } })",
         "..WW ..WW .... ...."},
        {R"({ "Ellipse": { "shape": "Ring", "thickness": 200 } })", ".WW. W..W W..W .WW."},
        {R"({ "Ellipse": { "shape": "Outside" }, "rect": { "w": 500, "h": 500 } })", "WWWW W..W W..W WWWW"},
        {R"({ "Image": {}, "FourColorGradient": { "colors": { "topLeft": "#ff0000", "topRight": "#ff0000",
                                                              "bottomLeft": "#0000ff", "bottomRight": "#0000ff" } } })",
         "rrrr rrrr bbbb bbbb"},
    };
    for (auto& c : cases)
    {
        ShowSquare(c.Nodes);
        EXPECT_EQ(Cells(), c.Expected) << c.Nodes;
    }
}

TEST_F(CanvasDrawing, TexturesStandUprightAndBordersKeepTheirSize)
{
    constexpr Color32 red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255};
    Texture flag;
    // Rows of a picture start at the bottom, so red is the lowest texel. At 240 units to a texel,
    // each one is a cell high.
    flag.Create(1, 3, std::array{red, green, blue}, {.IsSmooth = false});
    Sprite sprite;
    sprite.Image = &flag;
    sprite.PixelsPerUnit = 1 / 240.f;
    sprite.Borders = {0, 240, 0, 240};

    // Sliced gives its extra cell to green: B, G, G, R from the top. Short is filled to 480 units,
    // which the two borders of 240 use up, so B sits on R without green. Tiled starts over after
    // 720 units, so red comes back in the top cell.
    ShowSquare(R"({ "name": "Raw", "rect": { "left": 0, "top": 0, "w": 240, "h": 720 }, "RawImage": {} },
                  { "name": "Sliced", "rect": { "left": 240, "w": 240 }, "Image": {} },
                  { "name": "Short", "rect": { "left": 480, "w": 240 }, "Image": { "fill": "Vertical", "amount": 0.5 } },
                  { "name": "Tiled", "rect": { "left": 720, "w": 240 }, "Image": { "tiled": true } })");
    Named<RawImage>("Raw").SetTexture(&flag);
    for (auto* name : {"Sliced", "Short", "Tiled"})
        Named<Image>(name).SetSprite(&sprite);
    EXPECT_EQ(Cells(), "BB.R GG.B RGBG .RRR");
}

// A slice much narrower than its part of the sprite would sample a coarser mip level. The borders
// take 60 of 100 units: at width 61 the middle would squeeze 40 units into 1, while at 90 it gets
// 30, and 40 / 30 = 1.33 is within the limit. The area check shows up a gap where a slice was
// dropped.
TEST_F(CanvasDrawing, NoSliceIsSqueezedIntoACoarserMipLevel)
{
    Texture page;
    page.Create(1, 1, std::array{Color32{}});
    Sprite sprite;
    sprite.Image = &page;
    sprite.PixelsPerUnit = 1 / 100.f;
    sprite.Borders = {30, 30, 30, 30};

    for (float width : {60.f, 61.f, 70.f, 90.f, 300.f})
    {
        MeshBuilder mesh;
        mesh.AddSprite(sprite, {0, 0, width, 100}, {});
        float area = 0;
        for (auto corners = mesh.Indices(); !corners.empty(); corners = corners.subspan(6))
        {
            auto &from = mesh.Vertices()[corners[0]], &to = mesh.Vertices()[corners[2]];
            const auto size = to.Position - from.Position;
            EXPECT_LE((to.Uv0.x - from.Uv0.x) * 100 / size.x, 1.5) << width;
            area += size.x * size.y;
        }
        EXPECT_NEAR(area, width * 100, 0.1);
    }
}

TEST_F(CanvasDrawing, ChangesShowInTheNextFrame)
{
    ShowSquare(R"({ "Mask": { "ShowsGraphic": false }, "Image": { "fill": "Vertical", "amount": 0.25 },
                    "children": [{ "name": "A", "Image": { "fill": "Horizontal" } }] })");
    auto& image = Named<Image>("A");
    // Three rows of four letters, each with a space after it, come before the last row.
    auto lastRow = [] { return Cells().substr(15); };
    Material material(Shader::Find("UI/Default"));
    image.SetMaterial(&material);
    EXPECT_EQ(lastRow(), "WWWW");

    material.SetMainColor({1, 1, 0, 1});
    EXPECT_EQ(Cells(), ".... .... .... YYYY");

    // as an animator writes it
    FindMember(image.Whole(), "_fillAmount", Reach::NonPublic)->Set(0.5f);
    // The field was written past its setter, so this call is what tells the image.
    RunOwnAfterLoad(image.Whole());
    EXPECT_EQ(lastRow(), "YY..");

    // The fade runs on although game time stands still: after 1 of 2 seconds white is halfway to
    // black, and the material's yellow reads as y.
    Clock::SetTimeScale(0);
    image.CrossFadeColor({0, 0, 0, 1}, 2);
    RunFrame(1);
    EXPECT_EQ(lastRow(), "yy..");
    image.CrossFadeColor({0, 1, 0, 1}, 0);
    EXPECT_EQ(lastRow(), "GG..");

    image.SetFillAmount(std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(lastRow(), "....");
}

TEST_F(CanvasDrawing, DrawsNoMoreThanItMust)
{
    Texture texture;
    texture.Create(1, 1, std::array{Color32::White()});
    auto drawsOf = [&](const std::string& nodes) {
        auto& root = Show(nodes);
        std::vector<RawImage*> images;
        root.FindComponentsBelow(images);
        for (auto* image : images)
            image->SetTexture(&texture);
        RunFrame(0);
        return CurrentCanvasStatistics().Draws;
    };
    const std::string tile = R"({ "rect": { "w": 200 }, "Image": {}, "children": [{ "RawImage": {} }] })";
    // Tiles in a row don't overlap, so the images fit in one draw and the raw images in another.
    // Stacked on one spot they must keep their order, which takes 3 x 2 draws.
    EXPECT_EQ(drawsOf(R"({ "Row": {}, "children": [)" + tile + "," + tile + "," + tile + "] }"), 2);
    EXPECT_EQ(drawsOf(tile + "," + tile + "," + tile), 6);
    // Marked opaque but half transparent, the image hides nothing, and all three draws stay. At
    // full alpha the tile below it is skipped.
    EXPECT_EQ(drawsOf(tile + R"(, { "Image": { "opaque": true, "color": "#ffffff80" } })"), 3);
    EXPECT_EQ(drawsOf(tile + R"(, { "Image": { "opaque": true } })"), 1);
    EXPECT_TRUE(Overlays::CoverScreen());

    const auto uploaded = CurrentRenderStatistics().BytesUploaded;
    RunFrame(0);
    EXPECT_EQ(CurrentRenderStatistics().BytesUploaded, uploaded);
}

// With the backdrop marked opaque, a second unchanged frame makes no draws, as the end shows. A
// change that went unnoticed would then leave an old picture, so the result is compared with the
// one drawn without the mark.
TEST_F(CanvasDrawing, WhatIsStillStaysBesideWhatMoves)
{
    Texture texture;
    texture.Create(1, 1, std::array{Color32::White()});
    Show(R"({ "name": "Backdrop", "Image": { "color": "#203040" } },
            { "name": "Glass", "rect": { "left": 300, "w": 900 }, "Image": { "color": "#ffff0080" } },
            { "name": "Hole", "rect": { "right": 0, "w": 800, "h": 800 }, "Mask": {}, "Image": {}, "children": [
                { "name": "A", "rect": { "left": 100, "w": 300, "h": 300 }, "Image": { "color": "#00ff0080" } },
                { "name": "B", "rect": { "left": 200, "w": 400, "h": 200 }, "RawImage": {} }] })");
    auto& backdrop = Named<Image>("Backdrop");
    auto setCovers = [&](bool covers) {
        FindMember(backdrop.Whole(), "_isOpaque", Reach::NonPublic)->Set(covers);
        RunFrame(0);
        return ReadScreen();
    };
    auto& picture = Named<RawImage>("B");
    picture.SetTexture(&texture);

    Material material(Shader::Find("UI/Default"));
    // The changes add up on one canvas, so their order counts: a node goes before it comes back,
    // and the material is set before its colour changes.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"nothing", [] {}},
        {"one moves", [] { Named("A").SetAnchoredPosition({300, 100}); }},
        {"what lies below", [] { Named<Image>("Glass").SetColor({1, 0, 0, 0.5f}); }},
        {"the mask", [] { Named("Hole").SetSizeDelta({600, 500}); }},
        {"one goes", [] { Named("A").Node().SetActive(false); }},
        {"it comes", [] { Named("A").Node().SetActive(true); }},
        {"the order", [] { Named("B").Node().SetAsFirstSibling(); }},
        {"a texture", [&] { texture.SetPixels({0, 0, 1, 1}, std::array{Color32{0, 0, 255, 255}}); }},
        {"another material", [&] { picture.SetMaterial(&material); }},
        {"its colour", [&] { material.SetMainColor({1, 0, 1, 1}); }},
        {"the screen", [] { Screen::Width = 80; }},
    };
    for (auto& [what, change] : changes)
    {
        setCovers(true);
        change();
        EXPECT_EQ(setCovers(true), setCovers(false)) << what;
    }

    picture.SetMaterial(nullptr);
    setCovers(true);
    setCovers(true);
    EXPECT_EQ(CurrentRenderStatistics().Draws, 0);
}

}
