#pragma once

#include "engine/base/event_list.h"
#include "net/meta/protocol/http_request_base.h"

#include <string>

namespace Lib::Net::Http
{

// What the client asks before every call.
class IAuthorizationTokenProvider
{
public:
    virtual ~IAuthorizationTokenProvider() = default;

    // There is a new token, with which all calls may be made.
    Engine::EventList<> Authorized;

    // never log it
    virtual std::string AuthToken() const = 0;
    virtual bool IsTokenValid() const = 0;
    virtual AuthorizationState CurrentAuthorizationState() const = 0;
};

}
