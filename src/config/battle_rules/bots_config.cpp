/*
 * Draws a commander's preset by weight from the configured list, and describes the list and the
 * default presets to the type system, with the JSON key of each field.
 */
#include "config/battle_rules/bots_config.h"

#include "config/bots/bot_commander_preset.h"
#include "config/bots/bot_preset.h"
#include "core/math/weighted_random_roll.h"
#include "engine/describe/type_builder.h"

namespace App::Settings::Resource
{

BotsConfig::BotCommanderPreset* BotsConfig::GetRandomBotCommanderPreset() const
{
    // With weights 1 and 3, the second preset comes up three times in four.
    auto* drawn = Lib::Engine::Mathematics::WeightedRandomRoll::Roll(BotCommanderPresets);
    // Null when nothing was drawn, so callers have to check the pointer.
    return drawn ? drawn->Preset.Config() : nullptr;
}

void BotsConfig::CommanderPresetWithWeight::Describe(Lib::Engine::TypeBuilder<CommanderPresetWithWeight>& type)
{
    type.Define({
        FIELD(Weight, .Json = "_weight"),
        FIELD(Preset, .Json = "_botCommanderPresets"),
    });
}

void BotsConfig::Describe(Lib::Engine::TypeBuilder<BotsConfig>& type)
{
    // "_botCommanderPresets" is the key of the whole list here and of the single preset inside
    // each element. They lie at different levels and don't clash.
    type.Define<Lib::Engine::Asset, Mechanic::IABConfig>({
        FIELD(DefaultPreset, .Json = "_defaultPreset"),
        FIELD(DefaultTeamModePreset, .Json = "_defaultTeamModePreset"),
        FIELD(BotCommanderPresets, .Json = "_botCommanderPresets"),
        FIELD(DebugPresetRunAroundPlayer, .Json = "_debugPresetRunAroundPlayer"),
        FIELD(DebugPresetRunAroundPlayerAndCast, .Json = "_debugPresetRunAroundPlayerAndCast"),
    });
}

}
