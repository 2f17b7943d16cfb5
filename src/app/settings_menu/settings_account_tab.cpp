/*
 * Shows on the account page how far the account is linked, and opens the linking window. The state
 * is read from SocialLoginInfo each time the page is enabled and isn't followed after that, so a
 * new link shows when the page is enabled again. A Google link counts as complete and hides the
 * button and the texts that invite to more linking. The click listener lives from OnEnabled to
 * OnDisabled.
 */
#include "app/settings_menu/settings_account_tab.h"

#include "app/client/client_app.h"
#include "app/settings_menu/settings_menu_modal_view.h"
#include "app/settings_menu/social_login_modal_view.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "meta/social_login/social_login_storage.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace Mechanic::Settings::View
{

using namespace Lib::Engine::UI::ModalWindows;
using namespace Lib::Localization;
using App::Statistics::Client::ScreenNames;
using SocialLogin::Model::SocialService;

static bool IsLinked(SocialService service)
{
    return SocialLogin::Storage::SocialLoginInfo::Instance()->IsLinked(service);
}

void SettingsAccountTab::OnEnabled()
{
    _listener = _linkButton->OnClick().Add({this, &SettingsAccountTab::ShowSocialLoginModalView});

    // Google alone decides this. With just Apple linked the page still shows the link button, the
    // linked label and a count of 1.
    const bool isComplete = IsLinked(SocialService::Google);
    _appleLinked->SetActive(IsLinked(SocialService::Apple));
    _googleLinked->SetActive(isComplete);
    _facebookLinked->SetActive(false);
    _fullyLinkedState->SetActive(isComplete);
    // The completed state and the invitation to link exclude each other, so these three take the
    // opposite of the flag used above.
    _linkButton->Node().Parent()->SetActive(!isComplete);
    _linkState->Node().SetActive(!isComplete);
    _numberOfNotLinkedSocials->Node().SetActive(!isComplete);
    // The texts below belong to labels that were just hidden, so there is no need to fill them.
    if (isComplete)
        return;

    // Google is left out because it is known not to be linked at this point.
    const bool hasLink = IsLinked(SocialService::Apple) || IsLinked(SocialService::Facebook);
    SetLocalizedKey(*_linkState,
                    hasLink ? "settings.social_login.linked.label" : "settings.social_login.not_linked.label");
    SetLocalizedText(*_numberOfNotLinkedSocials, "{{settings.social_login.more_providers_available.label}}",
                     NamedParameters{{"[COUNT]", "1"}});
}

void SettingsAccountTab::ShowSocialLoginModalView()
{
    App::Client::ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::SOCIAL_AUTH);
    // The settings are closed before the linking window is shown. That window opens them anew on
    // the account page through its ReturnToSettings.
    AModalSetting::Hide<SettingsMenuModalView::Setting>();
    ShowModal<SocialLoginModalView::Setting>();
}

void SettingsAccountTab::Describe(TypeBuilder<SettingsAccountTab>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_linkButton, .Required = true),
        FIELD(_linkState, .Required = true),
        FIELD(_fullyLinkedState, .Required = true),
        FIELD(_numberOfNotLinkedSocials, .Required = true),
        FIELD(_facebookLinked, .Required = true),
        FIELD(_googleLinked, .Required = true),
        FIELD(_appleLinked, .Required = true),
    });
}

}
