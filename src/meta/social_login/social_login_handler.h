#pragma once

#include "meta/a_meta_service.h"
#include "meta/social_login/social_link_messages.h"

namespace Mechanic::SocialLogin::Impl::Client
{

// Carries the messages of a link to the meta server and back. They are no orders: those wait for a login, and a login
// waits for a link that was left unfinished.
class SocialLoginHandler final : public Meta::AMetaService
{
public:
    explicit SocialLoginHandler(Meta::Requests& requests);

private:
    void OnResponse(const Meta::Response& response) override;

    void Link(const Messages::SocialLinkRequestMessage& message);
    void ResolveConflict(const Messages::SocialLinkResolveConflictRequestMessage& message);
};

}
