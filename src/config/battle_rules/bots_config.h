#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <vector>

namespace App::Settings::Resource
{

// The behaviours that bots have unless their own config names one.
class BotsConfig : public Lib::Engine::Asset
{
public:
    using BotPreset = Mechanic::Battle::Impl::Shared::Configs::BotPreset;
    using BotCommanderPreset = Mechanic::Battle::Impl::Shared::Configs::BotCommanderPreset;

    struct CommanderPresetWithWeight
    {
        std::uint32_t Weight = 1;
        Mechanic::AB<BotCommanderPreset> Preset;

        std::uint32_t GetWeight() const { return Weight; }

        static void Describe(Lib::Engine::TypeBuilder<CommanderPresetWithWeight>& type);
    };

    Mechanic::AB<BotPreset> DefaultPreset;
    Mechanic::AB<BotPreset> DefaultTeamModePreset;
    std::vector<CommanderPresetWithWeight> BotCommanderPresets;

    // for developers' switches
    Mechanic::AB<BotPreset> DebugPresetRunAroundPlayer;
    Mechanic::AB<BotPreset> DebugPresetRunAroundPlayerAndCast;

    // Each as often as its weight says; none without weights.
    BotCommanderPreset* GetRandomBotCommanderPreset() const;

    static void Describe(Lib::Engine::TypeBuilder<BotsConfig>& type);
};

}
