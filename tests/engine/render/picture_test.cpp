// What a picture looks like: which way up along every road, light and shadow, and what survives a refused change.

#include "engine/render/command_buffer.h"
#include "engine/render/light.h"
#include "engine/render/mesh_payload.h"
#include "engine/render/overlay.h"
#include "engine/render/render_statistics.h"
#include "tests/engine/render/test_feature.h"
#include "tests/support/drawing_test.h"

#include <glm/ext/matrix_transform.hpp>

using namespace Lib::Engine;

namespace
{

class Pictures : public DrawingTest
{
protected:
    Pictures()
    {
        const auto blue = Color32::From(Blue);
        Flag.Create(2, 2, std::array{blue, blue, Color32::From(Red), blue}, {.IsSmooth = false});
        Flagged.SetTexture(ShaderPropertyId("_MainTex"), &Flag);
    }

    // top left, top right, bottom left, bottom right
    static std::string CornersOf(const std::vector<Color32>& pixels)
    {
        std::string names;
        for (int y : {Side - 8, 8})
            for (int x : {8, Side - 8})
                names += NameOf(pixels.at(y * Side + x)) + " ";
        return names;
    }

    static constexpr auto Upright = "red blue blue blue ";

    Texture Flag;
    Material& Flagged = Plain(Color::White());
};

// A grey floor with a box on it, in the battle's light and from its camera.
class Sunlight : public DrawingTest
{
protected:
    Sunlight()
    {
        ActivateSceneNow(MakeScene("Test", SceneMode::Additive));
        ActiveScene()->Settings().AmbientLight = {0.58f, 0.66f, 0.84f, 1};
        Sun = MakeNode("Sun").AddComponent<Light>();
        Sun->Color = {0.5f, 0.41f, 0.2f, 1};
        Sun->Shadows = LightShadows::Soft;
        Sun->GetTransform().LookAt({0.55f, -0.72f, 0.42f});
        Pipeline.ShadowMapSize = 256;

        Eye->IsOrthographic = false;
        Eye->FieldOfView = 16;
        Eye->Far = 42;
        Eye->GetTransform().SetPosition({0, 23.53f, -18.39f});
        Eye->GetTransform().SetEuler({52, 0, 0});

        auto& grey = MakeMaterial(Shader::Find("Prop"));
        grey.SetMainColor({0.5f, 0.5f, 0.5f, 1});
        AddShape(MeshShape::Ground, grey, {0, 0, 0}, {100, 1, 100});
        Box = &AddShape(MeshShape::Box, grey, {-1, 1.5f, -1}, {2, 3, 2});
    }

