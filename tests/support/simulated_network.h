#pragma once

#include "config/app_settings/app_settings.h"
#include "engine/base/guid.h"
#include "engine/base/settings_store.h"

#include <filesystem>

// Switches delay and loss on or off for the connections of this program. The developer's own settings stay as they are.
inline void SimulateNetwork(bool isBad)
{
    using namespace Lib::Engine;
    const auto settings = std::filesystem::temp_directory_path() / ("network_" + Guid::New().ToString());
    SettingsStore::SetInstance(std::make_unique<SettingsStore>(settings));
    App::Settings::AppSettings::SimulateLatency.SetValue(isBad);
    App::Settings::AppSettings::SimulatePacketLoss.SetValue(isBad);
    std::filesystem::remove(settings);
}
