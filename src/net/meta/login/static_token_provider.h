#pragma once

#include "engine/loop/delayed_call.h"
#include "net/meta/http/i_authorization_token_provider.h"

#include <optional>
#include <string>

namespace Lib::Net::Http
{

// A battle server's token, which is given and never expires. Raises Authorized once, at the end of the frame.
class StaticTokenProvider final : public IAuthorizationTokenProvider, public Engine::Receiver
{
public:
    explicit StaticTokenProvider(std::optional<std::string> authToken) : _authToken(authToken.value_or(""))
    {
        _announcement.AtEndOfFrame({this, &StaticTokenProvider::Announce});
    }

    std::string AuthToken() const override { return _authToken; }
    bool IsTokenValid() const override { return true; }
    AuthorizationState CurrentAuthorizationState() const override { return AuthorizationState::RegistrationCompleted; }

private:
    void Announce() { Authorized.Raise(); }

    const std::string _authToken;
    Engine::DelayedCall _announcement;
};

}
