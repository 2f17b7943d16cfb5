#include "app/settings/game_settings_model.h"

#include "engine/device/device.h"
#include "telemetry/client/device_info.h"

#include <cmath>

namespace Mechanic::Settings::Model
{

using enum GraphicsQualityTier;

static bool IsSilent(float volume) { return std::abs(volume) < 1e-6f; }

GraphicsQualityTier QualityForMemory(std::int32_t megabytes)
{
    return megabytes > 7000 ? VeryGood : megabytes > 5000 ? Good : megabytes > 3500 ? Medium : Low;
}

GameSettingsModel::GameSettingsModel()
{
    _unsubscriber.Add(AudioVolume.Follow({this, &GameSettingsModel::OnVolumeChanged}));
    _unsubscriber.Add(EnableAudio.Follow({this, &GameSettingsModel::OnAudioSwitched}));
}

void GameSettingsModel::Load()
{
    ChangeInternally([&] { Apply(_settingsStorage.Load()); });
    Save();
}

void GameSettingsModel::Save() const
{
    _settingsStorage.Save({AudioVolume, EnableAudio, EnableFloatingJoystick, GraphicsQuality, HighFps});
}

void GameSettingsModel::Apply(const GameSettingsDataModel& data)
{
    AudioVolume.SetValue(data.AudioVolume);
    EnableAudio.SetValue(data.EnableAudio);
    EnableFloatingJoystick.SetValue(data.EnableFloatingJoystick);
    HighFps.SetValue(data.HighFps);

    const bool isKnown = data.GraphicsQuality >= VeryLow && data.GraphicsQuality <= VeryGood;
    GraphicsQuality.SetValue(isKnown ? data.GraphicsQuality : DetermineQuality());
}

GraphicsQualityTier GameSettingsModel::DetermineQuality()
{
    // a processor that draws is as slow as a small phone, whatever its memory
    const auto tier = QualityForMemory(
        Lib::Engine::Device::HasSoftwareRenderer ? 0 : App::Statistics::Client::MemInfo::GetTotalMemory());
    if (tier < Good)
        HighFps.SetValue(false);
    return tier;
}

void GameSettingsModel::OnVolumeChanged(float volume)
{
    ChangeInternally([&] { EnableAudio.SetToggleValue(!IsSilent(volume)); });
}

void GameSettingsModel::OnAudioSwitched(bool isOn)
{
    if (isOn && IsSilent(AudioVolume))
        ChangeInternally([&] { AudioVolume.SetToggleValue(1); });
}

// Does nothing inside another such change.
void GameSettingsModel::ChangeInternally(Lib::Engine::FunctionRef<void()> change)
{
    if (std::exchange(_isInternalChange, true))
        return;
    try
    {
        change();
    }
    catch (...)
    {
        _isInternalChange = false;
        throw;
    }
    _isInternalChange = false;
}

}
