#pragma once

#include "config/app_settings/install_guid_provider.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/json_body_serializer.h"
#include "net/meta/protocol/record_json.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/servers.h"

namespace Walks
{

// how long the client may lag behind the server, in seconds
inline constexpr double agreementLimit = 3;

// Logs in as the client does, and asks the meta server over a connection of its own.
class OtherDevice
{
public:
    explicit OtherDevice(Player& player) : _player(player)
    {
        const auto guid = App::Settings::InstallGuidProvider::GetInstallGuid();
        _token =
            Ask<Mechanic::Meta::Models::AuthorizationResult>(Mechanic::Meta::Calls::AuthorizeByGuidRequest(guid)).Token;
    }

    OtherDevice(Player& player, std::string token) : _player(player), _token(std::move(token)) {}

    std::string Send(const Lib::Net::Http::HttpRequestBase& request) const
    {
        return Send(request.RequestMethod(), request.RequestPath(),
                    Lib::Net::Http::JsonBodySerializer::WriteBody(request));
    }

    std::string Send(Lib::Engine::HttpMethod method, const std::string& path, std::string body) const
    {
        auto answer = SendToMetaServer(_player, method, path, _token, std::move(body));
        if (answer.Status / 100 != 2)
            Fail(Lib::Engine::Format("the meta server refuses {0}: {1}", path, answer.Body));
        return std::move(answer.Body);
    }

    template <class Result>
    Result Ask(const Lib::Net::Http::HttpRequestBase& request) const
    {
        const auto answer = Send(request);
        return Api::Protocol::Message::JsonSerializers::ReadRecord<Result>(
            *Lib::Engine::ParseJson(answer).Find("result"));
    }

private:
    Player& _player;
    std::string _token;
};

}
