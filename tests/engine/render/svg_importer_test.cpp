/*
 * Bakes small SVG drawings held in memory and checks the sprites, their pixels and the messages
 * about drawings that are refused. The fixture registers the importer when a test is set up. Build
 * then fills the source folder, points the payloads at a new folder and bakes into it, so one call
 * yields both a store to load from and a list of faults.
 */
#include "engine/render/import/svg_importer.h"

#include "engine/assets/content_build.h"
#include "engine/assets/payload_files.h"
#include "engine/base/numbers.h"
#include "engine/render/sprite.h"
#include "tests/support/drawing_test.h"

namespace Lib::Engine
{

class SvgImporter : public DrawingTest
{
protected:
    SvgImporter() { RegisterSvgImporter(); }

    static std::string Svg(const std::string& attributes, const std::string& body = "")
    {
        return R"(<svg xmlns="http://www.w3.org/2000/svg" )" + attributes + ">\n" + body + "</svg>";
    }

    ContentBuild Build(std::map<std::string, std::string> files)
    {
        _source.Files = std::move(files);
        auto build = std::make_shared<MemoryFolder>();
        SetPayloadFolder(build);
        return BuildContent(_source, *build, {.WithBakes = true});
    }

private:
    MemoryFolder _source;
};

TEST_F(SvgImporter, SpritesSharePagesAndKeepTheirEdges)
{
    const auto build = Build({
        {"Frame.svg", Svg(R"(width="20" height="10" data-slice="3 2 3 2" data-bleed="1")",
                          R"(<rect width="20" height="3" fill="#f00"/>)")},
        {"Plate.svg", Svg(R"(width="8" height="8")", R"(<rect width="8" height="8" fill="#00f" opacity=".5"/>)")},
        {"Large.svg", Svg(R"(width="600" height="4")")},
    });
    ASSERT_EQ(build.Faults, std::vector<std::string>());
    auto& frame = *build.Store->Load<Sprite>("Frame");
    auto& plate = *build.Store->Load<Sprite>("Plate");
    // The bleed of 1 is taken off on both sides: 20 - 2 = 18 and 10 - 2 = 8.
    EXPECT_EQ(frame.Size(), Vector2(18, 8));
    EXPECT_TRUE(frame.OnTexture().HasEmptyMiddle);
    EXPECT_FALSE(plate.OnTexture().HasEmptyMiddle);
    EXPECT_EQ(build.Store->Load<Sprite>("Large")->OnTexture().Image->Width(), 600);

    auto page = frame.OnTexture().Image;
    ASSERT_EQ(plate.OnTexture().Image, page);
    const auto pixels = page->ReadPixels();
    auto pixelOf = [&](Sprite& sprite, int x, int y) {
        const auto corner = sprite.OnTexture().Coordinates;
        return pixels[(RoundTo<int>(corner.Y * page->Height()) + y) * page->Width() +
                      RoundTo<int>(corner.X * page->Width()) + x];
    };
    // Rows count from the bottom here while y runs down in an SVG, so the red bar at the top of
    // the drawing turns up in row 19 and row 0 is clear.
    EXPECT_EQ(pixelOf(frame, 0, 0), Color32());
    EXPECT_EQ(pixelOf(frame, 39, 19), (Color32{255, 0, 0, 255}));
    // Four pixels outside its corner the plate still has its edge colour, with the opacity
    // multiplied in: 255 * 0.5 gives 128 for blue and for alpha.
    EXPECT_EQ(pixelOf(plate, -4, -4), (Color32{0, 0, 128, 128}));
}

TEST_F(SvgImporter, RefusesWhatWouldNotLookTheSameEverywhere)
{
    // With 8 on a side, borders of 4 and 4 leave 8 - 4 - 4 = 0 for the middle.
    const std::string size = R"(width="8" height="8" )";
    struct
    {
        std::string Text, Fault;
    } cases[] = {
        {Svg(size, "<text>A</text>"), "line 2: expected shapes, found a text"},
        {Svg(size, R"(<image href="B.png"/>)"),
         R"(line 2: expected a reference to a part of this file, found "B.png")"},
        {Svg(size, R"svg(<rect fill="url(B.svg#gold)"/>)svg"), R"(found "B.svg#gold")"},
        {Svg(size, "<g>"), "expected that it can be baked"},
        {Svg(size + R"(data-slice="1 2 3")"), "line 1: expected data-slice with four numbers"},
        {Svg(size + R"(data-slice="4 0 4 0")"), "expected a middle between the borders"},
        {"no picture", "expected an svg element with a width and a height"},
    };
    for (auto& c : cases)
    {
        const auto faults = Build({{"A.svg", c.Text}}).Faults;
        ASSERT_EQ(faults.size(), 1u) << c.Text;
        EXPECT_TRUE(faults[0].starts_with("A.svg") && faults[0].contains(c.Fault)) << faults[0];
    }
}

}
