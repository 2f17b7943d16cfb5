#pragma once

#include "engine/net/channel_message.h"
#include "tests/support/game_content_test.h"
#include "tests/support/local_meta_server.h"
#include "tests/support/sample_requests.h"

namespace App::LocalMeta
{

using namespace Lib::Engine;
using namespace Calls;
using namespace Models;

// Players with real sockets, and scripted battle servers. Time-outs run only in Wait.
class PlayersTest : public GameContentTest
{
protected:
    struct Player
    {
        AuthorizationResult Login;
        std::unique_ptr<PeerSocket> Line;
        std::deque<ChannelMessage> Events;

        std::string Id() const { return Login.Uuid.ToString(); }

        // the reply: "ok {...}" or "error {...}"
        std::string Push(const std::string& topic, const std::string& event, const std::string& payload = "{}")
        {
            Line->Socket->Send(ChannelMessage{"1", "2", topic, event, ParseJson(payload)}.ToText());
            for (;;)
            {
                auto message = ChannelMessage::Parse(Line->Next());
                if (message.Event == ChannelEvents::Reply)
                    return (message.AsReply().Status == ReplyStatus::Ok ? "ok " : "error ") +
                           WriteJson(message.AsReply().Response, JsonLayout::Compact);
                Events.push_back(std::move(message));
            }
        }
        std::string Join(const std::string& topic) { return Push(topic, ChannelEvents::Join); }
        std::string InLobby(const std::string& event, const std::string& payload = "{}")
        {
            return Push("squad:lobby", event, payload);
        }

        // The payloads of those that have come since he was last asked. All sent before a reply come before it.
        std::string Heard(const std::string& event)
        {
            Push(ChannelEvents::HeartbeatTopic, ChannelEvents::Heartbeat);
            std::string payloads;
            std::erase_if(Events, [&](auto& message) {
                if (message.Event == event)
                    payloads += WriteJson(message.Payload, JsonLayout::Compact);
                return message.Event == event;
            });
            return payloads;
        }
    };

    // of tests/meta/friends.json; 1 and 2 are friends
    Player LogIn(int number, int fixture = 2)
    {
        Player player{_meta.LogIn(Guid::Parse(Format("0000000{0}-0000-4000-8000-{1}", fixture,
                                                     std::to_string(1'000'000'000'000 + number).substr(1)))),
                      {},
                      {}};
        Connect(player);
        return player;
    }

    std::unique_ptr<PeerSocket> Open(const std::string& token)
    {
        return std::make_unique<PeerSocket>(
            WebSocket::Connect(Format("ws://127.0.0.1:{0}/socket/websocket?token={1}&vsn=2.0.0", _meta.Port(), token)));
    }

    void Connect(Player& player)
    {
        player.Line = Open(player.Login.SocketToken);
        player.Join("user:" + player.Id());
        player.Join("squad:lobby");
    }

    // the first text of that name
    static std::string Member(const std::string& json, const std::string& name)
    {
        const auto start = json.find('"' + name + "\":\"");
        return start == json.npos ? ""
                                  : json.substr(start + name.size() + 4,
                                                json.find('"', start + name.size() + 4) - start - name.size() - 4);
    }

    std::string Send(const Player& player, const HttpRequestBase& request)
    {
        return _meta.Send(request, player.Login.Token).Body;
    }
    std::string StatusOf(const Player& player) { return Member(Send(player, MatchmakingStatusRequest()), "status"); }
    std::string CodeOf(const Player& player) { return Member(Send(player, AccountInfoRequest()), "public_code"); }

    std::string Invite(Player& host, const Player& guest)
    {
        return host.InLobby("invite:create", R"({"account_uuid":")" + guest.Id() + "\"}");
    }
    static std::string Naming(const std::string& invitation) { return R"({"invite_uuid":")" + invitation + "\"}"; }

    // gives the squad's topic, which the guest has joined
    std::string TeamUp(Player& host, Player& guest)
    {
        Invite(host, guest);
        const auto topic =
            "squad:" + Member(guest.InLobby("invite:accept", Naming(Member(guest.Heard("invite:new"), "invite_uuid"))),
                              "squad_uuid");
        host.Join(topic);
        guest.Join(topic);
        return topic;
    }

    HttpResponse AsServer(const HttpRequestBase& request) { return _meta.Send(request, LocalMetaServer::ServerToken); }
    void Announce(const std::string& name, const std::string& build = LocalMetaServer::Build)
    {
        AsServer(ServerStartupRequest("west", build, name, name + ":5555"));
    }
    ServerPresenceResult AskForBattle(const std::string& name)
    {
        return _meta.Ask<ServerPresenceResult>(ServerPresenceRequest(name, name + ":5555"),
                                               LocalMetaServer::ServerToken);
    }

    // the named servers ping meanwhile
    void Wait(int seconds, std::initializer_list<const char*> servers = {})
    {
        for (int second = 0; second < seconds; ++second)
        {
            for (int i = 0; i < 10; ++i)
                RunFrame(0.1);
            for (auto* name : servers)
                AsServer(ServerPingRequest(name, ""));
        }
    }

    LocalMetaServer _meta{"friends"};
};

#define EXPECT_HAS(text, part)                                                                                         \
    EXPECT_PRED2([](std::string whole, std::string piece) { return whole.contains(piece); }, text, part)

}
