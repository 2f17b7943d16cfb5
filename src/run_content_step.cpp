#include "content_step.h"

#include "config/app_settings/build_tag.h"
#include "engine/base/error.h"
#include "engine/scene/layers.h"
#include "engine/scene/node_files.h"
#include "tools/level/level_tool.h"

#include <cstdio>

using namespace Lib::Engine;

// Programs of one version with unequal content have unequal tags.
static void AddHashToBuildTag(IContentFolder& build, const ContentBuild& content)
{
    constexpr auto address = "Resources/BuildTag";
    auto* tag = content.Store->Load<App::Settings::BuildTag>(address);
    if (!tag)
        throw FileNotFoundError("The content has no Resources/BuildTag.");
    char digits[10];
    std::snprintf(digits, sizeof digits, "+%08x", content.Hash);
    tag->Tag += digits;
    build.Write(std::string(address) + ".asset", content.Store->TextOf(address, FileForm::Build));
}

ContentBuild RunContentStep(IContentFolder& source, IContentFolder& build, App::Level::MapShow* show)
{
    static NodeTreeReader trees;
    RegisterAllImporters();
    auto result = App::Level::BuildContentWithMaps(
        source, build, {.Trees = &trees, .BeforeLoad = LoadLayerNames, .WithBakes = true}, {.Show = show});
    if (result.Faults.empty())
        AddHashToBuildTag(build, result);
    return result;
}
