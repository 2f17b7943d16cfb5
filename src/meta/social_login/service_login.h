#pragma once

#include "engine/base/disposable.h"
#include "engine/device/sign_in.h"
#include "net/meta/protocol/social_link_api.h"

namespace Mechanic::SocialLogin::Model::Services
{

// One attempt to sign in with an outside service.
class ServiceLogin : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    // Only Google's is, on devices that have it.
    static bool IsOffered(SocialService service);

    // none for a service that has no sign-in
    static std::unique_ptr<ServiceLogin> For(SocialService service);

    // once, unless the attempt is disposed first; the token is empty without success
    Lib::Engine::Delegate<void(bool isSuccess, const std::string& token, SocialService)> AuthFinished;

    virtual SocialService Social() const = 0;
    virtual void Login() = 0;
    // it has ended with an error, and not by the player's wish
    bool HasFailed() const { return _hasFailed; }

    void Dispose() override { StopReceiving(); }

protected:
    void SignIn(std::string clientId, std::vector<std::string> permissions);
    virtual void LogFailure(const Lib::Engine::SignInResult&) const {}

private:
    void OnFinished(const Lib::Engine::SignInResult& result);

    bool _hasFailed = false;
};

}
