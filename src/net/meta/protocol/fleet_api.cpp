#include "net/meta/protocol/fleet_api.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void Describe(Lib::Engine::EnumBuilder<ServerData::StatusType>& values)
{
    values.Define({VALUE(Offline, "offline"), VALUE(Online, "online")});
}

void ServerData::Describe(Lib::Engine::TypeBuilder<ServerData>& type)
{
    type.Define({
        FIELD(Name, .Json = "name"),
        FIELD(Address, .Json = "add"),
        FIELD(Status, .Json = "status"),
    });
}

void ServerPresenceResult::Describe(Lib::Engine::TypeBuilder<ServerPresenceResult>& type)
{
    type.Define({
        FIELD(Battle, .Json = "battle"),
        FIELD(Server, .Json = "server"),
    });
}

}

namespace Api::Protocol::Message::HttpCalls
{

ServerRequestBase::ServerRequestBase(std::string name, std::string address)
    : Name(std::move(name)),
      Address(std::move(address))
{}

void ServerRequestBase::Describe(Lib::Engine::TypeBuilder<ServerRequestBase>& type)
{
    type.Define<HttpRequestBase>({
        FIELD(Name, .Json = "name"),
        FIELD(Address, .Json = "addr"),
    });
}

ServerStartupRequest::ServerStartupRequest(std::optional<std::string> region, std::string version, std::string name,
                                           std::string address)
    : HttpRequestOf(std::move(name), std::move(address)),
      Region(std::move(region)),
      Version(std::move(version))
{}

void ServerStartupRequest::Describe(Lib::Engine::TypeBuilder<ServerStartupRequest>& type)
{
    type.Define<ServerRequestBase>({
        FIELD(Region, .Json = "region"),
        FIELD(Version, .Json = "version"),
    });
}

}
