/*
 * Runs one sign-in attempt with an outside service. For picks the subclass, whose Login passes its
 * client id and permissions to SignIn, and the device's ISignIn reports back to OnFinished, which
 * raises AuthFinished. Set AuthFinished before calling Login, because Google's editor branch
 * raises it from within that call.
 */
#include "meta/social_login/service_login.h"

#include "config/app_settings/build_values.h"
#include "core/basis/process_services.h"
#include "core/basis/string_enum.h"
#include "core/logging/debug_logger.h"

namespace Mechanic::SocialLogin::Model::Services
{

using namespace Lib::Engine;
using Logging::DebugLogger;

namespace
{

class GoogleLogin final : public ServiceLogin
{
    static constexpr std::string_view Tag = "GoogleLogin";

    SocialService Social() const override { return SocialService::Google; }

    void Login() override
    {
        // The hook may be unset, which counts as not being in the editor; the first test keeps an
        // empty function from being called.
        if (auto& isInEditor = Lib::Basis::ProcessServices::Instance().IsInEngineEditor; !isInEditor || !isInEditor())
            return SignIn(App::Settings::BuildValues::SignInClientId, {});

        DebugLogger::LogError(
            Tag, "You can't use Google Login in editor, create release build using CI to login with Google.");
        // Ends the attempt at once, so that the caller doesn't wait for a sign-in that never
        // started.
        AuthFinished(false, "", Social());
    }

    void LogFailure(const SignInResult& result) const override
    {
        // Without an error code only the text is logged, as an unexpected exception; code "12"
        // with text "denied" gives "Error: 12 denied".
        DebugLogger::LogError(Tag, result.ErrorCode.empty()
                                       ? Format("Unexpected exception: {0}", result.ErrorText)
                                       : Format("Error: {0} {1}", result.ErrorCode, result.ErrorText));
    }
};

class AppleLogin final : public ServiceLogin
{
    SocialService Social() const override { return SocialService::Apple; }
    void Login() override { SignIn("", {}); }

    void LogFailure(const SignInResult& result) const override
    {
        DebugLogger::LogError("AppleLogin", "Sign in with Apple failed " + result.ErrorCode + " " + result.ErrorText);
    }
};

// LogFailure isn't overridden, so a failure here shows only in HasFailed and AuthFinished.
class FacebookLogin final : public ServiceLogin
{
    SocialService Social() const override { return SocialService::Facebook; }
    void Login() override { SignIn("", {"public_profile", "email"}); }
};

}

bool ServiceLogin::IsOffered(SocialService service)
{
    // That For can build a login doesn't mean it is offered: Apple and Facebook give false before
    // the device is even asked.
    return service == SocialService::Google && ISignIn::Current()->Has(Lib::Basis::ToValueString(service));
}

std::unique_ptr<ServiceLogin> ServiceLogin::For(SocialService service)
{
    switch (service)
    {
    case SocialService::Google:
        return std::make_unique<GoogleLogin>();
    case SocialService::Apple:
        return std::make_unique<AppleLogin>();
    case SocialService::Facebook:
        return std::make_unique<FacebookLogin>();
    default:
        return nullptr;
    }
}

void ServiceLogin::SignIn(std::string clientId, std::vector<std::string> permissions)
{
    ISignIn::Current()->SignIn({Lib::Basis::ToValueString(Social()), std::move(clientId), std::move(permissions)},
                               {this, &ServiceLogin::OnFinished});
}

void ServiceLogin::OnFinished(const SignInResult& result)
{
    // An outcome that is neither Failed nor SignedIn leaves this false and logs nothing, yet still
    // reports no success below.
    _hasFailed = result.What == SignInResult::Outcome::Failed;
    if (_hasFailed)
        LogFailure(result);

    const bool isSuccess = result.What == SignInResult::Outcome::SignedIn;
    // Raised last, so that a handler can already read HasFailed.
    AuthFinished(isSuccess, isSuccess ? result.Token : "", Social());
}

}
