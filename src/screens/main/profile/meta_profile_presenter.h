#pragma once

#include "app/meta/meta_routes.h"
#include "engine/base/color.h"
#include "meta/states/player_profile_state.h"
#include "screens/main/preview/start_classes_characters_controller.h"

namespace Lib::Engine
{
class InputField;
}

namespace App::Client::Meta::Views
{

// A gender is tried at once, in this client's profile only. "Continue" stores it with the name; every other way out
// puts the own one back. What the server tells meanwhile changes neither.
class MetaProfileModel final : public Lib::Engine::Receiver
{
public:
    Lib::Basis::StringReactiveProperty ProfileName;
    GenderReactiveProperty ProfileGender;

    void Init();
    void OnEnabled();
    void OnDisabled() { _unsubscribeOnDisable.UnsubscribeAll(); }

    // From here on the name is his, whatever the server tells.
    void BeginTyping() { _isNameHis = true; }

    void ChangeGenderToMale() { ChangeGender(PlayerType::PlayerMale); }
    void ChangeGenderToFemale() { ChangeGender(PlayerType::PlayerFemale); }

    void UpdatePlayerProfile();
    void CancelChanges();

private:
    void Update(const std::shared_ptr<States::PlayerProfileState>& state);
    void OnRoute(const Routes::RoutePtr& route);
    void ChangeGender(PlayerType gender);

    bool _isNameHis = false;
    bool _isOpen = false; // no more once the screen is left: it still takes taps while it fades
    Unsubscriber _unsubscribeOnDisable;
};

// The screen on which the player changes his name and gender.
class MetaProfilePresenter final : public SceneBehaviour, public UI::Routing::IUIRouteView<Routes::MetaProfileRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaProfileRoute>&) override { _model.Init(); }
    void GoBack();

    static void Describe(TypeBuilder<MetaProfilePresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    void BeginTyping(const std::string&);
    void ShowName(const std::string& name);
    void ShowGender(const PlayerType& gender);
    void ShowBorder(bool isShown);

    Lib::Engine::Color _inputColorNormal = Lib::Engine::Color::White();
    Ref<Lib::Engine::InputField> _nameInputField;
    Ref<Image> _inputFieldBorder;
    Ref<SceneNode> _maleBorder;
    Ref<SceneNode> _femaleBorder;
    Ref<Button> _maleButton;
    Ref<Button> _femaleButton;
    Ref<Button> _backButton;
    Ref<Button> _continueButton;

    MetaProfileModel _model;
    Unsubscriber _unsubscriber;
};

}
