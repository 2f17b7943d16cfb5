#pragma once

#include "app/settings/game_settings_model.h"
#include "app/settings_menu/names.h"
#include "ui/modals/a_animated_modal_setting.h"

namespace App::Client
{
class ClientApp;
}

namespace Mechanic::Settings::View
{

class SettingsMenuTabs;

// The player's settings, in the menus and in a battle. A change acts at once. It is stored a second after the last
// one, and when the window or the game goes before that.
class SettingsMenuModalView final : public SceneBehaviour
{
public:
    static constexpr double PERSIST_DEBOUNCE_DELAY = 1;

    class Setting final : public Lib::Engine::UI::ModalWindows::AAnimatedModalSetting<SettingsMenuModalView>
    {
    public:
        bool AccountTabAvailable = true;
        bool AccountTabSelected = false;

        bool IsHighPriority() const override { return true; }

    private:
        std::string BlueprintName() const override { return "SettingsMenuModalView"; }
        void InitView(SettingsMenuModalView& view) override;
        HideTask OnViewHiding(SettingsMenuModalView& view) override;
    };

    void Init(bool showAccountTab, bool selectAccountTab, Delegate<void()> hideAction);
    void OnBeforeHide() { Save(); }
    void Hide() { _hideAction(); }

    static void Describe(TypeBuilder<SettingsMenuModalView>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnPaused(bool) override { SaveIfChanged(); }
    void OnQuitting() override { SaveIfChanged(); }

    Model::GameSettingsModel& Model() const;
    void ShowModel();
    void BindControls();
    template <class T>
    void Bind(Lib::Engine::EventList<T>& control, void (*change)(Model::GameSettingsModel&, T));

    void Save();
    void SaveIfChanged();

    Ref<Button> _closeButton;
    Ref<SettingsMenuTabs> _settingsMenuTabs;
    Ref<Slider> _graphicsQualitySlider;
    Ref<Toggle> _fps30;
    Ref<Toggle> _fps60;
    Ref<Slider> _audioVolumeSlider;
    Ref<Toggle> _enableAudioToggle;
    Ref<Toggle> _floatingJoystickToggle;
    Ref<TextLabel> _versionText;

    Ref<App::Client::ClientApp> _app; // has the model
    Unsubscriber _unsubscriber;
    Delegate<void()> _hideAction;
    bool _isModelChanging = false;    // what the controls tell now is the model's own word
    std::optional<double> _persistAt; // real time
};

}
