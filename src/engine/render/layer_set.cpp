#include "engine/render/layer_set.h"

#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/layers.h"

namespace Lib::Engine
{

static constexpr std::string_view AllBut = "all but ";

std::string LayerSet::ToText() const
{
    if (*this == All())
        return "all";

    // only this form can hold the layers without a name
    const bool isAllBut = Has(31) && LayerName(31).empty();
    std::string names;
    for (int layer = 0; layer < 32; ++layer)
        if (Has(layer) != isAllBut && !LayerName(layer).empty())
            names += (names.empty() ? "" : ", ") + LayerName(layer);
    return isAllBut ? std::string(AllBut) + names : names;
}

bool LayerSet::FromText(std::string_view text)
{
    if (text == "all" || text.empty())
    {
        *this = text.empty() ? LayerSet() : All();
        return true;
    }
    const bool isAllBut = text.starts_with(AllBut);
    std::uint32_t named = 0;
    for (auto name : Split(text.substr(isAllBut ? AllBut.size() : 0), ','))
    {
        const int layer = LayerNumber(Trim(name));
        if (layer < 0)
            return false;
        named |= 1u << layer;
    }
    Bits = isAllBut ? ~named : named;
    return true;
}

void LayerSet::Describe(TypeBuilder<LayerSet>& type)
{
    type.Define({FIELD(Bits)});
    type.TextForm("names of layers, as \"Default, Bushes\" or \"all but NotVisible\"");
}

}
