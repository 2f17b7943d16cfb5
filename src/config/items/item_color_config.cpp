#include "config/items/item_color_config.h"

#include "config/ab/ab_config.h"
#include "config/ab/ab_config_context.h"
#include "config/resources/resource_provider.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

namespace
{

std::optional<Lib::Engine::Map<std::string, ItemColorConfig*>> _metaUidToColor;

auto& Colors()
{
    if (_metaUidToColor)
        return *_metaUidToColor;

    Lib::Engine::Map<std::string, ItemColorConfig*> colors;
    auto& resources = Lib::Engine::Resources::ResourceProvider::Instance();
    // a colour and its variants share an id
    for (auto* color : resources.GetResourcesWithABFlags<ItemColorConfig>(ABConfigContext::Flags()))
        if (!color->MetaUid.empty())
            colors.Add(color->MetaUid, color);
    return _metaUidToColor.emplace(std::move(colors));
}

}

ItemColorConfig* ItemColorConfig::GetColorConfigByMetaUid(std::string_view metaUid)
{
    auto* color = Colors().Find(metaUid);
    return color ? *color : nullptr;
}

ItemColorConfig& ItemColorConfig::GetRandomColor()
{
    auto& colors = Colors();
    return *colors.EntryAt(std::size_t(Lib::Engine::Random::Int(0, int(colors.Count())))).Value;
}

void ItemColorConfig::StaticInit() { _metaUidToColor.reset(); }

void Describe(Lib::Engine::EnumBuilder<ItemColorType>& values) { values.Define({VALUE(Common), VALUE(Legendary)}); }

void ItemColorConfig::Describe(Lib::Engine::TypeBuilder<ItemColorConfig>& type)
{
    type.Define<Lib::Engine::Asset, ILootDrop, IABConfig, IImportableConfig>({
        FIELD(MetaUid, .Json = "_metaUid"),
        FIELD(PrimaryIconColor),
        FIELD(SecondaryIconColor),
        FIELD(PrimaryColor),
        FIELD(SecondaryColor),
        FIELD(TertiaryColor),
        FIELD(EmissiveColor),
        FIELD(ColorType),
    });
}

}
