#pragma once

#include "engine/base/date_time.h"
#include "engine/base/guid.h"
#include "net/meta/http/i_authorization_token_provider.h"

#include <string>

namespace Lib::Net::Http
{

// A player's login. It keeps no copy: every answer comes from the stored TokenData of the current user.
class AuthorizationTokenHolder final : public IAuthorizationTokenProvider
{
public:
    // Authorized has been raised: whoever comes late need not wait for it.
    bool AuthorizedBefore = false;

    std::string AuthToken() const override;
    bool IsTokenValid() const override;
    AuthorizationState CurrentAuthorizationState() const override;
    std::string SocketAuthToken() const;
    Engine::Guid UserId() const;

    // raises nothing
    void SetToken(std::string token, std::string socketToken, Engine::Guid userId, Engine::DateTimeOffset validUntil);

    // A change to RegistrationCompleted raises Authorized.
    void UpdateAuthorizationState(AuthorizationState newState);

    // for a new token that changes no state
    void RaiseAuthorized();
};

}
