#include "tools/art/model/model_importer.h"

#include "tools/art/model/meshing.h"
#include "tools/art/model/model_writer.h"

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

void DescribeModel(SourceFile& source)
{
    for (auto& variant : ReadModelText(source))
        GiveShapes(source, std::make_shared<const ModelText>(std::move(variant)));
}

}

void RegisterModelImporter() { Importers::Add({".model", 1, DescribeModel}); }

}
