#pragma once

#include "engine/assets/content_build.h"
#include "engine/scene/node_files.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/register_types.h"
#include "engine/ui/text/font_importer.h"
#include "engine/ui/text_label.h"
#include "engine/ui/theme.h"
#include "tests/support/drawing_test.h"

namespace Lib::Engine
{

// A canvas of one pixel per unit, with the game's theme and fonts and the icon "Soft".
class TextTest : public DrawingTest
{
protected:
    using Sources = std::map<std::string, std::string>;

    explicit TextTest(Sources files = {}) : DrawingTest(RegisterUiTypes)
    {
        RegisterFontImporter();
        StartCanvases();
        Screen::Width = 1920;
        Screen::Height = 1080;
        auto build = std::make_unique<MemoryFolder>();
        EXPECT_EQ(FaultsOf(std::move(files), *build, true), std::vector<std::string>());
        Content = &StartContent(std::move(build), FileForm::Build);
        Root = &MakeNode("Canvas").AddComponent<Canvas>()->Node();
    }

    // The theme is that of these files afterwards, and ends with the call.
    static std::vector<std::string> FaultsOf(Sources files, IContentFolder& build, bool withBakes = false)
    {
        files.merge(EngineShaders());
        const DiskFolder content("content");
        for (auto& path : content.List())
            if (path.starts_with("Fonts/") || path.starts_with("Shaders/UI/") || path == "Theme.asset")
                files.emplace(path, content.Read(path));
        files.emplace("Project.asset", R"({ "$type": "ProjectSettings" })");
        files.emplace("Icons/Soft.asset", R"({ "$type": "Sprite", "Area": [0, 0, 128, 128] })");

        MemoryFolder source(std::move(files));
        NodeTreeReader trees;
        return BuildContent(source, build, {.Trees = &trees, .BeforeLoad = LoadFirstFiles, .WithBakes = withBakes})
            .Faults;
    }

    // in the middle of the screen
    template <class T>
    T& AddPart(Vector2 size, SceneNode* parent = nullptr)
    {
        auto& part = *MakeNode("Part", parent ? parent : Root.Get()).template AddComponent<T>();
        RectOf(part).SetSizeDelta(size);
        return part;
    }

    TextLabel& AddLabel(std::string_view text, std::string style = "body", Vector2 size = {1800, 1000})
    {
        auto& label = AddPart<TextLabel>(size);
        label.SetStyle(std::move(style));
        label.SetCaption(text);
        return label;
    }

    AssetStore* Content = nullptr;
    Ref<SceneNode> Root;
};

}
