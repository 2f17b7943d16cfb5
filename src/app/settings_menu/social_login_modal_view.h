/*
 * Declares a modal view together with the setting that opens it from its blueprint. The setting
 * hands the view a shared pointer to itself in InitView, so the view can act on its own window.
 * The back key reaches the view as well, since the setting refuses to hide on it and the view is a
 * go-back target. Otherwise the view keeps its provider buttons, the progress view and the service
 * whose link is under way.
 */
#pragma once

#include "app/settings_menu/names.h"
#include "net/meta/protocol/social_link_api.h"
#include "ui/modals/a_animated_modal_setting.h"

namespace Mechanic::SocialLogin::Model
{
// Only declared, as the view holds it by shared pointer; code that calls the model needs its full
// type.
class SocialLoginModel;
}

namespace Mechanic::Settings::View
{

class SelectAccountProgressView;

// One shape for the button and label of a provider, so that the three fields below are described
// alike.
struct SocialLoginButton
{
    Ref<Lib::Engine::Button> Button;
    Ref<TextLabel> Text;

    static void Describe(TypeBuilder<SocialLoginButton>& type);
};

// Links the account to a sign-in. Where that belongs to another account already, the player chooses which of the two
// he plays on, and must; otherwise the window leads back to the settings.
class SocialLoginModalView final : public SceneBehaviour, public Lib::Engine::UI::Navigation::IGoBackEventTarget
{
public:
    class Setting final : public Lib::Engine::UI::ModalWindows::AAnimatedModalSetting<SocialLoginModalView>
    {
    public:
        bool IsHighPriority() const override { return true; }
        bool HideOnGoBack() const override { return false; } // the view answers it

    private:
        std::string BlueprintName() const override { return "SocialLoginModalView"; }
        // Makes the view a co-owner of the setting, which stays alive at least as long as _setting
        // points to it.
        void InitView(SocialLoginModalView& view) override { view._setting = Shared(); }
    };

    void GoBack(Lib::Engine::UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<SocialLoginModalView>& type);

private:
    using AccountProgressInfo = SocialLogin::Impl::Client::AccountProgressInfo;
    using SocialService = SocialLogin::Model::SocialService;

    void OnEnabled() override;
    void OnDisabled() override;

    void Offer(const SocialLoginButton& button, SocialService service, std::string providerName);
    void LinkTo(SocialService service);
    void SetLinking(SocialService service);
    void Close();
    void Hide();

    void OnUserAborted();
    void ReturnToSettings();
    void OnLinkFailed();
    void OnFoundExistingAccount(const AccountProgressInfo& current, const AccountProgressInfo& other);

    Ref<SceneNode> _selectSocialWindow;
    SocialLoginButton _linkToFacebook;
    SocialLoginButton _linkToGoogle;
    SocialLoginButton _linkToApple;
    Ref<Button> _close;
    Ref<SelectAccountProgressView> _selectAccountProgressWindow;

    std::shared_ptr<Setting> _setting;
    std::shared_ptr<SocialLogin::Model::SocialLoginModel> _socialLoginModel;
    SocialService _linkedSocialService = SocialService::None; // whose link is under way
    Unsubscriber _unsubscriber;
};

}
