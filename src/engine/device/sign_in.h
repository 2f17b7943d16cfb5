#pragma once

#include "engine/base/delegate.h"

#include <memory>
#include <string>
#include <vector>

namespace Lib::Engine
{

struct SignInRequest
{
    std::string Service;
    std::string ClientId{}; // for whom the token is made, where the service asks that
    std::vector<std::string> Permissions{};
};

struct SignInResult
{
    enum class Outcome
    {
        Failed,
        Cancelled,
        OtherCredential, // of a kind that has no token
        SignedIn,
    };

    Outcome What{};
    std::string Token{}; // never log it
    std::string ErrorCode{};
    std::string ErrorText{};
};

// The phone's dialogs for signing in with an outside service.
class ISignIn
{
public:
    // Until a port sets its own, that of a device without any: each attempt fails in the next frame.
    static std::shared_ptr<ISignIn>& Current();

    virtual ~ISignIn() = default;

    virtual bool Has(const std::string& service) const = 0;

    // Answers once, on the main thread and never inside this call.
    virtual void SignIn(const SignInRequest& request, Delegate<void(const SignInResult&)> finished) = 0;
};

}
