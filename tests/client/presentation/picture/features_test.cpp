#include "client/presentation/features/death_zone_render_feature.h"
#include "client/presentation/features/fast_bloom.h"
#include "client/presentation/features/vignette_and_damage_render_feature.h"
#include "client/presentation/features/zarvik_render_feature.h"
#include "engine/render/render_statistics.h"
#include "tests/client/presentation/picture/picture_test.h"

namespace App::Client::Battle::Graphics
{

using namespace VignetteAndDamage;

TEST(OverlayGrid, GivesEachPointItsFactor)
{
    const ScreenGrid grid({110, 30}, 10);
    auto vignette = [&](VignetteMeshSettings settings) { return GenerateFactors(settings, grid); };
    auto damage = [&](DamageMeshSettings settings) { return GenerateFactors(settings, grid); };
    const struct
    {
        Factors All;
        int Column, Row; // of 11 and 3
        float Factor;
    } cases[] = {
        {vignette({}), 5, 1, 0},
        {vignette({}), 4, 1, 0}, // below the threshold
        {vignette({}), 0, 1, 0.5625f},
        {vignette({}), 0, 0, 1},
        {vignette({.Rounded = true}), 4, 1, 0.3025f},
        {vignette({.Remap = true}), 0, 1, 0.5139f},
        {vignette({.Intensity = 0, .DiscardThreshold = 0, .Remap = true}), 0, 0, 0},
        {vignette({.VerticalSmoothStep = true, .VerticalSmoothStepBorder = 1}), 0, 1, 0.28125f},
        {damage({0.8f, 0.8f}), 10, 2, 0.2f},
        {damage({0.8f, 0.8f}), 0, 0, 0.2f},
        {damage({0.8f, 0.8f}), 5, 1, 0},
        {damage({0.6f, 0.9f, 0}), 0, 2, 0.3831f}, // wider at the top, and measured across the slant
        {damage({0.6f, 0.9f, 0}), 0, 0, 0.0958f},
        {damage({0.8f, 0.8f, 0.5f, true}), 0, 0, 0},
    };
    for (auto& c : cases)
        EXPECT_NEAR(c.All[c.Row * 11 + c.Column], c.Factor, 1e-3f) << "case " << &c - cases;

    EXPECT_EQ(ScreenGrid({1085, 5}, 10).Count(), 109 * 2);
    const ScreenGrid three({30, 20}, 10);
    EXPECT_EQ(three.GenerateTriangles({0, 0, 1, 0, 0, 0}), (std::vector{1, 4, 2, 4, 5, 2}));
    EXPECT_EQ(three.GenerateTriangles({0, 1, 0, 0, 0, 0}, {0, 0, 0, 0, 0, 1}), (std::vector{0, 3, 1, 3, 4, 1}));
}

using Feature = PictureTest;

TEST_F(Feature, TheZoneCoversWhatLiesOutsideItsCircle)
{
    DeathZoneRenderFeature zone;
    Pipeline.RendererFeatures = {&zone};
    Eye->Background = Green;
    auto& settings = zone.Settings;
    settings.RingOffset = 0;

    settings.CirclePosition = {-100, 0};
    settings.CircleRadius = 100;
    EXPECT_EQ(ColorAt(10, 32), "green");
    EXPECT_GT(DrawnFrame()[32 * Side + 54].B, 60);

    settings.CircleRadius = 150;
    DrawnFrame();
    EXPECT_EQ(CurrentRenderStatistics().Draws, 0);

    settings.CirclePosition = {0, 0};
    settings.CircleRadius = 0;
    const auto closed = DrawnFrame();
    EXPECT_EQ(closed[32 * Side + 32], closed[2 * Side + 2]);
    EXPECT_GT(closed.front().B, 60);
}

TEST_F(Feature, OverlaysFitAnyScreenAndOnlyTheMainCamera)
{
    VignetteAndDamageRenderFeature overlay;
    Pipeline.RendererFeatures = {&overlay};
    Eye->Background = Green;
    overlay.renderSettings = {.CellSize = 4,
                              .VignetteColor = {0, 0, 1, 9},
                              .VignetteMeshSettings = {.DiscardThreshold = 0.9f},
                              .DamageColor = {1, 0, 0, 99},
                              .DamageMeshSettings = {0.8f, 0.8f}};
    EXPECT_EQ(ColorAt() + " " + ColorAt(1, 32) + " " + ColorAt(62, 62), "green red red");
    overlay.SetDamagePower(0);
    EXPECT_EQ(ColorAt(1, 32) + " " + ColorAt(62, 62), "green blue");

    Screen::Width = 2 * Side;
    EXPECT_EQ(NameOf(DrawnFrame().back()) + " " + NameOf(DrawnFrame()[Side]), "blue green");
    Eye->SetName("Other");
    EXPECT_EQ(NameOf(DrawnFrame().back()), "green");
}

TEST_F(Feature, TheTopHazeGrowsUpwards)
{
    Zarvik::ZarvikRenderFeature haze;
    Pipeline.RendererFeatures = {&haze};
    haze.renderSettings = {.zarvikColor = Blue, .zarvikStart = 0, .zarvikEnd = 1};
    EXPECT_EQ(ColorAt(0, 43), "black");
    EXPECT_NEAR(DrawnFrame()[54 * Side].B, 128, 10);

    Screen::Width = 2 * Side;
    EXPECT_GT(DrawnFrame().back().B, 240);
    haze.Enable(false);
    EXPECT_EQ(NameOf(DrawnFrame().back()), "black");
}

TEST_F(Feature, ChosenObjectsBloomUnlessTheyAreHidden)
{
    Bloom::FastBloomObjectsRenderFeature objects;
    Bloom::FastBloomRenderFeature bloom;
    Pipeline.RendererFeatures = {&objects, &bloom};
    Pipeline.HasDepthTexture = true;
    objects.Settings.FilterSettings.LayerMask = {1};
    bloom.Settings.DiscardThreshold = 0.01f;
    auto& light = Plain(Red);
    light.SetQueue(RenderQueue::Transparent);
    auto& lamp = AddShape(MeshShape::Ground, light, {0, 0, 0}, Vector3(4));
    auto besideLamp = [&] { return DrawnFrame()[32 * Side + 43].R; };

    EXPECT_EQ(besideLamp(), 0);
    bloom.IsEnabled = true;
    EXPECT_GT(besideLamp(), 5);
    lamp.Node().SetLayer(1);
    EXPECT_EQ(besideLamp(), 0);
    lamp.Node().SetLayer(0);
    AddShape(MeshShape::Ground, Plain(Color::Black()), {0, 1, 0}, Vector3(12));
    EXPECT_EQ(besideLamp(), 0);
}

TEST_F(Feature, ChosenRenderersAreDrawnAgainThroughWhatHidesThem)
{
    AddShape(MeshShape::Ground, Plain(Red), {0, 0, 0}, Vector3(4)).Node().SetLayer(1);
    auto& cover = AddShape(MeshShape::Ground, Plain(Green), {0, 1, 0}, Vector3(12));
    RenderObjectsFeature again;
    Pipeline.RendererFeatures = {&again};
    again.settings.filterSettings.LayerMask = {2};
    again.settings.overrideMaterial = &Plain(Blue);
    EXPECT_EQ(ColorAt(), "green");

    again.settings.overrideDepthState = true;
    again.settings.depthCompareFunction = CompareFunction::Greater;
    EXPECT_EQ(ColorAt() + " " + ColorAt(48, 32), "blue green");

    again.settings.filterSettings.OnlyHidden = true;
    EXPECT_EQ(ColorAt(), "blue");
    again.settings.overrideDepthState = false;
    cover.GetTransform().SetPosition({0, -1, 0});
    EXPECT_EQ(ColorAt(), "red");
}

}
