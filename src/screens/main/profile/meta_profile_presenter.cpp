#include "screens/main/profile/meta_profile_presenter.h"

#include "app/client/client_app.h"
#include "config/meta/screen_names.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/graphics/image.h"
#include "meta/profile/profile_messages.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace Mechanic::Profile::Messages;
using Statistics::Client::ScreenNames;

void MetaProfileModel::OnEnabled()
{
    _isNameHis = false;
    FollowState<States::PlayerProfileState>({this, &MetaProfileModel::Update}, _unsubscribeOnDisable);
    SubscribeWith(MetaFacade::Current().Router.CurrentRoute(), {this, &MetaProfileModel::OnRoute},
                  _unsubscribeOnDisable);
}

void MetaProfileModel::Init()
{
    _isOpen = true;
    PublishMessage<RequestPlayerProfileMessage>();
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::PROFILE);
}

void MetaProfileModel::Update(const std::shared_ptr<States::PlayerProfileState>& state)
{
    const auto profile = state->Profile.value_or(Mechanic::Profile::Model::CharacterProfile::Empty());
    if (!_isNameHis)
        ProfileName.SetValue(profile.Name);
    ProfileGender.SetValue(profile.PlayerType);
}

void MetaProfileModel::OnRoute(const Routes::RoutePtr& route)
{
    if (!dynamic_cast<Routes::MetaProfileRoute*>(route.get()))
        CancelChanges();
}

void MetaProfileModel::ChangeGender(PlayerType gender)
{
    if (_isOpen && ProfileGender.Value() != gender)
        PublishMessage<SetMetaProfileGenderMessage>({gender});
}

void MetaProfileModel::CancelChanges()
{
    if (std::exchange(_isOpen, false))
        PublishMessage<SetMetaProfileGenderMessage>();
}

void MetaProfileModel::UpdatePlayerProfile()
{
    if (!std::exchange(_isOpen, false))
        return;
    MetaFacade::Current().Router.GoToDefault({});
    PublishMessage<CommitPlayerProfileMessage>({ProfileName.Value(), ProfileGender.Value()});
}

void MetaProfilePresenter::OnEnabled()
{
    using Self = MetaProfilePresenter;
    auto& until = _unsubscriber;
    ShowBorder(false);
    SubscribeWith(_model.ProfileName, {this, &Self::ShowName}, until);
    SubscribeWith(_model.ProfileGender, {this, &Self::ShowGender}, until);

    AddListenerWith(_nameInputField->OnSelected(), {this, &Self::BeginTyping}, until);
    AddListenerWith(_nameInputField->OnDeselected(), [this](auto&) { ShowBorder(false); }, until);
    AddListenerWith(
        _nameInputField->OnEndEdit(), [this](auto& text) { _model.ProfileName.SetValue(std::string(Trim(text))); },
        until);
    AddListenerWith(_maleButton->OnClick(), {&_model, &MetaProfileModel::ChangeGenderToMale}, until);
    AddListenerWith(_femaleButton->OnClick(), {&_model, &MetaProfileModel::ChangeGenderToFemale}, until);
    AddListenerWith(_continueButton->OnClick(), {&_model, &MetaProfileModel::UpdatePlayerProfile}, until);
    AddListenerWith(_backButton->OnClick(), {this, &Self::GoBack}, until);
    _model.OnEnabled();
}

void MetaProfilePresenter::OnDisabled()
{
    _model.OnDisabled();
    _unsubscriber.UnsubscribeAll();
}

void MetaProfilePresenter::BeginTyping(const std::string&)
{
    ShowBorder(true);
    _model.BeginTyping();
}

void MetaProfilePresenter::GoBack()
{
    if (!ViewUtils::IsCurrentRoute<Routes::MetaProfileRoute>())
        return;
    _model.CancelChanges();
    MetaFacade::Current().Router.GoToDefault({});
}

void MetaProfilePresenter::ShowName(const std::string& name)
{
    _nameInputField->SetContent(name);
    _continueButton->SetInteractable(!name.empty());
}

void MetaProfilePresenter::ShowGender(const PlayerType& gender)
{
    ShowPart(_maleBorder, gender == PlayerType::PlayerMale);
    ShowPart(_femaleBorder, gender == PlayerType::PlayerFemale);
}

void MetaProfilePresenter::ShowBorder(bool isShown)
{
    _inputFieldBorder->SetColor(_inputColorNormal);
    ShowPart(_inputFieldBorder, isShown);
}

void MetaProfilePresenter::Describe(TypeBuilder<MetaProfilePresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_inputColorNormal),
        FIELD(_nameInputField, .Required = true),
        FIELD(_inputFieldBorder, .Required = true),
        FIELD(_maleBorder),
        FIELD(_femaleBorder),
        FIELD(_maleButton, .Required = true),
        FIELD(_femaleButton, .Required = true),
        FIELD(_backButton, .Required = true),
        FIELD(_continueButton, .Required = true),
    });
    type.Operations({OPERATION(GoBack)});
}

}
