#pragma once

#include "app/settings/game_settings_storage.h"
#include "core/bus/reactive_property.h"
#include "core/bus/unsubscriber.h"
#include "engine/base/function_ref.h"

namespace Mechanic::Settings::Model
{

using GraphicsQualityTierReactiveProperty = Lib::Basis::ReactiveProperty<GraphicsQualityTier>;

GraphicsQualityTier QualityForMemory(std::int32_t megabytes);

// The player's own settings. Volume and switch follow each other: no volume is off, and on is never silent.
class GameSettingsModel final : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    Lib::Basis::FloatReactiveProperty AudioVolume;
    Lib::Basis::BoolReactiveProperty EnableAudio;
    Lib::Basis::BoolReactiveProperty EnableFloatingJoystick;
    GraphicsQualityTierReactiveProperty GraphicsQuality;
    Lib::Basis::BoolReactiveProperty HighFps;

    GameSettingsModel();

    // At the first start it chooses the tier for this device, and stores it.
    void Load();
    void Save() const;

    void Dispose() override { _unsubscriber.UnsubscribeAll(); }

private:
    void Apply(const GameSettingsDataModel& data);
    GraphicsQualityTier DetermineQuality();
    void OnVolumeChanged(float volume);
    void OnAudioSwitched(bool isOn);
    void ChangeInternally(Lib::Engine::FunctionRef<void()> change);

    Storage::GameSettingsStorage _settingsStorage;
    Lib::Basis::Unsubscriber _unsubscriber;
    bool _isInternalChange = false;
};

}
