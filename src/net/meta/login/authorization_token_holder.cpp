#include "net/meta/login/authorization_token_holder.h"

#include "engine/describe/type_table.h"
#include "net/meta/login/token_data.h"

namespace Lib::Net::Http
{

using namespace Engine;

std::string AuthorizationTokenHolder::AuthToken() const { return TokenData::Instance()->Token; }
std::string AuthorizationTokenHolder::SocketAuthToken() const { return TokenData::Instance()->SocketToken; }
Guid AuthorizationTokenHolder::UserId() const { return TokenData::Instance()->UserId; }
AuthorizationState AuthorizationTokenHolder::CurrentAuthorizationState() const
{
    return TokenData::Instance()->AuthState;
}

bool AuthorizationTokenHolder::IsTokenValid() const
{
    auto data = TokenData::Instance();
    return !data->Token.empty() && DateTimeOffset::UtcNow() < data->ValidUntil;
}

void AuthorizationTokenHolder::SetToken(std::string token, std::string socketToken, Guid userId,
                                        DateTimeOffset validUntil)
{
    auto data = TokenData::Instance();
    data->Token = std::move(token);
    data->SocketToken = std::move(socketToken);
    data->UserId = userId;
    data->ValidUntil = validUntil;
    data->Save();
}

void AuthorizationTokenHolder::UpdateAuthorizationState(AuthorizationState newState)
{
    auto data = TokenData::Instance();
    if (std::exchange(data->AuthState, newState) == newState)
        return;
    data->Save();
    if (newState == AuthorizationState::RegistrationCompleted)
        RaiseAuthorized();
}

void AuthorizationTokenHolder::RaiseAuthorized()
{
    AuthorizedBefore = true;
    Authorized.Raise();
}

}
