#include "meta/social_login/social_login_handler.h"

namespace Mechanic::SocialLogin::Impl::Client
{

using namespace Messages;
using namespace Meta;

SocialLoginHandler::SocialLoginHandler(Meta::Requests& requests) : AMetaService(requests)
{
    Hear(&SocialLoginHandler::Link);
    Hear(&SocialLoginHandler::ResolveConflict);
}

void SocialLoginHandler::Link(const SocialLinkRequestMessage& message)
{
    if (!Call<Calls::SocialLinkRequest>(message.SocialService, message.SocialGuid, message.SocialToken))
        Publish(SocialLinkFailedResponseMessage());
}

void SocialLoginHandler::ResolveConflict(const SocialLinkResolveConflictRequestMessage& message)
{
    if (!Call<Calls::SocialLinkResolveConflictRequest>(message.SocialService, message.ConfirmedAccount))
        Publish(SocialLinkFailedResponseMessage());
}

void SocialLoginHandler::OnResponse(const Response& response)
{
    auto* link = ResultOf<Responses::SocialLinkResponse>(response);
    if (link && (link->CurrentAccount || !link->OtherAccount))
        Publish(SocialLinkResponseMessage{link->CurrentAccount, link->OtherAccount});
    else if (auto* kept = ResultOf<Responses::SocialLinkResolveConflictResponse>(response))
        Publish(SocialLinkResolveConflictResponseMessage{*kept});
    else if (RequestOf<Calls::SocialLinkRequest>(response) ||
             RequestOf<Calls::SocialLinkResolveConflictRequest>(response))
        Publish(SocialLinkFailedResponseMessage());
}

}
