/*
 * Runs the window for linking the account to a sign-in service. Each enabling starts with a new
 * SocialLoginModel and listens to its events; a button click goes through LinkTo to the model, and
 * the model's events decide what follows. A finished link returns to the settings, a failure
 * closes the window with a message, and an aborted sign-in lets the player try again. If an
 * account is already there for the sign-in, the window changes to the choice between the two.
 * Disabling drops the listeners and disposes of the model.
 */
#include "app/settings_menu/social_login_modal_view.h"

#include "app/client/client_app.h"
#include "app/meta/client_meta_host.h"
#include "app/settings_menu/account_progress_view.h"
#include "app/settings_menu/settings_menu_modal_view.h"
#include "app/views/confirmation_popup.h"
#include "config/meta/screen_names.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "meta/social_login/social_login_model.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace Mechanic::Settings::View
{

using namespace Lib::Engine;
using namespace UI::Navigation;
using App::Statistics::Client::ScreenNames;
using Lib::Basis::AddListenerWith;
using SocialLogin::Model::SocialLoginModel;
using SocialLogin::Model::Services::ServiceLogin;

void SocialLoginModalView::OnEnabled()
{
    using Self = SocialLoginModalView;
    // Clears what a former showing may have left: a failed or finished link hides the window
    // without resetting the service, and the account choice leaves the close button hidden.
    SetLinking(SocialService::None);
    _selectSocialWindow->SetActive(true);
    _selectAccountProgressWindow->Node().SetActive(false);
    _close->Node().SetActive(true);

    // Has to exist before the calls to Offer, which ask it whether a service is already linked.
    _socialLoginModel = std::make_shared<SocialLoginModel>(App::Client::Meta::ClientMetaHost::Instance());
    auto& model = *_socialLoginModel;
    AddListenerWith(model.OnFoundExistingAccountNeedToChoose, {this, &Self::OnFoundExistingAccount}, _unsubscriber);
    AddListenerWith(model.OnLinkFinished, {this, &Self::ReturnToSettings}, _unsubscriber);
    AddListenerWith(model.OnLinkFailed, {this, &Self::OnLinkFailed}, _unsubscriber);
    AddListenerWith(model.OnUserAbortedSocialAuth, {this, &Self::OnUserAborted}, _unsubscriber);

    Offer(_linkToFacebook, SocialService::Facebook, "Facebook");
    Offer(_linkToGoogle, SocialService::Google, "Google Play");
    Offer(_linkToApple, SocialService::Apple, "Apple");
    AddListenerWith(_close->OnClick(), {this, &Self::Close}, _unsubscriber);
    _unsubscriber.Add(GoBackEventTrigger::Instance().Register(UILayerEnum::Modal, *this));
}

void SocialLoginModalView::OnDisabled()
{
    // Comes before the model's disposal, so that no event of the model reaches a window that is
    // going away.
    _unsubscriber.UnsubscribeAll();
    _setting = nullptr;
    // it stays until the next one comes: its disposal ends a frame later
    if (_socialLoginModel)
        _socialLoginModel->Dispose();
}

void SocialLoginModalView::Offer(const SocialLoginButton& button, SocialService service, std::string providerName)
{
    using namespace Lib::Localization;
    SetLocalizedText(*button.Text, "{{settings.social_login.link}}",
                     NamedParameters{{"[PROVIDERNAME]", std::move(providerName)}});
    // A service that isn't on offer or is linked already has its button hidden. The listener is
    // added in either case, as a hidden button gets no clicks.
    button.Button->Node().SetActive(ServiceLogin::IsOffered(service) && !_socialLoginModel->IsLinked(service));
    AddListenerWith(
        button.Button->OnClick(), [self = Ref<SocialLoginModalView>(this), service] { self->LinkTo(service); },
        _unsubscriber);
}

void SocialLoginModalView::LinkTo(SocialService service)
{
    // Lets one link run at a time, even if a click arrives although the buttons are disabled.
    if (_linkedSocialService != SocialService::None)
        return;

    // Set before the model is called: if the model reports an abort within the call, OnUserAborted
    // resets the state and nothing here overwrites that.
    SetLinking(service);
    _socialLoginModel->LinkToSocial(service);
}

// None means that no link is under way, and just then the three buttons react.
void SocialLoginModalView::SetLinking(SocialService service)
{
    _linkedSocialService = service;
    for (auto* button : {&_linkToFacebook, &_linkToGoogle, &_linkToApple})
        button->Button->SetInteractable(service == SocialService::None);
}

void SocialLoginModalView::GoBack(GoBackEventData& eventData)
{
    // The event is used up even when Close declines, so going back during the account choice
    // doesn't pass on to something else.
    eventData.StopPropogation();
    Close();
}

// A link that is under way then is found by the next login. Only between two accounts he must choose.
void SocialLoginModalView::Close()
{
    // The visible close button doubles as the permission to leave: OnFoundExistingAccount hides
    // it, which blocks the back action too. The check of _setting ignores a second press after the
    // window began to hide.
    if (_close->Node().IsActive() && _setting && _setting->IsShownOrInQueue())
        ReturnToSettings();
}

void SocialLoginModalView::Hide()
{
    // Emptied before the call, so a repeated Hide does nothing, and OnDisabled may clear the field
    // without harm while the hiding runs.
    if (auto setting = std::exchange(_setting, nullptr))
        setting->Hide();
}

void SocialLoginModalView::ReturnToSettings()
{
    // This window goes first, then new settings open with the account tab selected, whose page
    // reads the links anew.
    Hide();
    const auto settings = std::make_shared<SettingsMenuModalView::Setting>();
    settings->AccountTabSelected = true;
    settings->Show();
}

void SocialLoginModalView::OnUserAborted()
{
    // Makes the buttons usable again, so after a plain abort the player can try once more in the
    // same window. A sign-in that failed is reported the same way by the model and is treated as a
    // failure instead.
    SetLinking(SocialService::None);
    if (_socialLoginModel->HasSignInFailed())
        OnLinkFailed();
}

void SocialLoginModalView::OnLinkFailed()
{
    // Unlike the other ways out, this one doesn't open the settings again; the message takes the
    // window's place.
    Hide();
    App::Client::Shared::Messages::ShowMessage("{{settings.social_login.error.generic.text}}", "{{error.title}}");
}

void SocialLoginModalView::OnFoundExistingAccount(const AccountProgressInfo& current, const AccountProgressInfo& other)
{
    App::Client::ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::SOCIAL_AUTH_PROGRESS_RESTORE);
    _selectSocialWindow->SetActive(false);
    _close->Node().SetActive(false);
    // Filled before it is made visible. The choice goes straight to the model, which the delegate
    // refers to, and not through this window.
    _selectAccountProgressWindow->Initialize(current, other,
                                             {_socialLoginModel, &SocialLoginModel::FinishLinkSelectingAccount});
    _selectAccountProgressWindow->Node().SetActive(true);
}

void SocialLoginButton::Describe(TypeBuilder<SocialLoginButton>& type)
{
    type.Define({FIELD(Button, .Required = true), FIELD(Text, .Required = true)});
}

void SocialLoginModalView::Describe(TypeBuilder<SocialLoginModalView>& type)
{
    // The three link buttons aren't marked as required themselves, but the Button and Text inside
    // them are, and Offer uses both without a check.
    type.Define<SceneBehaviour>({
        FIELD(_selectSocialWindow, .Required = true),
        FIELD(_linkToFacebook),
        FIELD(_linkToGoogle),
        FIELD(_linkToApple),
        FIELD(_close, .Required = true),
        FIELD(_selectAccountProgressWindow, .Required = true),
    });
}

}
