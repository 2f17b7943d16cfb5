#include "config/meta/ad_configs.h"

#include "config/ab/ab_config.h"
#include "config/loot/loot_drop_table.h"
#include "config/loot/plain_drops.h"
#include "config/meta/crate_config.h"
#include "config/meta/find_config.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

std::optional<std::int32_t> AdPlacementConfig::IsCurrencyOnly() const
{
    auto& drops = CrateConfig->DropTable->AlwaysDrops();
    if (drops.size() != 1 || !dynamic_cast<const CurrencyDrop*>(drops[0].Item.get()))
        return {};
    return drops[0].MinCount;
}

AdPlacementConfig* AdPlacementsConfig::GetConfigByMetaUid(std::string_view metaUid) const
{
    return FindConfig(Placements, &AdPlacementConfig::MetaUid, metaUid);
}

void AdPlacementConfig::Describe(TypeBuilder<AdPlacementConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(MetaUid, .Json = "_metaUid"),
        FIELD(AndroidAdUnitId, .Json = "_androidAdUnitId"),
        FIELD(IOSAdUnitId, .Json = "_iOSAdUnitId"),
        FIELD(CrateConfig, .Json = "_crateConfig"),
    });
}

void AdPlacementsConfig::Describe(TypeBuilder<AdPlacementsConfig>& type)
{
    type.Define<Asset>({FIELD(Placements, .Json = "_placements")});
}

void StoreAdPlacementData::Describe(TypeBuilder<StoreAdPlacementData>& type)
{
    type.Define({
        FIELD(TitleLocalizationKey, .Json = "_titleLocalizationKey", .Former = "_titleKey"),
        FIELD(Icon, .Json = "_icon"),
        FIELD(PlacementConfig, .Json = "_placementConfig"),
    });
}

void StoreAdPlacementsConfig::Describe(TypeBuilder<StoreAdPlacementsConfig>& type)
{
    type.Define<Asset, IImportableConfig>({FIELD(Placements, .Json = "_placements")});
}

void AdMegacrateConfig::Describe(TypeBuilder<AdMegacrateConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(ImpressionsRequired, .Json = "_impressionsRequired"),
        FIELD(CrateConfig, .Json = "_crateConfig"),
    });
}

}
