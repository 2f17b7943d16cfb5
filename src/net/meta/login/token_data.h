#pragma once

#include "engine/base/date_time.h"
#include "engine/base/guid.h"
#include "engine_support/prefs/storable_per_guid_keystash_singleton.h"
#include "net/meta/protocol/http_request_base.h"

#include <string>

namespace Lib::Net::Http
{

// What a login leaves on the device. Never log the tokens.
struct TokenData : Engine::Prefs::StorablePerGuidKeystashSingleton<TokenData>
{
    static constexpr const char* KeystashKey = "AuthToken";
    static constexpr bool IsEncrypted = true;

    std::string Token;
    std::string SocketToken;
    Engine::Guid UserId;
    Engine::DateTimeOffset ValidUntil;
    AuthorizationState AuthState = AuthorizationState::Unregistered;

    static void Describe(Engine::TypeBuilder<TokenData>& type);
};

}
