#pragma once

// How a battle server joins the fleet, is given battles and leaves.

#include "net/meta/protocol/battle_api.h"
#include "net/meta/protocol/server_response_base.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Api::Protocol::Message::HttpResponse::Models
{

struct ServerData
{
    enum class StatusType : std::int32_t
    {
        Offline = 0,
        Online = 1,
    };

    std::string Name;
    std::string Address; // answers call it "add", requests "addr"
    StatusType Status{};

    static void Describe(Lib::Engine::TypeBuilder<ServerData>& type);
};
void Describe(Lib::Engine::EnumBuilder<ServerData::StatusType>& values);

struct ServerPresenceResult
{
    std::optional<BattleData> Battle; // none while there is none to host
    std::optional<ServerData> Server;

    static void Describe(Lib::Engine::TypeBuilder<ServerPresenceResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

struct ServerStartupResponse final : ServerResponseBaseWithResult<Models::ServerData>
{};

struct ServerStartupFailedResponse final : ServerResponseBase
{};

struct ServerPingResponse final : ServerResponseBaseWithResult<Models::ServerData>
{};

struct PingFailedResponse final : ServerResponseBase
{};

struct ServerPresenceResponse final : ServerResponseBaseWithResult<Models::ServerPresenceResult>
{};

struct PresenceFailedResponse final : ServerResponseBase
{};

struct ServerShutDownResponse final : ServerResponseBaseWithResult<Models::ServerData>
{};

}

namespace Api::Protocol::Message::HttpCalls
{

// Who asks, at which public address.
struct ServerRequestBase : HttpRequestBase
{
    static constexpr const char* BASE_PATH = "internal/v1/fleet/";

    std::string Name;
    std::string Address;

    ServerRequestBase() = default;
    ServerRequestBase(std::string name, std::string address);

    static void Describe(Lib::Engine::TypeBuilder<ServerRequestBase>& type);

    // of requests that say no more
    template <class T>
    static void Describe(Lib::Engine::TypeBuilder<T>& type)
    {
        type.template Define<ServerRequestBase>({});
    }
};

template <class TResponse, class TErrorResponse = void>
using FleetRequest =
    Lib::Net::Http::HttpRequestOf<Lib::Engine::HttpMethod::Post, TResponse, TErrorResponse, ServerRequestBase>;

struct ServerStartupRequest final
    : FleetRequest<HttpResponse::ServerStartupResponse, HttpResponse::ServerStartupFailedResponse>
{
    std::optional<std::string> Region;
    std::string Version;

    ServerStartupRequest() = default;
    ServerStartupRequest(std::optional<std::string> region, std::string version, std::string name, std::string address);

    std::string RequestPath() const override { return std::string(BASE_PATH) + "startup/"; }

    static void Describe(Lib::Engine::TypeBuilder<ServerStartupRequest>& type);
};

struct ServerPingRequest final : FleetRequest<HttpResponse::ServerPingResponse, HttpResponse::PingFailedResponse>
{
    using HttpRequestOf::HttpRequestOf;

    std::string RequestPath() const override { return std::string(BASE_PATH) + "ping/"; }
    bool StandsAlone() const override { return true; }
    bool DisableLogging() const override { return true; }
};

struct ServerPresenceRequest final
    : FleetRequest<HttpResponse::ServerPresenceResponse, HttpResponse::PresenceFailedResponse>
{
    using HttpRequestOf::HttpRequestOf;

    std::string RequestPath() const override { return std::string(BASE_PATH) + "presence/"; }
};

struct ServerShutDownRequest final : FleetRequest<HttpResponse::ServerShutDownResponse>
{
    using HttpRequestOf::HttpRequestOf;

    std::string RequestPath() const override { return std::string(BASE_PATH) + "shutdown/"; }
};

}
