/*
 * Ties the members of the account linking messages to their JSON names, and defines the
 * constructors of the two requests. Each Describe hands one list to the builder. The requests also
 * name HttpRequestBase there as their base, while the plain records name none. A member that is
 * added to a struct in the header needs its FIELD here as well.
 */
#include "net/meta/protocol/social_link_api.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::SocialLogin::Model
{

void Describe(Lib::Engine::EnumBuilder<SocialService>& values)
{
    // The texts name a service, not its numbers: Facebook goes by "facebook", not by 10.
    values.Define({VALUE(None, "none"), VALUE(Facebook, "facebook"), VALUE(Google, "google"), VALUE(Apple, "apple")});
}

}

namespace Mechanic::SocialLogin::Impl::Client
{

void AccountProgressInfo::Describe(Lib::Engine::TypeBuilder<AccountProgressInfo>& type)
{
    // The JSON names follow the members but for EquippedItems, which is "items".
    type.Define({
        FIELD(AccountId, .Json = "account_id"),
        FIELD(Name, .Json = "name"),
        FIELD(Class, .Json = "class"),
        FIELD(EquippedItems, .Json = "items"),
        FIELD(LeaguePoints, .Json = "league_points"),
        FIELD(LeaguePointsMax, .Json = "league_points_max"),
        FIELD(SoftCurrency, .Json = "soft_currency"),
        FIELD(HardCurrency, .Json = "hard_currency"),
        FIELD(BattlesPlayed, .Json = "battles_played"),
        FIELD(LastTimeActivity, .Json = "last_time_activity"),
        FIELD(SocialLinks, .Json = "social_links"),
    });
}

}

namespace Api::Protocol::Message::HttpResponse::Models
{

void AccountsProgressResult::Describe(Lib::Engine::TypeBuilder<AccountsProgressResult>& type)
{
    type.Define({
        FIELD(CurrentAccount, .Json = "current_account"),
        FIELD(OtherAccount, .Json = "other_account"),
    });
}

}

namespace Api::Protocol::Message::HttpCalls
{

// The token comes by value and is moved on, so a caller that gives up its string pays for no copy.
SocialLinkRequest::SocialLinkRequest(Mechanic::SocialLogin::Model::SocialService service, Lib::Engine::Guid socialGuid,
                                     std::string token)
    : Service(service),
      SocialGuid(socialGuid),
      Token(std::move(token))
{}

void SocialLinkRequest::Describe(Lib::Engine::TypeBuilder<SocialLinkRequest>& type)
{
    type.Define<HttpRequestBase>({
        FIELD(Service, .Json = "service"),
        FIELD(SocialGuid, .Json = "social_guid"),
        FIELD(Token, .Json = "token"),
    });
}

SocialLinkResolveConflictRequest::SocialLinkResolveConflictRequest(Mechanic::SocialLogin::Model::SocialService service,
                                                                   std::string confirmedAccount)
    : Service(service),
      ConfirmedAccount(std::move(confirmedAccount))
{}

void SocialLinkResolveConflictRequest::Describe(Lib::Engine::TypeBuilder<SocialLinkResolveConflictRequest>& type)
{
    // Only the chosen account is named here, not the one that loses.
    type.Define<HttpRequestBase>({
        FIELD(Service, .Json = "service"),
        FIELD(ConfirmedAccount, .Json = "confirmed_account"),
    });
}

}
