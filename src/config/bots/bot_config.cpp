/*
 * Describes how bots are made and equipped. A BotGeneratorConfig refers to a BotConfig through AB
 * and adds spawn times and equipment levels; the BotConfig leads on to class and armour tables and
 * to the presets.
 */
#include "config/bots/bot_config.h"

#include "config/bots/bot_generator_config.h"
#include "config/bots/bot_preset.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

// A plain value without an asset base, embedded in both BotGeneratorConfig and TutorialConfig, so
// a change to these fields reaches the data of both.
void EquipmentLevels::Describe(TypeBuilder<EquipmentLevels>& type)
{
    type.Define({
        FIELD(HeadLevel),
        FIELD(BodyLevel),
        FIELD(LegsLevel),
        FIELD(RingLevel),
        FIELD(BackLevel),
        FIELD(WeaponPrimaryLevel),
        FIELD(WeaponSecondaryLevel),
    });
}

void BotConfig::Describe(TypeBuilder<BotConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(StatsModifier),
        FIELD(PlayerClass),
        FIELD(Armor),
        FIELD(Preset),
        FIELD(TeamPreset),
        FIELD(TimeToExitAstralWorldMinMax),
        FIELD(TimeToExitAstralWorldAfterLeaderMinMax),
        FIELD(TimeToExitAstralWorldInHumanTeamMinMax),
        FIELD(ColoredEquipmentChance),
    });
}

void BotGeneratorConfig::Describe(TypeBuilder<BotGeneratorConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(GeneratorName, .Json = "Name"),
        FIELD(BotConfig),
        FIELD(OverrideTimeToExitAstral),
        FIELD(TimeToExitAstralMinMax),
        FIELD(SpawnTimeRange),
        FIELD(EquipmentLevels),
    });
}

}
