/*
 * Holds the parts of SetItemsConfig that need more than forward declarations: the pieces can be
 * converted to their common base only where the item classes are complete.
 */
#include "config/items/set_items_config.h"

#include "config/ab/ab_config.h"
#include "config/items/item_configs.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A piece that is not set stays in its place as null, so callers have to check each entry.
std::array<AWearableMetaItemConfig*, 3> SetItemsConfig::Items() const { return {Head, Body, Legs}; }

void SetItemsConfig::Describe(Lib::Engine::TypeBuilder<SetItemsConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig, IImportableConfig>({
        FIELD(LocalizationId, .Json = "_localizationId"),
        FIELD(Head, .Json = "_head"),
        FIELD(Body, .Json = "_body"),
        FIELD(Legs, .Json = "_legs"),
    });
}

}
