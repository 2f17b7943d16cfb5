/*
 * Lists the fields of GeneralLootConfig for the engine's type descriptions. No base is named,
 * because the struct is a plain part of the root config and not an asset with a life of its own.
 */
#include "config/loot/general_loot_config.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void GeneralLootConfig::Describe(Lib::Engine::TypeBuilder<GeneralLootConfig>& type)
{
    // A member that is added to the struct needs its FIELD here as well. Without it the
    // description does not know the member, and loading a config leaves it at the default from the
    // header.
    type.Define({
        FIELD(CollectingRadius),
        FIELD(DropLootRadius),
        FIELD(AutolootTimerDuration),
        FIELD(LootIsBetterFromAnotherFamilyGradeDifference),
        FIELD(EnableLootIgnoreDuration),
        FIELD(IgnoreFilterDuration),
        FIELD(LootIconRepulseIterations),
        FIELD(LootIconPaddingSize),
        FIELD(RepulseLootIconSpeed),
        FIELD(RepulseLootIconMaxSpeedFactor),
        FIELD(AttractIconSpeed),
        FIELD(PickUpFlyingLootCurveXZ),
        FIELD(PickUpFlyingLootCurveY),
        FIELD(PickUpFlyingLootDuration),
        FIELD(DropFlyingLootCurveXZ),
        FIELD(DropFlyingLootCurveY),
        FIELD(DropFlyingLootDuration),
        FIELD(PickUpConsumableEffect),
        FIELD(LootSceneNodeEntity),
        FIELD(FlyingLootView),
        FIELD(ShinyWeaponsGrade,
              .Tooltip =
                  "Weapons on players with grade greater or equal to ShinyWeaponsGrade will have shiny effect of "
                  "its grade color applied to its surface."),
        FIELD(ColorByLootGrade),
        FIELD(EffectByLootGrade),
    });
}

}
