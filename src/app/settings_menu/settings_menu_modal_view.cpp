/*
 * Ties the controls of the settings window to the game's settings model in both directions. A
 * control's event goes through Bind into the model at once and sets a time for saving, which
 * OnUpdate checks. A change of the model comes back through ShowModel, which sets the controls
 * while _isModelChanging keeps their events from being taken for the player's. Subscriptions last
 * from OnEnabled to OnDisabled. Hiding, pausing, quitting and disabling save without waiting for
 * the set time.
 */
#include "app/settings_menu/settings_menu_modal_view.h"

#include "app/client/client_app.h"
#include "app/settings_menu/settings_menu_tabs.h"
#include "config/app_settings/build_tag.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "meta/social_login/service_login.h"

namespace Mechanic::Settings::View
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using Model::GameSettingsModel;

void SettingsMenuModalView::Setting::InitView(SettingsMenuModalView& view)
{
    // nothing to link the account with, no tab
    const bool canLink =
        SocialLogin::Model::Services::ServiceLogin::IsOffered(SocialLogin::Model::SocialService::Google);
    // Both flags depend on canLink, so a caller that asks for the account page where no linking is
    // on offer gets the first available page instead.
    view.Init(AccountTabAvailable && canLink, AccountTabSelected && canLink, [] { AModalSetting::Hide<Setting>(); });
}

auto SettingsMenuModalView::Setting::OnViewHiding(SettingsMenuModalView& view) -> HideTask
{
    // Saves before the base class starts hiding. This also clears the pending time, so OnDisabled
    // saves again only if something changed in between.
    view.OnBeforeHide();
    return AAnimatedModalSetting::OnViewHiding(view);
}

// The account tab's availability is set before a page is picked, because picking the first
// available tab depends on it.
void SettingsMenuModalView::Init(bool showAccountTab, bool selectAccountTab, Delegate<void()> hideAction)
{
    _hideAction = std::move(hideAction);
    _settingsMenuTabs->SetShowAccountTab(showAccountTab);
    if (selectAccountTab)
        _settingsMenuTabs->SwitchToAccountTab();
    else
        _settingsMenuTabs->SwitchToFirstAvailableTab();
}

void SettingsMenuModalView::OnCreated() { _app = &App::Client::ClientApp::Instance(); }

// Relies on _app, which OnCreated sets.
GameSettingsModel& SettingsMenuModalView::Model() const { return _app->Settings; }

// The order matters: the controls are filled by ShowModel before BindControls listens to them, so
// the first fill can't pass for the player's input. Later fills are held back by _isModelChanging.
void SettingsMenuModalView::OnEnabled()
{
    auto& model = Model();
    const Delegate<void()> show(this, &SettingsMenuModalView::ShowModel);
    const auto follow = [&](const auto& value) { _unsubscriber.Add(ToObservable(value, false).Subscribe(show)); };
    follow(model.AudioVolume);
    follow(model.EnableAudio);
    follow(model.EnableFloatingJoystick);
    follow(model.GraphicsQuality);
    follow(model.HighFps);
    ShowModel();

    Lib::Localization::SetLocalizedText(*_versionText, "{{settings.version}}",
                                        {{{"[VERSION]", App::Settings::BuildTag::GetTag()}}});
    BindControls();
}

// The listeners go first, then a change that still waits for its time is stored, as OnUpdate won't
// come to do it.
void SettingsMenuModalView::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    SaveIfChanged();
}

void SettingsMenuModalView::ShowModel()
{
    auto& model = Model();
    // Setting a control may raise its change event. Without the flag the shown values would be
    // written back to the model and a save would be scheduled.
    _isModelChanging = true;
    // Muted audio shows as 0 without losing the volume: with 0.7 stored and audio off the slider
    // stands at 0, the model keeps 0.7, and the slider returns there once audio is on.
    _audioVolumeSlider->SetValue(model.EnableAudio.Value() ? model.AudioVolume.Value() : 0);
    _enableAudioToggle->SetValue(model.EnableAudio.Value());
    _floatingJoystickToggle->SetValue(model.EnableFloatingJoystick.Value());
    _graphicsQualitySlider->SetValue(static_cast<float>(model.GraphicsQuality.Value()));

    // the ticked one first: a group doesn't let go of its only one
    const bool isHigh = model.HighFps.Value();
    (isHigh ? _fps60 : _fps30)->SetValue(true);
    (isHigh ? _fps30 : _fps60)->SetValue(false);
    _isModelChanging = false;
}

