#pragma once

#include "app/settings/game_settings_model.h"

namespace App::Client
{

// Applies the player's settings to the renderer. The menus look the same on every tier.
class GraphicsSettingsManager final : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    explicit GraphicsSettingsManager(Mechanic::Settings::Model::GameSettingsModel& settings) : _settings(settings) {}

    void Initialize();
    void ChangeGraphicsSettingsToBattle();
    void ChangeGraphicsSettingsToMeta();

    void Dispose() override { _unsubscriber.UnsubscribeAll(); }

private:
    void OnQualityChanged(Mechanic::Settings::Model::GraphicsQualityTier);

    Mechanic::Settings::Model::GameSettingsModel& _settings;
    Lib::Basis::Unsubscriber _unsubscriber;
    bool _isInMeta = true;
};

}
