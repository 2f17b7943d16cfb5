#pragma once

#include "engine/assets/register_types.h"
#include "engine/device/graphics_mode.h"
#include "engine/device/screen.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/import/shader_importers.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/register_types.h"
#include "engine/render/render_pipeline.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/scenes.h"
#include "engine/scene/start_content.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{

// An off-screen device of 64 x 64 pixels with the engine's own shaders. Its camera shows the world from -1 to 1 in x
// and y, looks along z from -10, and clears to black.
class DrawingTest : public testing::Test
{
protected:
    static constexpr int Side = 64;

    static constexpr Color Red{1, 0, 0, 1};
    static constexpr Color Green{0, 1, 0, 1};
    static constexpr Color Blue{0, 0, 1, 1};

    explicit DrawingTest(void (*registerMoreTypes)(TypeTable&) = [](TypeTable&) {})
    {
        ResetLoop();
        RegisterAssetTypes(Types());
        RegisterSceneTypes(Types());
        RegisterRenderTypes(Types());
        registerMoreTypes(Types());
        Types().Seal();
        RegisterShaderImporter();
        RegisterPaintingImporter();
        InstallSceneSteps();
        StartGraphicsMode(GraphicsMode::OffScreen);
        StartGraphics();
        Screen::Width = Screen::Height = Side;
        StartContent(EngineShaders());
        RenderPipelineAsset::Active = &Pipeline;
        Eye = &AddCamera();
    }

    ~DrawingTest() override
    {
        DestroyAllScenes();
        StopContent();
        FinishDrawing(); // the driver would crash if the process ended while it still compiles shaders
    }

    static std::map<std::string, std::string> EngineShaders()
    {
        std::map<std::string, std::string> files;
        const DiskFolder folder("content/Shaders");
        for (auto& path : folder.List())
            if (path.ends_with(".glsl"))
                files["Shaders/" + path] = folder.Read(path);
        for (std::string name : {"Actor", "Prop", "Unlit", "Hidden/BlitCopy", "Hidden/Blob", "Hidden/DepthCopy",
                                 "Hidden/EdgeFilter", "Unlit/DebugLinesShader"})
            files["Shaders/" + name + ".shader"] = folder.Read(name + ".shader");
        return files;
    }

    static Camera& AddCamera()
    {
        auto& camera = *MakeNode("Camera").AddComponent<Camera>();
        camera.GetTransform().SetPosition({0, 0, -10});
        camera.IsOrthographic = true;
        camera.OrthographicSize = 1;
        camera.Far = 20;
        return camera;
    }

    Material& MakeMaterial(Ref<Shader> shader) { return _materials.emplace_back(shader); }

    Material& Plain(const Color& color)
    {
        auto& material = MakeMaterial(Shader::Find("Unlit"));
        material.SetMainColor(color);
        return material;
    }

    MeshRenderer& AddShape(MeshShape shape, Material& material, Vector3 position, Vector3 scale)
    {
        auto& renderer = *MakeNode("Shape").AddComponent<MeshRenderer>();
        renderer.Mesh = &_meshes.emplace_back(MakeShape(shape));
        renderer.SetSharedMaterial(&material);
        renderer.GetTransform().SetPosition(position);
        renderer.GetTransform().SetLocalScale(scale);
        return renderer;
    }

    // one that fills the view
    MeshRenderer& AddQuad(Material& material, float z = 0)
    {
        return AddShape(MeshShape::Quad, material, {0, 0, z}, {2, 2, 1});
    }

    static std::vector<Color32> DrawnFrame()
    {
        RunFrame(0);
        return ReadScreen();
    }

    // "red", "black" and the like for a pure colour, else its numbers
    static std::string NameOf(const Color32& pixel)
    {
        constexpr const char* names[] = {"black", "red", "green", "yellow", "blue", "magenta", "cyan", "white"};
        auto isPure = [](int part) { return part < 8 || part > 247; };
        if (isPure(pixel.R) && isPure(pixel.G) && isPure(pixel.B))
            return names[pixel.R / 128 + pixel.G / 128 * 2 + pixel.B / 128 * 4];
        return Format("{0} {1} {2}", int{pixel.R}, int{pixel.G}, int{pixel.B});
    }

    // of a new frame, from the bottom left
    static std::string ColorAt(int x = Side / 2, int y = Side / 2) { return NameOf(DrawnFrame()[y * Side + x]); }

    RecordedLog Log;
    RenderPipelineAsset Pipeline;
    Ref<Camera> Eye;

private:
    std::deque<Material> _materials;
    std::deque<Mesh> _meshes;
};

}
