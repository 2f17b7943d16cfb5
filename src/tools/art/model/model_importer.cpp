#include "tools/art/model/model_importer.h"

#include "tools/art/model/meshing.h"
#include "tools/art/model/model_writer.h"
#include "tools/art/picture/picture_importer.h"

#include <algorithm>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

struct Detail
{
    std::string Suffix;
    int Budget;
};

std::vector<Detail> DetailsOf(const ModelText& text)
{
    std::vector<Detail> details{{text.Variant.empty() ? "" : "_" + text.Variant, text.BattleBudget}};
    if (text.MenuBudget > 0)
        details.push_back({"_" + text.Variant + "Menu", text.MenuBudget});
    return details;
}

void GiveShapes(SourceFile& source, const std::shared_ptr<const ModelText>& text)
{
    for (auto& detail : DetailsOf(*text))
        GiveModel(source, text->Frame, detail.Suffix);
    source.AddBake({[text, address = source.Address()](Bake& bake) {
        const Meshing meshing(*text, true, [&](auto& fault) { bake.Report(fault); });
        for (auto& detail : DetailsOf(*text))
            WriteMeshes(bake, text->Frame, address + detail.Suffix, meshing.Detail(detail.Budget));
    }});
}

// The finest detail once more, without its bare parts. Answers its suffix.
std::string GiveUnworn(SourceFile& source, ModelText text)
{
    const std::string suffix = "_Unworn";
    for (auto& node : text.Frame.Nodes)
        node.Outfit.Components.clear(), node.Outfit.Blueprint.clear();
    GiveModel(source, text.Frame, suffix);
    source.AddBake({[text = std::move(text), address = source.Address() + suffix](Bake& bake) {
        // the whole model's bake reports what is wrong with it
        const Meshing meshing(text, false, [](auto&) {});
        WriteMeshes(bake, text.Frame, address, meshing.Detail(DetailsOf(text).back().Budget));
    }});
    return suffix;
}

void GiveIcon(SourceFile& source, const ModelText& text)
{
    const bool hasBareParts = std::ranges::any_of(text.Parts, &Part::IsBare);
    auto icon = *text.Icon;
    icon.Shown = source.Address() + (hasBareParts ? GiveUnworn(source, text) : DetailsOf(text).back().Suffix);
    GivePicture(source, source.Address() + "_Icon", icon);
}

void DescribeModel(SourceFile& source)
{
    auto variants = ReadModelText(source);
    if (auto first = std::ranges::find_if(variants, [](auto& text) { return text.Icon.has_value(); });
        first != variants.end())
        GiveIcon(source, *first);
    for (auto& variant : variants)
        GiveShapes(source, std::make_shared<const ModelText>(std::move(variant)));
}

}

void RegisterModelImporter() { Importers::Add({".model", 2, DescribeModel}); }

}
