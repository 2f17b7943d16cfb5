#pragma once

#include "app/login/registration_refused_message.h"
#include "config/app_settings/player_settings.h"
#include "screens/main/preview/start_classes_players_view.h"
#include "screens/main/registration/start_classes_panels.h"
#include "ui/elements/ui_rect_swipe_detector.h"

namespace Lib::Engine
{
class InputField;
}

namespace App::Client::Meta::Views
{

// What a newcomer has chosen so far. It begins with a woman of a random class and name.
class StartClassesModel
{
public:
    const std::string GeneratedName;

    Lib::Basis::StringReactiveProperty ProfileName;
    GenderReactiveProperty ProfileGender;
    StartClassReactiveProperty StartClass;

    StartClassesModel();

    // with the generated name in place of an empty one
    Settings::RegisterPlayerData Choice() const;
};

// The first screen of a new account: class, gender and name. After "Start" it takes no input until the server has
// answered. The first league state ends it; a refusal opens it again.
class StartClassesPresenter final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<StartClassesPresenter>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void Listen();
    void OnClassChanged(const StartClassType& startClass);
    void OnSwipe(const UI::Elements::SwipeData& swipe);
    void Confirm();
    void OnRefused(const RegistrationRefusedMessage& refusal);
    void Finish();
    void SetWaiting(bool isWaiting);

    Ref<Button> _selectClassButton;
    Ref<SceneNode> _selectLabel; // gives way to the spinner
    Ref<SceneNode> _selectSpinner;
    Ref<Lib::Engine::InputField> _nameInputField;
    Ref<RawImage> _charactersImage;
    Ref<Configs::MannequinConfig> _mannequinConfig;
    Ref<Image> _inputBlocker;
    Ref<UI::Elements::UiRectSwipeDetector> _uiRectSwipeDetector;
    StartClassesTapPanel _tapPanel;
    StartClassesInfoPanel _infoPanel;
    StartClassesSkillPanel _skillsPanel;
    StartClassesGenderPanel _genderPanel;
    Ref<StartClassesPlayersView> _startClassesPlayersView; // the scene names it

    std::optional<StartClassesModel> _model;
    Unsubscriber _unsubscriber;
};

}
