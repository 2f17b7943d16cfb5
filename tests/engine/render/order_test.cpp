// What is drawn when: queues, events, cameras and layers; and what passes can do.

#include "engine/render/command_buffer.h"
#include "engine/render/render_statistics.h"
#include "tests/engine/render/test_feature.h"
#include "tests/support/drawing_test.h"

using namespace Lib::Engine;

namespace
{

class Order : public DrawingTest
{
protected:
    // It writes no depth, so the last one drawn shows.
    Material& InQueue(int queue, const Color& color)
    {
        auto& material = Plain(color);
        material.SetQueue(queue);
        material.SetInt(ShaderPropertyId("_ZWrite"), 0);
        return material;
    }

    static TestFeature::Work Fill(const Color& color)
    {
        return [=](auto&) { DrawNow::Clear(false, true, color); };
    }
};

}

TEST_F(Order, RenderersGoByQueueThenByDistance)
{
    struct
    {
        int NearQueue, FarQueue;
        const char* Last;
    } cases[] = {
        {2000, 2000, "blue"},                      // near to far
        {2500, 2000, "red"},                       // the ground last
        {2500, 2500, "blue"}, {2501, 2501, "red"}, // far to near
        {3000, 3001, "blue"}, {2500, 2501, "blue"},
    };
    auto& near = InQueue(0, Red);
    auto& far = InQueue(0, Blue);
    AddQuad(far, 1);
    AddQuad(near, 0);
    for (auto& c : cases)
    {
        near.SetQueue(c.NearQueue);
        far.SetQueue(c.FarQueue);
        EXPECT_EQ(ColorAt(), c.Last) << c.NearQueue << " " << c.FarQueue;
    }
}

TEST_F(Order, PassesGoByEventThenByEnqueuing)
{
    struct
    {
        int Queue, RedEvent, GreenEvent;
        const char* Last;
    } cases[] = {
        {2500, 250, 250, "blue"}, {2500, 300, 250, "red"},   {2501, 350, 300, "blue"},
        {3000, 500, 350, "red"},  {3000, 550, 550, "green"}, {3000, 600, 550, "red"},
    };
    auto& material = InQueue(0, Blue);
    AddQuad(material);
    for (int samples : {1, 4})
        for (auto& c : cases)
        {
            Pipeline.Samples = samples;
            TestFeature first(Pipeline), second(Pipeline);
            first.Add(c.RedEvent, Fill(Red));
            second.Add(c.GreenEvent, Fill(Green));
            material.SetQueue(c.Queue);
            EXPECT_EQ(ColorAt(), c.Last) << c.Queue << " " << c.RedEvent << " " << c.GreenEvent;
        }
}

TEST_F(Order, APassThatThrowsIsLoggedOnceAndLeavesNothingBehind)
{
    RenderTexture elsewhere("Elsewhere", 4, 4, 0);
    TestFeature feature(Pipeline);
    feature.Add(300, [&](auto&) {
        DrawNow::SetActiveTarget(&elsewhere);
        DrawNow::SetMatrices(Matrix4(2), Matrix4(0));
        throw InvalidOperationError("Broken.");
    });
    feature.Add(300, Fill(Green));
    AddShape(MeshShape::Quad, InQueue(3000, Red), {0, 0, 0}, {1, 1, 1});

    EXPECT_EQ(ColorAt(), "red");
    EXPECT_EQ(ColorAt(2, 2), "green");
    EXPECT_EQ(Log.Lines(), std::vector<std::string>{"Exception: Broken."});
}

TEST_F(Order, FeaturesAreCreatedOnceAndFindThePictureSet)
{
    TestFeature feature(Pipeline);
    std::string trace;
    feature.OnCreate = [&] { trace += "created, "; };
    feature.OnAsked = [&](const RenderingData& data) {
        auto& globals = GlobalShaderValues();
        trace += Format("{0} {1} {2}, ", data.ScaledWidth, globals.GetVector(ShaderPropertyId("_ScaledScreenParams")).x,
                        globals.GetTexture(ShaderPropertyId("_CameraColorTexture"))->Width());
    };
    RunFrame(0);
    Pipeline.MostLines = 60; // so few less are not worth a stretch
    RunFrame(0);
    Pipeline.RenderScale = 0.75f;
    RunFrame(0);

    // not for a camera with a texture
    RenderTexture texture("Texture", 4, 4, 0);
    Eye->SetTargetTexture(&texture);
    RunFrame(0);
    EXPECT_EQ(trace, "created, 64 64 64, 64 64 64, 45 45 45, ");
}

