#pragma once

#include "config/app_settings/app_settings.h"
#include "config/app_settings/build_tag.h"
#include "engine/base/checked.h"
#include "engine/loop/fiber.h"
#include "engine/net/channel_message.h"
#include "engine/net/http_call.h"
#include "engine/net/web_socket.h"
#include "net/meta/http/http_request_dispatcher.h"

// Somebody else at the meta server, a second player or a battle server. A process has only one client with a login, so
// he speaks plain HTTP, and his socket can only push to the lobby.
class Extra
{
public:
    std::string Token;
    Lib::Engine::HttpResponse Answer; // the last one

    Lib::Engine::Fiber Send(Lib::Engine::HttpMethod method, std::string path, std::string body)
    {
        using namespace Lib::Engine;
        using Lib::Net::Http::HttpRequestDispatcher;
        auto result = std::make_shared<std::optional<HttpResult>>();
        SendHttp({method,
                  "http://" + Server() + path,
                  {{HttpRequestDispatcher::HEADER_AUTH_TOKEN, Token},
                   {HttpRequestDispatcher::HEADER_VERSION_TOKEN, App::Settings::BuildTag::GetTag()}},
                  std::move(body)},
                 [result](const HttpResult& arrived) { *result = arrived; });
        co_await Until([&] { return result->has_value(); });
        Answer = (*result)->Response;
    }

    void Connect(const std::string& socketToken)
    {
        _socket = Lib::Engine::WebSocket::Connect("ws://" + Server() + "socket/websocket?token=" + socketToken);
        Push(Lib::Engine::ChannelEvents::Join, Lib::Engine::JsonValue::Object());
    }

    void Push(std::string event, Lib::Engine::JsonValue payload)
    {
        Lib::Engine::Deref(_socket).Send(
            Lib::Engine::ChannelMessage{"1", "1", "squad:lobby", std::move(event), std::move(payload)}.ToText());
    }

    Lib::Engine::WebSocket& Socket() { return *_socket; }

private:
    static std::string Server()
    {
        const auto server = App::Settings::AppSettings::GetMetaServerCredentials();
        return Lib::Engine::Format("{0}:{1}/", server.Address, server.Port);
    }

    std::unique_ptr<Lib::Engine::WebSocket> _socket;
};
