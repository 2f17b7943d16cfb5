/*
 * Describes how a crate and its type are read from assets. Two of the fields also serve as parts
 * of longer names.
 */
#include "config/meta/crate_config.h"

#include "battle/foundation/audio/audio_key.h"
#include "config/loot/loot_drop_table.h"
#include "engine/describe/type_builder.h"
#include "engine/render/material.h"
#include "engine/render/sprite.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void Describe(Lib::Engine::EnumBuilder<CrateType>& values) { values.Define({VALUE(Chest), VALUE(Class)}); }

void CrateConfig::Describe(Lib::Engine::TypeBuilder<CrateConfig>& type)
{
    // An id of "gold" makes DropTableMetaUid return "gold_table", and the same LocalizationId
    // gives the title key "crate.gold.name".
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(MetaUid, .Json = "_metaUid"),
        FIELD(LocalizationId, .Json = "_localizationId", .Tooltip = "Unique name for localization keys."),
        FIELD(Type),
        FIELD(DropTable),
        FIELD(BoxOpenAnimation),
        FIELD(BoxOpenAudioKey),
        FIELD(BoxMaterial),
        FIELD(BoxLogoMaterial),
        FIELD(LeagueChestIcon),
    });
}

}
