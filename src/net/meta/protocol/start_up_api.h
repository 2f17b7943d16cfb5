/*
 * Declares the version check and the questions for the region and the servers. All three ask for
 * AuthorizationState::Unregistered. The version check is judged by its HTTP status, the other two
 * by the result in their answers.
 */
#pragma once

// What a client asks before its login.

#include "engine/base/ordered_map.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <string>

namespace Api::Protocol::Message::HttpResponse::Models
{

struct RegionResult
{
    // The JSON name is "geo_location", not "region".
    std::string Region; // where the server locates the device

    static void Describe(Lib::Engine::TypeBuilder<RegionResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

// Has no member "result", so HasResult stays at the base's true and says nothing here; read
// IsSuccess.
struct CheckVersionResponse final : ServerResponseBase
{
    // False until ApplyStatusCode has run.
    bool IsSuccess = false;

    void ApplyStatusCode(std::int32_t statusCode) override;
};

struct CheckVersionFailedResponse final : ServerResponseBase
{
    // False doesn't mean that the version is current: after a status 500 it is false as well.
    bool IsOldVersion = false;

    // logs a status that says nothing about the version
    void ApplyStatusCode(std::int32_t statusCode) override;
};

// Names no request class, so this answer has no TypedRequest.
struct GetRegionResponse final : ServerResponseBaseWithResult<Models::RegionResult>
{};

// The address to ping in each region.
struct ServersResponse final : ServerResponseBaseWithResult<Lib::Engine::Map<std::string, std::string>>
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct CheckVersionRequest final
    : PostRequest<HttpResponse::CheckVersionResponse, HttpResponse::CheckVersionFailedResponse>
{
    std::string Version;

    CheckVersionRequest() = default;
    explicit CheckVersionRequest(std::string version);

    std::string RequestPath() const override { return "public/v1/version/"; }
    // Needed because the check comes before the login, when there is no account yet.
    AuthorizationState AuthorizationStateRequirement() const override { return AuthorizationState::Unregistered; }

    static void Describe(Lib::Engine::TypeBuilder<CheckVersionRequest>& type);
};

// Sends no data of its own, hence no constructor and no Describe, as with ServersRequest.
struct GetRegionRequest final : GetRequest<HttpResponse::GetRegionResponse>
{
    std::string RequestPath() const override { return "public/v1/preload/"; }
    AuthorizationState AuthorizationStateRequirement() const override { return AuthorizationState::Unregistered; }
};

struct ServersRequest final : GetRequest<HttpResponse::ServersResponse>
{
    std::string RequestPath() const override { return "public/v1/servers/"; }
    AuthorizationState AuthorizationStateRequirement() const override { return AuthorizationState::Unregistered; }
};

}