TEST_F(Order, CamerasGoByTextureThenByOrder)
{
    auto& small = AddShape(MeshShape::Quad, Plain(Red), {0, 0, 5}, {1, 1, 1});
    small.Node().SetLayer(1);
    auto& large = AddQuad(Plain(Green));
    Eye->Mask = {1 << 0};
    auto& other = AddCamera();
    other.Mask = {1 << 1};
    other.Background = Blue;

    struct
    {
        int OrderOfOther;
        CameraClear Clear;
        const char *Middle, *Rim;
        int Draws;
    } cases[] = {
        {-1, CameraClear::Color, "green", "green", 1},
        {0, CameraClear::Color, "red", "blue", 1},
        {1, CameraClear::DepthOnly, "red", "green", 2},
    };
    for (auto& c : cases)
    {
        other.Order = c.OrderOfOther;
        other.Clear = c.Clear;
        EXPECT_EQ(ColorAt(), c.Middle) << c.OrderOfOther;
        EXPECT_EQ(ColorAt(2, 2), c.Rim) << c.OrderOfOther;
        EXPECT_EQ(CurrentRenderStatistics().Draws, c.Draws) << c.OrderOfOther;
    }

    Pipeline.Samples = 4;
    Pipeline.HasEdgeFilter = true;
    EXPECT_EQ(ColorAt(), "red");
    EXPECT_EQ(ColorAt(2, 2), "green");

    // its picture is on the other's quad in the same frame
    RenderTexture texture("Texture", Side, Side, 16);
    other.Clear = CameraClear::Color;
    other.SetTargetTexture(&texture);
    large.SetSharedMaterial(&Plain(Color::White()));
    large.SharedMaterial()->SetTexture(ShaderPropertyId("_MainTex"), &texture);
    EXPECT_EQ(ColorAt(2, 2), "blue");

    texture.Release();
    EXPECT_EQ(ColorAt(), "white");
    EXPECT_FALSE(small.IsVisible());

    Eye->SetEnabled(false);
    EXPECT_EQ(ColorAt(), "black");
}

TEST_F(Order, AChangeOfARendererShowsInTheSameFrame)
{
    auto& quad = AddQuad(Plain(Red));
    auto& away = MakeNode("Away");
    away.GetTransform().SetPosition({5, 0, 0});
    Eye->Mask = {1};

    const std::function<void(bool)> switches[] = {
        [&](bool isOn) { quad.SetEnabled(isOn); },
        [&](bool isOn) { quad.Node().SetActive(isOn); },
        [&](bool isOn) { quad.Node().SetLayer(isOn ? 0 : 15); },
        [&](bool isOn) { quad.Node().SetParent(isOn ? nullptr : &away, false); },
    };
    for (auto& change : switches)
        for (bool isOn : {false, true})
        {
            change(isOn);
            EXPECT_EQ(ColorAt(), isOn ? "red" : "black") << &change - switches;
            EXPECT_EQ(quad.IsVisible(), isOn) << &change - switches;
        }

    LeaveOutDrawing(true);
    quad.Node().SetLayer(15);
    EXPECT_EQ(ColorAt(), "red");
    EXPECT_FALSE(quad.IsVisible());
    LeaveOutDrawing(false);
}

TEST_F(Order, WhatIsStillStaysBesideWhatMoves)
{
    auto& backdrop = AddQuad(Plain(Blue), 5);
    auto& ball = AddShape(MeshShape::Ball, Plain(Red), {-0.5f, 0, 0}, {0.4f, 0.4f, 0.4f});
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"nothing", [] {}},
        {"it moves", [&] { ball.GetTransform().SetPosition({0.3f, 0.2f, 0}); }},
        {"its colour", [&] { ball.SharedMaterial()->SetMainColor(Green); }},
        {"a blob", [&] { ball.BlobRadius = 0.5f; }},
        {"it goes", [&] { ball.SetEnabled(false); }},
        {"it comes", [&] { ball.SetEnabled(true); }},
        {"the still one moves", [&] { backdrop.GetTransform().SetPosition({1, 0, 5}); }},
        {"the camera moves", [&] { Eye->GetTransform().SetPosition({0.1f, 0, -10}); }},
        {"the background", [&] { Eye->Background = Red; }},
        {"fewer lines", [&] { Pipeline.MostLines = 24; }},
        {"a filter", [&] { Pipeline.HasEdgeFilter = true; }},
    };
    for (auto& [what, change] : changes)
    {
        backdrop.IsStill = true;
        RunFrame(0);
        change();
        const auto kept = DrawnFrame();
        backdrop.IsStill = false;
        EXPECT_EQ(kept, DrawnFrame()) << what;
    }

    // it is not drawn at all
    backdrop.IsStill = true;
    EXPECT_EQ(ColorAt(62, 2), "blue");
    backdrop.SharedMaterial()->SetMainColor(Green);
    EXPECT_EQ(ColorAt(62, 2), "blue");
}

