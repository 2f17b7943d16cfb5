/*
 * Gives canvas tests a running engine with one canvas built from blueprint text. The constructor
 * registers types, seals them and then starts graphics and canvases; Show swaps in a new canvas,
 * and Named finds nodes on it. On the way out the scenes and the content go, and the log must hold
 * exactly as many lines as the test announced.
 */
#pragma once

#include "engine/assets/catalogue.h"
#include "engine/assets/content_loads.h"
#include "engine/scene/copying.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/register_types.h"
#include "tests/support/drawing_test.h"

namespace Lib::Engine
{

// "160x768", in whole numbers
inline std::string PairText(float first, const char* between, float second)
{
    return std::to_string(std::lround(first)) + between + std::to_string(std::lround(second));
}

// A screen of 1920 x 1080 pixels that shows one blueprint at a time.
class OneCanvasTest : public testing::Test
{
protected:
    explicit OneCanvasTest(GraphicsMode mode = GraphicsMode::None)
    {
        ResetLoop();
        RegisterAssetTypes(Types());
        RegisterSceneTypes(Types());
        RegisterRenderTypes(Types());
        RegisterUiTypes(Types());
        Types().Seal();
        RegisterShaderImporter();
        InstallSceneSteps();
        StartGraphicsMode(mode);
        StartGraphics();
        StartCanvases();
        Screen::Width = 1920;
        Screen::Height = 1080;
    }

    ~OneCanvasTest() override
    {
        DestroyAllScenes();
        StopContent();
        // Comes last so that lines logged while the scenes go down count as well.
        EXPECT_EQ(Log.Lines().size(), ExpectedLogLines) << testing::PrintToString(Log.Lines());
    }

    // Puts nodes, as a file lists them, on a new root canvas in place of the last one. No frame runs.
    SceneNode& Show(const std::string& children)
    {
        DestroyAllScenes();
        std::map<std::string, std::string> files{
            {"Screen.blueprint", R"({ "rect": {}, "Canvas": {}, "children": [)" + children + "] }"}};
        const DiskFolder shaders("content/Shaders");
        for (auto& path : shaders.List())
            if (HasGraphics() &&
                (path.starts_with("UI/") || path.ends_with(".glsl") || path.starts_with("Hidden/Blit")))
                files["Shaders/" + path] = shaders.Read(path);
        StartContent(files);
        return Instantiate(*Ref<SceneNode>(Catalogue::Files().Store().Load<SceneNode>("Screen")));
    }

    template <class T = RectTransform>
    static T& Named(std::string_view name)
    {
        // Some node must have this name and a T, or there is nothing to return. Inactive nodes are
        // found too.
        Ref<T> found;
        VisitAllNodes(true,
                      [&](const SceneNode& node) { return node.Name() == name && (found = node.FindComponent<T>()); });
        return *found;
    }

    // Members exist before the constructor body runs, so lines logged during the set-up count too.
    RecordedLog Log;
    std::size_t ExpectedLogLines = 0;
};

}
