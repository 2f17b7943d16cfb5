/*
 * Declares two POST calls, their answers and the records in them. SocialLinkRequest sends a
 * service, a GUID and a token, and its answer has room for two accounts. The account that the
 * player confirms goes out in a SocialLinkResolveConflictRequest, whose answer holds a single
 * account.
 */
#pragma once

// Links an account to a player's identity with a social service.

#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Api::Protocol::Message::HttpCalls
{

// The requests are declared ahead because the two sides need each other: answers take a request's
// class as template argument, and requests derive from a template that takes the answers' classes.
// So the order is names of requests, answers, then requests in full.
struct SocialLinkRequest;
struct SocialLinkResolveConflictRequest;

}

namespace Mechanic::SocialLogin::Model
{

enum class SocialService : std::int32_t
{
    None = 0,
    Facebook = 10,
    Google = 20,
    Apple = 30,
};
void Describe(Lib::Engine::EnumBuilder<SocialService>& values);

}

namespace Mechanic::SocialLogin::Impl::Client
{

// One of two accounts that the player must choose between.
struct AccountProgressInfo
{
    std::string AccountId;
    std::string Name;
    std::string Class;
    Lib::Engine::Map<std::string, std::string> EquippedItems;
    std::int32_t LeaguePoints = 0;
    std::int32_t LeaguePointsMax = 0;
    std::int32_t SoftCurrency = 0;
    std::int32_t HardCurrency = 0;
    std::int32_t BattlesPlayed = 0;
    // Kept as the text that came; nothing here parses it.
    std::string LastTimeActivity;
    Lib::Engine::Map<std::string, std::string> SocialLinks; // by service: GUIDs that log in

    static void Describe(Lib::Engine::TypeBuilder<AccountProgressInfo>& type);
};

}

namespace Api::Protocol::Message::HttpResponse::Models
{

struct AccountsProgressResult
{
    // Either account may be missing even when there is a result, so test each before reading it.
    std::optional<Mechanic::SocialLogin::Impl::Client::AccountProgressInfo> CurrentAccount;
    std::optional<Mechanic::SocialLogin::Impl::Client::AccountProgressInfo>
        OtherAccount; // already bound to the identity

    static void Describe(Lib::Engine::TypeBuilder<AccountsProgressResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

// TypedRequest leads back to the link request. GetResult throws when no result came, so ask
// HasResult first.
struct SocialLinkResponse final
    : ServerResponseBaseWithResult<Models::AccountsProgressResult, HttpCalls::SocialLinkRequest>
{};

// Has no accounts to offer: what went wrong is in ErrorCode and ErrorMessage.
struct SocialLinkFailedResponse final : ServerResponseBaseWithRequest<HttpCalls::SocialLinkRequest>
{};

struct SocialLinkResolveConflictResponse final
    : ServerResponseBaseWithResult<Mechanic::SocialLogin::Impl::Client::AccountProgressInfo,
                                   HttpCalls::SocialLinkResolveConflictRequest>
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct SocialLinkRequest final : PostRequest<HttpResponse::SocialLinkResponse, HttpResponse::SocialLinkFailedResponse>
{
    // Value-initialised, so a request made without arguments holds None until someone sets the
    // service.
    Mechanic::SocialLogin::Model::SocialService Service{};
    Lib::Engine::Guid SocialGuid;
    std::string Token;

    SocialLinkRequest() = default;
    SocialLinkRequest(Mechanic::SocialLogin::Model::SocialService service, Lib::Engine::Guid socialGuid,
                      std::string token);

    std::string RequestPath() const override { return "/private/v2/account/service/link/"; }

    static void Describe(Lib::Engine::TypeBuilder<SocialLinkRequest>& type);
};

// Names no class for its errors, so these arrive as a GenericErrorResponse.
struct SocialLinkResolveConflictRequest final : PostRequest<HttpResponse::SocialLinkResolveConflictResponse>
{
    Mechanic::SocialLogin::Model::SocialService Service{};
    // A string like AccountProgressInfo::AccountId, not a Guid like SocialGuid.
    std::string ConfirmedAccount;

    SocialLinkResolveConflictRequest() = default;
    SocialLinkResolveConflictRequest(Mechanic::SocialLogin::Model::SocialService service, std::string confirmedAccount);

    std::string RequestPath() const override { return "/private/v2/account/service/resolve_conflict/"; }

    static void Describe(Lib::Engine::TypeBuilder<SocialLinkResolveConflictRequest>& type);
};

}
