#include "client/presentation/ground/terrain_rt_manager.h"
#include "engine/assets/json.h"
#include "engine/base/numbers.h"
#include "engine/render/texture.h"
#include "engine_support/prefs/stored_text.h"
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

class GroundTexture : public PictureTest
{
protected:
    GroundTexture()
    {
        auto& node = MakeNode("Terrain");
        node.SetActive(false);
        node.GetTransform().SetPosition({-40, 0, -40});
        Ground = node.AddComponent<TerrainRTManager4x4>();
        Ground->Settings = {{Noise(60), Noise(60)}, {}, std::vector(8, 16.f), {80, 80}};
        for (int layer = 0; layer < 8; ++layer)
            Ground->Settings.DiffuseTextures.push_back(Noise(256));
        Ground->SetPixelsPerMeter(PixelsPerMeter);
        node.SetActive(true);
    }

    std::int64_t BlendedByFrame()
    {
        const auto before = Ground->PixelsBlended();
        RunFrame(0);
        return Ground->PixelsBlended() - before;
    }

    static Texture& Shown() { return *GlobalShaderValues().GetTexture(ShaderPropertyId("_TerrainRT")); }

    static constexpr int PixelsPerMeter = 2;
    Ref<TerrainRTManager4x4> Ground;

private:
    Ref<Texture> Noise(int most)
    {
        std::vector<Color32> pixels(16 * 16);
        for (auto& pixel : pixels)
            pixel = {std::uint8_t(_random() % most), std::uint8_t(_random() % most), std::uint8_t(_random() % most),
                     30};
        _textures.emplace_back().Create(16, 16, pixels, {.Repeats = true, .IsData = true});
        return &_textures.back();
    }

    std::mt19937 _random{2};
    std::deque<Texture> _textures;
};

TEST_F(GroundTexture, IsAfterAWalkWhatAFullRedrawGives)
{
    EXPECT_EQ(BlendedByFrame(), 56 * 56);
    EXPECT_EQ(BlendedByFrame(), 0);

    for (Vector2 place : {Vector2(3, 1), {-7, 4}, {-9, -20}, {-9, -33}, {11, -30}})
    {
        LookAt(place);
        EXPECT_LT(BlendedByFrame(), 56 * 56);
    }
    const auto walked = Shown().ReadPixels();

    // a wider screen needs a wider window
    Screen::Width = 2 * Side;
    EXPECT_EQ(BlendedByFrame(), 112 * 56);
    Screen::Width = Side;
    EXPECT_EQ(BlendedByFrame(), 56 * 56);
    EXPECT_TRUE(Shown().ReadPixels() == walked);
    EXPECT_NE(walked.front(), walked.back());
}

// Ground outside the window would show some other place, until he goes there.
TEST_F(GroundTexture, HoldsAllGroundInThePicture)
{
    auto pixelAt = [](Vector3 place) {
        const int width = Shown().Width(), height = Shown().Height();
        auto wrapped = [](float at, int size) {
            const int pixel = TruncTo<int>(std::floor(at * PixelsPerMeter)) % size;
            return pixel < 0 ? pixel + size : pixel;
        };
        return Shown().ReadPixels()[wrapped(place.z, height) * width + wrapped(place.x, width)];
    };

    const auto scene = ParseJson(DiskFolder("content").Read("Scenes/Battle.scene"));
    Prefs::FromStoredJson("Camera", *scene.Find("roots")->AsArray()->front().Find("Camera"), &*Eye,
                          *TypePointer<Camera>);
    for (Vector2 shape : {Vector2(5, 4), {4, 3}, {3, 2}, {16, 10}, {16, 9}, {21, 9}})
        for (Vector2 corner : {Vector2(0, 0), {0, 1}, {1, 0}, {1, 1}, {0.5f, 0}, {0.5f, 1}})
        {
            Screen::Width = 8 * shape.x, Screen::Height = 8 * shape.y;
            LookAt({0, 0});
            RunFrame(0);
            const auto ray = Eye->ScreenPointToRay(8.f * shape * corner);
            const auto place = ray.PointAt(Plane().DistanceAlong(ray));
            const auto seen = pixelAt(place);

            LookAt({place.x, place.z});
            RunFrame(0);
            EXPECT_EQ(seen, pixelAt(place)) << shape.x << ":" << shape.y << " at " << corner.x << " " << corner.y;
        }

    // were the far plane half a metre farther, a phone's would be half as large again
    Screen::Width = 200, Screen::Height = 90;
    RunFrame(0);
    EXPECT_EQ(Shown().Width(), 56 * PixelsPerMeter);
}

}
