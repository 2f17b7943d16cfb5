/*
 * Tells the engine's type system about the item configs. The Describe functions list the fields
 * and bases of some of them, while those of the other types are defined beside their classes.
 * RegisterItemsConfigs then adds the types to the table that it is given. A new config class of
 * this group therefore needs two things: a Describe and a line in the registration.
 */
#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/items/gear_score_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "config/items/item_fuse_config.h"
#include "config/items/item_model_config.h"
#include "config/items/items_config.h"
#include "config/items/mannequin_config.h"
#include "config/items/set_items_config.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

// A slot that is added to the enum must be listed here too, or descriptions don't know its name.
void Describe(Lib::Engine::EnumBuilder<ItemSlot>& values)
{
    values.Define({VALUE(None), VALUE(Body), VALUE(Head), VALUE(Legs), VALUE(Ring), VALUE(Wings), VALUE(Weapon)});
}

void MannequinConfig::Describe(TypeBuilder<MannequinConfig>& type)
{
    // Asset is the only base named here, so unlike the two other configs described in this file
    // this one has no part in IABConfig.
    type.Define<Asset>({FIELD(FemaleMannequin), FIELD(MaleMannequin)});
}

void ItemFuseConfig::LevelUpSettings::Describe(TypeBuilder<LevelUpSettings>& type)
{
    // No base is named, since these settings are not an asset: they are stored inside
    // ItemFuseConfig, through its LevelUp field.
    type.Define({
        FIELD(ExperienceExtractionEfficiency),
        FIELD(FeeMult),
        FIELD(FeeMultBySlot),
        FIELD(FeeMultByGradeAndLevel),
    });
}

void ItemFuseConfig::Describe(TypeBuilder<ItemFuseConfig>& type)
{
    type.Define<Asset, IABConfig, IImportableConfig>({FIELD(LevelUp)});
}

void GearScoreConfig::Describe(TypeBuilder<GearScoreConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(LeaguePointsCap, .Json = "_leaguePointsCap"),
        FIELD(GearScoreMult, .Json = "_gearScoreMult"),
        FIELD(LeaguePointsMult, .Json = "_leaguePointsMult"),
        FIELD(MaxDeviation, .Json = "_maxDeviation"),
        FIELD(MaxPowerDiff, .Json = "_maxPowerDiff"),
    });
}

}

namespace Mechanic
{

// Takes the table from the caller and only adds to it, so it can share one table with other groups
// of types.
void RegisterItemsConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    // The abstract classes are added as well, each ahead of its heirs: IItemConfig, then
    // AWearableItemConfig, then AWearableMetaItemConfig.
    types.Add<IItemConfig>();
    types.Add<AWearableItemConfig>();
    types.Add<AWearableMetaItemConfig>();
    // Each instance of a class template is a type of its own, so a new kind of item with a model
    // needs its own line here and one more among the model configs below.
    types.Add<AItemConfig<HeadItemModelConfig>>();
    types.Add<AItemConfig<BodyItemModelConfig>>();
    types.Add<AItemConfig<LegsItemModelConfig>>();
    types.Add<HeadItemConfig>();
    types.Add<BodyItemConfig>();
    types.Add<LegsItemConfig>();
    types.Add<RingItemConfig>();
    types.Add<WingsItemConfig>();
    types.Add<AItemModelConfigBase>();
    types.Add<AItemModelConfig<Attachment::HeadAttachmentRequest>>();
    types.Add<AItemModelConfig<Attachment::BodyAttachmentRequest>>();
    types.Add<AItemModelConfig<Attachment::LegsAttachmentRequest>>();
    types.Add<HeadItemModelConfig>();
    types.Add<BodyItemModelConfig>();
    types.Add<LegsItemModelConfig>();
    types.Add<ItemColorConfig>();
    types.Add<SetItemsConfig>();
    types.Add<MannequinConfig>();
    types.Add<ItemsConfig>();
    types.Add<ItemFuseConfig>();
    types.Add<GearScoreConfig>();
}

}