// Passes a control's value to the model unless ShowModel is the one setting it. The change may
// call ShowModel in turn through the model's subscriptions, which ends with the flag cleared
// again.
template <class T>
void SettingsMenuModalView::Bind(EventList<T>& control, void (*change)(GameSettingsModel&, T))
{
    const auto apply = [self = Ref<SettingsMenuModalView>(this), change](T value) {
        if (self->_isModelChanging)
            return;

        change(self->Model(), value);
        // Each change moves the time on, so dragging a slider doesn't save at every step: changes
        // at 10.0 and 10.6 seconds lead to one save after 11.6.
        self->_persistAt = Clock::UnscaledNow() + PERSIST_DEBOUNCE_DELAY;
    };
    AddListenerWith(control, apply, _unsubscriber);
}

void SettingsMenuModalView::BindControls()
{
    using Tier = decltype(Model().GraphicsQuality.Value());
    Bind<float>(_audioVolumeSlider->OnValueChanged(), [](auto& model, float to) { model.AudioVolume.SetValue(to); });
    Bind<bool>(_enableAudioToggle->OnValueChanged(), [](auto& model, bool on) { model.EnableAudio.SetValue(on); });
    Bind<bool>(_floatingJoystickToggle->OnValueChanged(),
               [](auto& model, bool on) { model.EnableFloatingJoystick.SetValue(on); });
    // The reverse of the cast in ShowModel: the position is cut to a whole number and taken as the
    // tier, so the slider's range has to match the numbers of the tiers.
    Bind<float>(_graphicsQualitySlider->OnValueChanged(),
                [](auto& model, float to) { model.GraphicsQuality.SetValue(Tier(TruncTo<int>(to))); });
    // Both toggles write the same setting. On a move to 60 this one reports off, which is negated
    // to true, and the other reports on, also true, so the order of the two events doesn't matter.
    Bind<bool>(_fps30->OnValueChanged(), [](auto& model, bool on) { model.HighFps.SetToggleValue(!on); });
    Bind<bool>(_fps60->OnValueChanged(), [](auto& model, bool on) { model.HighFps.SetToggleValue(on); });
    AddListenerWith(_closeButton->OnClick(), {this, &SettingsMenuModalView::Hide}, _unsubscriber);
}

void SettingsMenuModalView::OnUpdate()
{
    // Unscaled time is used here and in Bind, so the delay doesn't depend on the speed of the
    // game's own time.
    if (_persistAt && Clock::UnscaledNow() > *_persistAt)
        Save();
}

void SettingsMenuModalView::Save()
{
    // Cleared before storing, so OnUpdate doesn't save again on the next frame.
    _persistAt.reset();
    // Without _app there is no model to reach, as when OnCreated hasn't run.
    if (_app)
        Model().Save();
}

void SettingsMenuModalView::SaveIfChanged()
{
    if (_persistAt)
        Save();
}

void SettingsMenuModalView::Describe(TypeBuilder<SettingsMenuModalView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_closeButton, .Required = true),
        FIELD(_settingsMenuTabs, .Required = true),
        FIELD(_graphicsQualitySlider, .Required = true),
        FIELD(_fps30, .Required = true),
        FIELD(_fps60, .Required = true),
        FIELD(_audioVolumeSlider, .Required = true),
        FIELD(_enableAudioToggle, .Required = true),
        FIELD(_floatingJoystickToggle, .Required = true),
        FIELD(_versionText, .Required = true),
    });
}

}