    std::string ColorOfGround(float x, float z)
    {
        const auto pixel = Eye->WorldToScreenPoint({x, 0, z});
        return ColorAt(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
    }

    static constexpr auto InSun = "137 136 133";
    static constexpr auto InShadow = "74 84 107";

    Ref<Light> Sun;
    Ref<MeshRenderer> Box;
};

}

TEST_F(Pictures, TheTopIsAtTheTopAlongEveryRoad)
{
    auto& quad = AddQuad(Flagged);
    RenderTexture first("First", Side, Side, 16), second("Second", Side, Side, 0);
    const int temporary = ShaderPropertyId("Temporary"), picture = ShaderPropertyId("_CameraColorTexture");

    auto onScreen = [&](auto change) {
        return [change] {
            RenderPipelineAsset pipeline;
            TestFeature feature(pipeline);
            RenderPipelineAsset::Active = &pipeline;
            change(pipeline, feature);
            return DrawnFrame();
        };
    };
    auto throughTemporary = [&](const RenderingData&) {
        CommandBuffer{{GetTemporaryTextureCommand{temporary, 16, 16}, BlitCommand{picture, temporary},
                       SetRenderTargetCommand{picture, RenderLoadAction::Clear}, BlitCommand{temporary, picture},
                       ReleaseTemporaryTextureCommand{temporary}}}
            .Submit();
    };

    struct
    {
        const char* Road;
        std::function<std::vector<Color32>()> Draw;
    } cases[] = {
        {"screen", DrawnFrame},
        {"scaled", onScreen([](auto& pipeline, auto&) { pipeline.RenderScale = 0.5f; })},
        {"with samples", onScreen([](auto& pipeline, auto&) { pipeline.Samples = 4; })},
        {"filtered", onScreen([](auto& pipeline, auto&) { pipeline.HasEdgeFilter = true; })},
        {"filtered, with a last pass", onScreen([&](auto& pipeline, auto& feature) {
             pipeline.HasEdgeFilter = true;
             feature.Add(600, throughTemporary);
         })},
        {"a pass among the samples", onScreen([&](auto& pipeline, auto& feature) {
             pipeline.Samples = 4;
             feature.Add(350, throughTemporary);
         })},
        {"the opaque texture", onScreen([&](auto& pipeline, auto& feature) {
             pipeline.HasOpaqueTexture = true;
             feature.Add(550, [](auto&) {
                 DrawNow::Clear(false, true);
                 CommandBuffer{{BlitCommand{ShaderPropertyId("_CameraOpaqueTexture"), {}}}}.Submit();
             });
         })},
        {"texture",
         [&] {
             Eye->SetTargetTexture(&first);
             RunFrame(0);
             return first.ReadPixels();
         }},
        {"blit",
         [&] {
             DrawNow::Blit(&first, &second);
             return second.ReadPixels();
         }},
        {"drawing at once",
         [&] {
             DrawNow::Clear(true, true);
             DrawNow::SetMatrices(Eye->ViewMatrix(), Eye->ProjectionMatrix());
             EXPECT_FALSE(DrawNow::SetPass(Flagged, 1));
             EXPECT_TRUE(DrawNow::SetPass(Flagged, 0));
             DrawNow::DrawMesh(*quad.Mesh, quad.GetTransform().ToWorld());
             return second.ReadPixels();
         }},
    };
    for (auto& c : cases)
        EXPECT_EQ(CornersOf(c.Draw()), Upright) << c.Road;
    EXPECT_EQ(Log.Lines(), std::vector<std::string>());
}

TEST_F(Pictures, AnOverlayCountsInPixelsAndCanHideTheCameras)
{
    struct Overlay final : IOverlay
    {
        std::function<void()> Draw;
        bool Covers = false;

        void DrawOverlay(const Rect&) override { Draw(); }
        bool CoversScreen() const override { return Covers; }
    } overlay;
    auto& quad = AddQuad(Plain(Green));
    const auto filling = glm::scale(glm::translate(Matrix4(1), {32, 32, 0}), {64, 64, 1});
    Pipeline.RenderScale = 0.5f;

    // the stencil lets the left half through, the scissor the upper one
    overlay.Draw = [&] {
        const DepthState ignored{CompareFunction::Always, false};
        DrawNow::Draw({.Shape = *quad.Mesh,
                       .Surface = Flagged,
                       .ToWorld = glm::translate(filling, {-0.5f, 0, 0}),
                       .State = {ignored, StencilState{.Reference = 1, .Pass = StencilOperation::Replace}, 0}});
        DrawNow::SetScissor(PixelArea{0, 32, 64, 32});
        DrawNow::Draw({.Shape = *quad.Mesh,
                       .Surface = Flagged,
                       .ToWorld = filling,
                       .State = {ignored, StencilState{1, CompareFunction::Equal}}});
    };
    Overlays::Add(overlay);
    EXPECT_EQ(CornersOf(DrawnFrame()), "red green green green ");
    EXPECT_TRUE(quad.IsVisible());

    overlay.Covers = true;
    RunFrame(0);
    EXPECT_EQ(CurrentRenderStatistics().Draws, 2);
    EXPECT_FALSE(quad.IsVisible());
    Overlays::Remove(overlay);
}

TEST_F(Pictures, OnlyFrontFacesShowAlsoInAMirror)
{
    auto& quad = AddQuad(Flagged).GetTransform();
    quad.SetLocalScale({-2, 2, 1});
    EXPECT_EQ(CornersOf(DrawnFrame()), "blue red blue blue ");
    quad.SetEuler({0, 180, 0});
    EXPECT_EQ(ColorAt(), "black");
}

TEST_F(Pictures, TheBuiltInShapesFaceOutwards)
{
    for (auto shape :
         {MeshShape::Quad, MeshShape::Ground, MeshShape::Box, MeshShape::Ball, MeshShape::Cylinder, MeshShape::Capsule})
    {
        const auto data = MakeShape(shape);
        for (std::size_t i = 0; i < data.Triangles.size(); i += 3)
        {
            auto corner = [&](std::size_t n) { return data.Vertices[data.Triangles[i + n]]; };
            const auto facing = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
            ASSERT_GT(glm::dot(facing, data.Normals[data.Triangles[i]]), 0) << static_cast<int>(shape);
            ASSERT_GE(glm::dot(facing, corner(0)), 0) << static_cast<int>(shape);
        }
    }
}

TEST_F(Pictures, ATransparentTextureIsPremultipliedAtItsEdges)
{
    RenderTexture texture("Portrait", Side, Side, 0);
    Eye->SetTargetTexture(&texture);
    Eye->Background = {1, 1, 1, 0};
    AddShape(MeshShape::Ball, Plain(Red), {0, 0, 0}, {1, 1, 1});
    RunFrame(0);

    int partlyCovered = 0;
    for (auto& pixel : texture.ReadPixels())
    {
        ASSERT_EQ(pixel, (Color32{pixel.A, 0, 0, pixel.A}));
        partlyCovered += pixel.A > 0 && pixel.A < 255;
    }
    EXPECT_GT(partlyCovered, 20);
}

TEST_F(Pictures, ARefusedChangeLeavesTheOldContents)
{
    auto& mesh = *AddQuad(Flagged).Mesh;
    auto broken = mesh.Data();
    broken.Triangles.back() = 4;
    EXPECT_THROW(mesh.SetData(broken), ArgumentError);
    EXPECT_THROW(Flag.Create(0, 4), ArgumentError);
    EXPECT_THROW(Flag.Create(1, CurrentGraphicsInfo().LargestTextureSize + 1), ArgumentError);
    EXPECT_THROW(Flag.SetPixels({1, 1, 2, 1}, std::array<Color32, 2>()), ArgumentError);

    const auto payload = EncodeMesh(mesh.Data());
    EXPECT_EQ(DecodeMesh(payload), mesh.Data());
    EXPECT_THROW(DecodeMesh(EncodeMesh(broken)), FormatError);
    for (std::size_t length = 0; length < payload.size(); ++length)
        EXPECT_THROW(DecodeMesh(payload.substr(0, length)), FormatError);

    mesh.DropReadableCopy();
    EXPECT_EQ(CornersOf(DrawnFrame()), Upright);
    Flag.SetPixels({1, 0, 1, 1}, std::array{Color32::From(Green)});
    EXPECT_EQ(CornersOf(DrawnFrame()), "red blue blue green ");
}

TEST_F(Pictures, ALargeMeshReachesItsLastVertices)
{
    auto& mesh = *AddQuad(Plain(Red)).Mesh;
    MeshData data;
    data.Vertices.resize(70'000);
    data.Vertices.insert(data.Vertices.end(), {{-1, -1, 0}, {0, 1, 0}, {1, -1, 0}});
    data.Triangles = {0, 1, 2, 70'000, 70'001, 70'002};
    mesh.SetData(data);
    EXPECT_EQ(ColorAt(), "red");
}

TEST_F(Sunlight, ShadowsFallToTheUpperRight)
{
    for (bool isSoft : {false, true})
    {
        Pipeline.HasSoftShadows = isSoft;
        EXPECT_EQ(ColorOfGround(1, 0.3f), InShadow);
        EXPECT_EQ(ColorOfGround(0.25f, -1), InShadow) << "at the foot";
        for (float x = -3.5f; x < 3.5f; x += 0.2f)
            ASSERT_EQ(ColorOfGround(x, -3), InSun) << x;
    }
}

TEST_F(Sunlight, WhatCastsAShadow)
{
    struct
    {
        const char* What;
        std::function<void(bool)> Switch;
    } cases[] = {
        {"its switch", [&](bool isOn) { Box->CastsShadows = isOn; }},
        {"its layer", [&](bool isOn) { Box->Node().SetLayer(isOn ? 0 : 5); }},
        {"the light", [&](bool isOn) { Sun->Shadows = isOn ? LightShadows::Hard : LightShadows::None; }},
        {"the pipeline", [&](bool isOn) { Pipeline.ShadowMapSize = isOn ? 256 : 0; }},
    };
    Eye->Mask = {1};

    // outside the view
    Box->GetTransform().SetPosition({-9.2f, 12, -7});
    Box->GetTransform().SetLocalScale({2, 1, 2});
    for (auto& c : cases)
        for (bool isOn : {true, false})
        {
            c.Switch(isOn);
            EXPECT_EQ(ColorOfGround(0, 0), isOn ? InShadow : InSun) << c.What;
            EXPECT_EQ(Box->IsVisible(), isOn) << c.What;
            c.Switch(true);
        }
}

TEST_F(Sunlight, ASilhouetteCastsTheShadowInPlaceOfTheMesh)
{
    auto data = MakeShape(MeshShape::Box);
    data.Silhouette = {0, 0, 0}; // a mere point
    Box->Mesh->SetData(data);
    EXPECT_EQ(ColorOfGround(1, 0.3f), InSun);
    EXPECT_NE(ColorOfGround(-1, -1.5f), InSun) << "the box itself is there";

    Pipeline.RoughPasses = {"Main"};
    EXPECT_EQ(ColorOfGround(-1, -1.5f), InSun);
}

TEST_F(Sunlight, ShadowsStandStillWhileTheCameraGlides)
{
    // from above and by whole pixels, so that the picture itself only shifts
    constexpr float pixel = 0.125f;
    Pipeline.ShadowMapSize = 64;
    Eye->IsOrthographic = true;
    Eye->OrthographicSize = pixel * Side / 2;
    Eye->GetTransform().SetEuler({90, 0, 0});
    Eye->GetTransform().SetPosition({0, 20, 0});
    const auto first = DrawnFrame();

    for (int step = 1; step < 4; ++step)
    {
        Eye->GetTransform().SetPosition({pixel * static_cast<float>(step), 20, 0});
        const auto moved = DrawnFrame();
        for (int y = 0; y < Side; ++y)
            for (int x = Side / 2 + 2; x < Side; ++x)
                ASSERT_NEAR(moved[y * Side + x - step].R, first[y * Side + x].R, 2) << x << " " << y;
    }
}

TEST_F(Sunlight, ABlobLiesBelowARendererThatIsDrawn)
{
    Pipeline.ShadowMapSize = 0;
    Box->GetTransform().SetPosition({0, 3, 0});
    Box->GetTransform().SetLocalScale({0.1f, 0.1f, 0.1f});
    Box->BlobRadius = 2;
    EXPECT_LT(DrawnFrame()[Side / 2 * Side + Side / 2].R, 40);

    Box->Node().SetLayer(5);
    Eye->Mask = {1};
    EXPECT_EQ(ColorOfGround(0, 0), InSun);
}

TEST_F(Sunlight, ResizesAndChangesOfThePipelineLeaveNoTextureBehind)
{
    Pipeline.ShadowMapSize = 0;
    RunFrame(0);
    const auto before = CurrentRenderStatistics();
    {
        RenderPipelineAsset rich;
        rich.Samples = 4;
        rich.ShadowMapSize = 128;
        rich.HasEdgeFilter = rich.HasDepthTexture = rich.HasOpaqueTexture = true;
        TestFeature feature(rich);
        feature.Add(550, [](auto&) { CommandBuffer{{GetTemporaryTextureCommand{0, 8, 8}}}.Submit(); });
        RenderPipelineAsset::Active = &rich;
        Screen::Width = 100;
        RunFrame(0);

        const auto made = CurrentRenderStatistics().TexturesMade;
        RunFrame(0);
        EXPECT_EQ(CurrentRenderStatistics().TexturesMade, made);
    }
    RenderPipelineAsset::Active = &Pipeline;
    Screen::Width = Side;
    for (int frame = 0; frame < 60; ++frame)
        RunFrame(0);
    EXPECT_EQ(CurrentRenderStatistics().Textures, before.Textures);
    EXPECT_EQ(CurrentRenderStatistics().TextureBytes, before.TextureBytes);
}

TEST_F(Sunlight, AnotherPipelineFindsItsShadersCompiled)
{
    Pipeline.ShadowMapSize = 0;
    RunFrame(0);

    RenderPipelineAsset shady;
    shady.ShadowMapSize = 128;
    TestFeature feature(shady);
    Material own;
    feature.OnCreate = [&] { own.SetShader(Shader::Find("Hidden/DepthCopy")); };
    feature.Add(300, [&](auto&) { DrawNow::Blit(nullptr, nullptr, &own, 0); });

    // a loading screen covers the world
    Eye->Node().SetActive(false);
    RenderPipelineAsset::Active = &shady;
    RunFrame(0);
    const auto compiled = CurrentRenderStatistics().ProgramsCompiled;

    Eye->Node().SetActive(true);
    RunFrame(0);
    EXPECT_EQ(CurrentRenderStatistics().ProgramsCompiled, compiled);
    RenderPipelineAsset::Active = &Pipeline;
}
