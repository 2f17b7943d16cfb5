#pragma once

// Registration, login and the profile.

#include "battle/foundation/model/character_profile.h"
#include "battle/foundation/model/equipment_data.h"
#include "engine/base/guid.h"
#include "net/meta/protocol/matching_states.h"
#include "net/meta/protocol/private_meta_data.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpResponse::Models
{

struct AccountInfoResult
{
    std::string Uuid;
    bool IsDeveloper = false;
    Mechanic::Matching::Model::RegisterStatus RegisterStatus{};
    Mechanic::Matching::Model::MetaMatchingState Status{};
    std::optional<Mechanic::Profile::Model::CharacterProfile> MetaData;
    std::vector<std::string> Flags; // A/B flags
    std::string GeoLocation;
    std::string Scenario;
    bool IsOrganic = false; // installed without a campaign
    std::string Region;
    std::string PublicCode; // by which others ask for friendship

    static void Describe(Lib::Engine::TypeBuilder<AccountInfoResult>& type);
};

// Never log the tokens.
struct AuthorizationResult
{
    std::string Token;
    std::string SocketToken;
    std::int32_t LifeTime = 0; // seconds
    Lib::Engine::Guid Uuid;

    static void Describe(Lib::Engine::TypeBuilder<AuthorizationResult>& type);
};

struct PrivateMetaDataResult
{
    std::optional<Mechanic::Profile::Model::PrivateMetaData> MetaData;

    static void Describe(Lib::Engine::TypeBuilder<PrivateMetaDataResult>& type);
};

// Another player's card.
struct ViewPlayerResult
{
    std::optional<EquipmentData> Equipment;
    std::int32_t LeagueMaxPoints = 0;
    std::int32_t LeaguePoints = 0;
    std::optional<Mechanic::Profile::Model::CharacterProfile> MetaData;

    static void Describe(Lib::Engine::TypeBuilder<ViewPlayerResult>& type);
};

// How many loot points can be earned in the current period, and how many were.
struct LootpointCap
{
    std::int32_t Cap = 0;
    std::int32_t CurrentAmount = 0;
    std::int32_t SecondsToReset = 0;

    static void Describe(Lib::Engine::TypeBuilder<LootpointCap>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

// Answers four requests.
struct AccountInfoResponse final : ServerResponseBaseWithResult<Models::AccountInfoResult>
{
    bool IsNewlyCreated = false;

    void ApplyStatusCode(std::int32_t statusCode) override;
};

struct AuthorizationResponse final : ServerResponseBaseWithResult<Models::AuthorizationResult>
{};

struct AuthorizationFailedResponse final : ServerResponseBase
{};

struct PrivateMetaDataResponse final : ServerResponseBaseWithResult<Models::PrivateMetaDataResult>
{};

struct ViewPlayerResponse final : ServerResponseBaseWithResult<Models::ViewPlayerResult>
{};

struct ViewLootpointsResponse final : ServerResponseBaseWithResult<Models::LootpointCap>
{};

}

namespace Api::Protocol::Message::HttpCalls
{

// Finds the device's account, or makes one.
struct PreRegisterByGuidRequest final : PostRequest<HttpResponse::AccountInfoResponse>
{
    Lib::Engine::Guid DeviceGuid;
    std::int32_t Platform = 0;
    std::optional<std::string> Region;

    PreRegisterByGuidRequest() = default;
    PreRegisterByGuidRequest(Lib::Engine::Guid deviceGuid, std::optional<std::string> region);

    std::string RequestPath() const override { return "public/v1/pre_register/guid/"; }
    AuthorizationState AuthorizationStateRequirement() const override { return AuthorizationState::Unregistered; }

    static void Describe(Lib::Engine::TypeBuilder<PreRegisterByGuidRequest>& type);
};

struct AuthorizeByGuidRequest final
    : PostRequest<HttpResponse::AuthorizationResponse, HttpResponse::AuthorizationFailedResponse>
{
    Lib::Engine::Guid DeviceGuid;
    std::int32_t Platform = 0;

    AuthorizeByGuidRequest() = default;
    explicit AuthorizeByGuidRequest(Lib::Engine::Guid deviceGuid);

    std::string RequestPath() const override { return "public/v1/auth/guid/"; }
    AuthorizationState AuthorizationStateRequirement() const override { return AuthorizationState::Unregistered; }

    static void Describe(Lib::Engine::TypeBuilder<AuthorizeByGuidRequest>& type);
};

struct FinishRegisterRequest final : PostRequest<HttpResponse::AccountInfoResponse>
{
    Mechanic::Profile::Model::CharacterProfile MetaData;
    std::string StartClass;

    FinishRegisterRequest() = default;
    FinishRegisterRequest(std::string startClass, Mechanic::Profile::Model::CharacterProfile metaData);

    std::string RequestPath() const override { return "private/v1/account/finish_registration/"; }
    AuthorizationState AuthorizationStateRequirement() const override
    {
        return AuthorizationState::RegistrationInProgress;
    }

    static void Describe(Lib::Engine::TypeBuilder<FinishRegisterRequest>& type);
};

struct AccountInfoRequest final : GetRequest<HttpResponse::AccountInfoResponse>
{
    std::string RequestPath() const override { return "private/v1/account/"; }
};

struct AccountMetaDataUpdateRequest final : PostRequest<HttpResponse::AccountInfoResponse>
{
    Mechanic::Profile::Model::CharacterProfile MetaData;

    AccountMetaDataUpdateRequest() = default;
    explicit AccountMetaDataUpdateRequest(Mechanic::Profile::Model::CharacterProfile metaData);

    std::string RequestPath() const override { return "private/v1/account/metadata/"; }

    static void Describe(Lib::Engine::TypeBuilder<AccountMetaDataUpdateRequest>& type);
};

struct PrivateMetaDataRequest final : GetRequest<HttpResponse::PrivateMetaDataResponse>
{
    std::string RequestPath() const override { return "private/v1/account/private_metadata/"; }
};

struct PrivateMetaDataUpdateRequest final : PostRequest<HttpResponse::PrivateMetaDataResponse>
{
    Mechanic::Profile::Model::PrivateMetaData MetaData;

    PrivateMetaDataUpdateRequest() = default;
    explicit PrivateMetaDataUpdateRequest(Mechanic::Profile::Model::PrivateMetaData metaData);

    std::string RequestPath() const override { return "private/v1/account/private_metadata/"; }
    bool StandsAlone() const override { return true; }

    static void Describe(Lib::Engine::TypeBuilder<PrivateMetaDataUpdateRequest>& type);
};

struct ViewPlayerRequest final : GetRequest<HttpResponse::ViewPlayerResponse>
{
    std::string Uuid;

    ViewPlayerRequest() = default;
    explicit ViewPlayerRequest(std::string uuid);

    std::string RequestPath() const override { return "private/v1/account/view/" + PathParameter(Uuid); }
};

struct ViewLootpointsRequest final : GetRequest<HttpResponse::ViewLootpointsResponse>
{
    std::string RequestPath() const override { return "/private/v1/account/lootpoints/"; }
};

}
