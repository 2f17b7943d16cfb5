#include "tools/art/model/model_importer.h"

#include "tools/art/gltf/gltf_import.h"
#include "tools/art/model/meshing.h"
#include "tools/art/model/model_writer.h"
#include "tools/art/picture/picture_importer.h"

#include <algorithm>
#include <model_makers.h>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr int leastIconBudget = 3000;

void GiveShapes(SourceFile& source, const std::shared_ptr<const ModelText>& text)
{
    for (auto& detail : text->Details())
        GiveModel(source, text->Frame, detail.Suffix);
    source.AddBake({[text, address = source.Address()](Bake& bake) {
        const Meshing meshing(*text, true, [&](auto& fault) { bake.Report(fault); });
        for (auto& detail : text->Details())
            WriteMeshes(bake, text->Frame, address + detail.Suffix, meshing.Detail(detail.Budget));
    }});
}

// The model once more, fine and without its bare parts. Answers its suffix.
std::string GiveSitter(SourceFile& source, ModelText text)
{
    const std::string suffix = "_Sitter";
    for (auto& node : text.Frame.Nodes)
        node.Outfit.Components.clear(), node.Outfit.Blueprint.clear();
    GiveModel(source, text.Frame, suffix);
    source.AddBake({[text = std::move(text), address = source.Address() + suffix](Bake& bake) {
        // the whole model's bake reports what is wrong with it
        const Meshing meshing(text, false, [](auto&) {});
        WriteMeshes(bake, text.Frame, address, meshing.Detail(std::max(text.MenuBudget, leastIconBudget)));
    }});
    return suffix;
}

void GiveIcon(SourceFile& source, const ModelText& text)
{
    const bool needsSitter =
        text.File.empty() && (text.MenuBudget == 0 || std::ranges::any_of(text.Parts, &Part::IsBare));
    auto icon = *text.Icon;
    icon.Shown = source.Address() + (needsSitter ? GiveSitter(source, text) : text.Details().back().Suffix);
    GivePicture(source, source.Address() + "_Icon", icon);
}

void DescribeModel(SourceFile& source)
{
    bool hasIcon = false, hasClips = false;
    for (auto& variant : ReadModelText(source))
    {
        if (variant.Icon && !std::exchange(hasIcon, true))
            GiveIcon(source, variant);
        if (variant.File.empty())
            GiveShapes(source, std::make_shared<const ModelText>(std::move(variant)));
        else
            GiveGltfModel(source, variant, !std::exchange(hasClips, true));
    }
}

}

void RegisterModelImporter() { Importers::Add({".model", modelMakers, DescribeModel}); }

}
