#include "client/presentation/ground/terrain_rt_manager.h"
#include "engine/render/texture.h"
#include "tests/client/presentation/picture/picture_test.h"

#include <random>

namespace App::Client::Battle::Graphics::TerrainRT
{

TEST(GroundPieces, LeaveEachPixelOfTheWindowInItsPlaceAndDrawNoneTwice)
{
    const Pixel size(8, 6);
    auto wrapped = [&](Pixel pixel) { return ((pixel.y + 6000) % size.y) * size.x + (pixel.x + 8000) % size.x; };
    auto forEach = [](const TerrainRect& rect, const auto& visit) {
        for (int y = rect.Min.y; y < rect.Max.y; ++y)
            for (int x = rect.Min.x; x < rect.Max.x; ++x)
                visit(Pixel(x, y));
    };

    std::mt19937 random(1);
    std::vector<Pixel> texture(size.x * size.y, Pixel(9999)); // which pixel of the world each one shows
    std::optional<TerrainRect> previous;
    std::vector<TerrainRect> pieces;
    Pixel corner(0, 0);
    for (int move = 0; move < 3000; ++move)
    {
        const TerrainRect window{corner, corner + size};
        ListNewPieces(std::exchange(previous, window), window, pieces);
        ASSERT_LE(pieces.size(), 8u);
        for (auto& piece : pieces)
        {
            const auto placed = piece.PlaceOnGrid(size);
            ASSERT_TRUE(placed.Min.x >= 0 && placed.Min.y >= 0 && placed.Max.x <= size.x && placed.Max.y <= size.y);
            forEach(placed, [&](Pixel pixel) {
                const Pixel inWorld = pixel - placed.Min + piece.Min;
                EXPECT_NE(std::exchange(texture[wrapped(pixel)], inWorld), inWorld) << "it was there already";
            });
        }
        forEach(window, [&](Pixel pixel) { ASSERT_EQ(texture[wrapped(pixel)], pixel) << "move " << move; });

        // round the origin, so that all signs come up
        corner = (corner + Pixel(random() % 21, random() % 17) - Pixel(10, 8)) % 40;
    }
}

using GroundTexture = PictureTest;

TEST_F(GroundTexture, IsAfterAWalkWhatAFullRedrawGives)
{
    std::mt19937 random(2);
    std::deque<Texture> textures;
    auto noise = [&](int most) {
        std::vector<Color32> pixels(16 * 16);
        for (auto& pixel : pixels)
            pixel = {std::uint8_t(random() % most), std::uint8_t(random() % most), std::uint8_t(random() % most), 30};
        textures.emplace_back().Create(16, 16, pixels, {.Repeats = true, .IsData = true});
        return Ref<Texture>(&textures.back());
    };

    auto& node = MakeNode("Terrain");
    node.SetActive(false);
    node.GetTransform().SetPosition({-40, 0, -40});
    auto& ground = *node.AddComponent<TerrainRTManager4x4>();
    ground.Settings = {{noise(60), noise(60)}, {}, std::vector(8, 16.f), {80, 80}};
    for (int layer = 0; layer < 8; ++layer)
        ground.Settings.DiffuseTextures.push_back(noise(256));
    ground.SetPixelsPerMeter(2);
    node.SetActive(true);

    auto texture = [] { return GlobalShaderValues().GetTexture(ShaderPropertyId("_TerrainRT")); };
    auto blendedByFrame = [&] {
        const auto before = ground.PixelsBlended();
        RunFrame(0);
        return ground.PixelsBlended() - before;
    };
    EXPECT_EQ(blendedByFrame(), 56 * 56);
    EXPECT_EQ(blendedByFrame(), 0);

    for (Vector2 place : {Vector2(3, 1), {-7, 4}, {-9, -20}, {-9, -33}, {11, -30}})
    {
        LookAt(place);
        EXPECT_LT(blendedByFrame(), 56 * 56);
    }
    const auto walked = texture()->ReadPixels();

    // a wider screen needs a wider window
    Screen::Width = 2 * Side;
    EXPECT_EQ(blendedByFrame(), 112 * 56);
    Screen::Width = Side;
    EXPECT_EQ(blendedByFrame(), 56 * 56);
    EXPECT_TRUE(texture()->ReadPixels() == walked);
    EXPECT_NE(walked.front(), walked.back());
}

}
