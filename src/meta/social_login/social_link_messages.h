#pragma once

#include "net/meta/protocol/social_link_api.h"

namespace Mechanic::SocialLogin::Impl::Client::Messages
{

// From the models to the handler.

struct SocialLinkRequestMessage
{
    Model::SocialService SocialService{};
    Lib::Engine::Guid SocialGuid;
    std::string SocialToken;
};

struct SocialLinkResolveConflictRequestMessage
{
    Model::SocialService SocialService{};
    std::string ConfirmedAccount;
};

// Each of those is answered by exactly one of these.

struct SocialLinkResponseMessage
{
    std::optional<AccountProgressInfo> CurrentAccount;
    // Has the identity already. With it there is a current one too.
    std::optional<AccountProgressInfo> OtherAccount;
};

struct SocialLinkResolveConflictResponseMessage
{
    AccountProgressInfo AccountInfo; // the one that is kept
};

struct SocialLinkFailedResponseMessage
{};

}
