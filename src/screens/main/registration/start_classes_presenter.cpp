#include "screens/main/registration/start_classes_presenter.h"

#include "app/client/client_app.h"
#include "app/meta/meta_routes.h"
#include "app/views/confirmation_popup.h"
#include "config/battle_rules/name_dictionary_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"
#include "config/items/mannequin_config.h"
#include "config/meta/screen_names.h"
#include "core/basis/string_enum.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/raw_image.h"
#include "engine/ui/text_label.h"
#include "meta/states/league_state.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/modals/message_views.h"
#include "ui/modals/modal_manager.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace UI::Elements;
using namespace UI::ModalWindows;
using Statistics::Client::ScreenNames;

static std::string NameOnTheWire(StartClassType startClass) { return StringEnum::GetStringValue(startClass).value(); }

StartClassesModel::StartClassesModel()
    : GeneratedName(Configs::RandomNameProvider::Instance().GetRandomName(
          Random::Int(0, std::numeric_limits<std::int32_t>::max()))),
      ProfileName(GeneratedName),
      ProfileGender(PlayerType::PlayerFemale),
      StartClass(RandomValue<StartClassType>())
{}

Settings::RegisterPlayerData StartClassesModel::Choice() const
{
    const auto name = ProfileName.Value().empty() ? GeneratedName : ProfileName.Value();
    return {NameOnTheWire(StartClass), name, name == GeneratedName, ProfileGender};
}

void StartClassesPresenter::OnCreated()
{
    _model.emplace();
    if (const auto hint = _nameInputField->Placeholder().As<TextLabel>())
        WriteText(hint, hint->Caption() + _model->GeneratedName);
}

void StartClassesPresenter::OnEnabled()
{
    Listen();
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::START_CLASS_SELECTION);

    ShowPart(_startClassesPlayersView, true);
    _startClassesPlayersView->Initialize(_charactersImage, *_mannequinConfig, *CurrentConfig().StartClassesConfig,
                                         _model->ProfileGender, _model->StartClass);
    SetWaiting(false);
    ModalManager::Instance().AddForShowing(std::make_shared<LegalPopupModalView::LegalPopupModalSetting>());
}

void StartClassesPresenter::Listen()
{
    using Self = StartClassesPresenter;
    auto& until = _unsubscriber;
    SubscribeAndFireWith(_model->StartClass, {this, &Self::OnClassChanged}, until);
    SubscribeAndFireWith(_model->ProfileName, [this](auto& name) { _nameInputField->SetContent(name); }, until);
    _skillsPanel.Initialize(until);
    _genderPanel.Initialize(_model->ProfileGender, until);
    _tapPanel.Initialize(_model->StartClass, until);

    AddListenerWith(_selectClassButton->OnClick(), {this, &Self::Confirm}, until);
    AddListenerWith(
        _nameInputField->OnEndEdit(), [this](auto& text) { _model->ProfileName.SetValue(std::string(Trim(text))); },
        until);
    AddListenerWith(_uiRectSwipeDetector->OnSwipe, {this, &Self::OnSwipe}, until);

    SubscribeWith(StateOf<States::LeagueState>(), [this](auto&) { Finish(); }, until);
    HearMessage<RegistrationRefusedMessage>({this, &Self::OnRefused}, until);
}

void StartClassesPresenter::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    ShowPart(_startClassesPlayersView, false);
}

void StartClassesPresenter::OnClassChanged(const StartClassType& startClass)
{
    ClientApp::Instance().ClientStatistics().Focus("start_class_" + NameOnTheWire(startClass));
    auto& kit = CurrentConfig().StartClassesConfig->GetClass(startClass);
    _skillsPanel.SetSkills(Deref(kit.DefaultPlayerClass()));
    _infoPanel.SetCurrentClass(startClass, kit.DefaultPlayerClass(), kit.Description);
    _genderPanel.OnClassChanged(startClass);
}

void StartClassesPresenter::OnSwipe(const SwipeData& swipe)
{
    // the detector also hears what a window or the blocker takes
    if (TopmostHit(swipe.StartPosition).Get() != _charactersImage.Get())
        return;
    if (swipe.Direction == SwipeDirection::Left || swipe.Direction == SwipeDirection::Right)
        _model->ProfileGender.SetValue(OtherGender(_model->ProfileGender));
}

void StartClassesPresenter::Confirm()
{
    SetWaiting(true);
    PublishMessage<Settings::RegisterPlayerData>(_model->Choice());
}

void StartClassesPresenter::OnRefused(const RegistrationRefusedMessage& refusal)
{
    SetWaiting(false);
    Shared::Messages::ShowMessage(
        Wrapped(refusal.IsUnclear ? "registration.unanswered.text" : "registration.refused.text"),
        Wrapped("registration.refused.title"));
}

void StartClassesPresenter::SetWaiting(bool isWaiting)
{
    ShowPart(_inputBlocker, isWaiting);
    ShowPart(_selectSpinner, isWaiting);
    ShowPart(_selectLabel, !isWaiting);
    isWaiting ? _startClassesPlayersView->DisableCamera() : _startClassesPlayersView->EnableCamera();
}

// The turntable goes with the screen, after its fade.
void StartClassesPresenter::Finish()
{
    if (ViewUtils::IsCurrentRoute<Routes::MetaStartClassesRoute>())
        MetaFacade::Current().Router.GoToDefault({});
}

void StartClassesPresenter::Describe(TypeBuilder<StartClassesPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_selectClassButton, .Required = true),
        FIELD(_selectLabel),
        FIELD(_selectSpinner),
        FIELD(_nameInputField, .Required = true),
        FIELD(_charactersImage, .Required = true),
        FIELD(_mannequinConfig, .Required = true),
        FIELD(_inputBlocker, .Required = true),
        FIELD(_uiRectSwipeDetector, .Required = true),
        FIELD(_tapPanel),
        FIELD(_infoPanel),
        FIELD(_skillsPanel),
        FIELD(_genderPanel),
        FIELD(_startClassesPlayersView),
    });
}

}