TEST_F(Order, EachPassOfAShaderIsOneDrawUnlessItIsSkipped)
{
    AddShape(MeshShape::Ball, MakeMaterial(Shader::Find("Actor")), {0, 0, 0}, {1, 1, 1});
    RunFrame(0);
    EXPECT_EQ(CurrentRenderStatistics().Draws, 2);

    Pipeline.SkippedPasses = {"Outline"};
    RunFrame(0);
    EXPECT_EQ(CurrentRenderStatistics().Draws, 1);
}

TEST_F(Order, APassDrawsTheCulledRenderersAgain)
{
    // green on the left hides half of the red one
    AddShape(MeshShape::Quad, Plain(Green), {-0.5f, 0, 0}, {1, 2, 1});
    AddQuad(Plain(Red), 1).Node().SetLayer(1);
    const std::vector<std::string> outline{"Outline"};

    struct
    {
        const char* What;
        RendererSelection Selection;
        const char *Left, *Right;
    } cases[] = {
        {"all", {}, "green", "red"},
        {"a layer, behind the copied depth", {.Layers = {2}}, "black", "red"},
        {"other queues", {.FirstQueue = 2501}, "black", "black"},
        {"a pass that they lack", {.PassNames = outline}, "black", "black"},
        {"another material", {.Layers = {1}, .OtherMaterial = &Plain(Blue)}, "blue", "black"},
        {"only where hidden", {.Layers = {2}, .State = {DepthState{CompareFunction::Greater, false}}}, "red", "black"},
        {"from the side", {.Layers = {1}, .CameraOffset = {-1, 0, 0}}, "black", "green"},
    };
    RenderTexture again("Again", Side / 4, Side / 4, 16);
    auto& depthCopy = MakeMaterial(Shader::Find("Hidden/DepthCopy"));
    Pipeline.HasDepthTexture = true;
    Pipeline.Samples = 4;
    for (auto& c : cases)
    {
        TestFeature feature(Pipeline);
        feature.Add(350, [&](const RenderingData& data) {
            CommandBuffer{{BlitCommand{ShaderPropertyId("_CameraDepthTexture"), &again, &depthCopy, 0},
                           ClearRenderTargetCommand{false, true, {}}}}
                .Submit();
            data.Renderers.Draw(c.Selection);
        });
        RunFrame(0);
        const auto pixels = again.ReadPixels();
        EXPECT_EQ(NameOf(pixels[8 * 16 + 4]), c.Left) << c.What;
        EXPECT_EQ(NameOf(pixels[8 * 16 + 12]), c.Right) << c.What;
    }
}

TEST_F(Order, ABufferSkipsWhatHasBeenDestroyed)
{
    for (int destroyed = 0; destroyed < 4; ++destroyed)
    {
        auto mesh = std::make_unique<Mesh>(DrawNow::FullscreenTriangle().Data());
        auto material = Plain(Red).Copy();
        auto target = std::make_unique<RenderTexture>("Target", 4, 4, 0);
        RenderTexture before("Before", 4, 4, 0);
        const CommandBuffer buffer{{SetRenderTargetCommand{&before}, SetRenderTargetCommand{target.get()},
                                    DrawMeshCommand{mesh.get(), Matrix4(1), material.get()}}};

        // the values at the time of submitting count
        material->SetMainColor(Green);
        if (destroyed == 1)
            mesh.reset();
        if (destroyed == 2)
            material.reset();
        if (destroyed == 3)
            target.reset();
        buffer.Submit();

        EXPECT_EQ(NameOf((target ? *target : before).ReadPixels()[5]), destroyed == 0 ? "green" : "black") << destroyed;
    }
}
