#pragma once

#include "config/app_settings/graphics_quality_tier.h"

namespace Mechanic::Settings::Model
{

struct GameSettingsDataModel
{
    float AudioVolume = 1;
    bool EnableAudio = true;
    bool EnableFloatingJoystick = true;
    GraphicsQualityTier GraphicsQuality = GraphicsQualityTier::NeedToBeDetermined;
    bool HighFps = true;

    static void Describe(Lib::Engine::TypeBuilder<GameSettingsDataModel>& type);
};

}

namespace Mechanic::Settings::Storage
{

class GameSettingsStorage
{
public:
    static constexpr const char* SETTINGS_KEY = "SETTINGS";

    // The defaults for what the stored text lacks, and for all when it can't be read, which is logged.
    Model::GameSettingsDataModel Load() const;
    void Save(const Model::GameSettingsDataModel& model) const;
};

}
