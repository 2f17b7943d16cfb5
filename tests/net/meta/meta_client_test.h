#pragma once

#include "net/meta/http/http_client.h"
#include "net/meta/http/http_request_dispatcher.h"
#include "net/meta/login/authorization_token_holder.h"
#include "net/meta/protocol/start_up_api.h"
#include "tests/support/meta_setting.h"
#include "tests/support/recorded_log.h"
#include "tests/support/scripted_peer.h"

#include <gtest/gtest.h>

namespace Lib::Net::Http
{

using namespace Engine;
using namespace Api::Protocol::Message::HttpCalls;
using namespace Api::Protocol::Message::HttpResponse;
using Texts = std::vector<std::string>;

// Keeps what it hears as lines: "CurrencyResponse 200 for CurrencyRequest".
class RecordingListener final : public Api::IResponseListener
{
public:
    Texts Heard;
    std::function<void()> OnEvent;

    void HandleServerEvent(const std::shared_ptr<const ServerResponseBase>& event) override
    {
        Heard.push_back(Format("{0} {1} for {2}", TypeOf(*event).Name, event->StatusCode,
                               event->Request ? TypeOf(*event->Request).Name : "nothing"));
        if (auto action = OnEvent)
            action();
    }

    void HandleConnectionUpdate() override { Heard.push_back("update"); }
};

// A player's client, and a peer that the test plays.
class MetaClientTest : public testing::Test
{
protected:
    MetaClientTest() { MakeClient(); }

    void MakeClient()
    {
        auto dispatcher = std::make_unique<HttpRequestDispatcher>("127.0.0.1", _peer.Port());
        _dispatcher = dispatcher.get();
        _client = std::make_shared<Api::HttpClient>(std::move(dispatcher), _tokens);
        _client->AddListener(_listener);
    }

    void LogIn(const std::string& token = "first-secret")
    {
        _tokens->SetToken(token, "socket " + token, {}, DateTimeOffset(DateTime::UtcNow() + TimeSpan::FromHours(1)));
        _tokens->UpdateAuthorizationState(AuthorizationState::RegistrationCompleted);
    }

    template <class TRequest>
    bool Call(auto... arguments)
    {
        return _client->Call(std::make_shared<TRequest>(arguments...));
    }

    // Answers the next request and waits until the client has delivered that. Gives the request's path.
    std::string Answer(Engine::HttpResponse response)
    {
        auto exchange = _peer.Next();
        const auto heard = _listener.Heard.size();
        exchange.Answer(std::move(response));
        RunUntil([&] { return _listener.Heard.size() > heard; });
        return exchange.Request.Target;
    }

    // Lets time pass until one more request has arrived, and leaves it unanswered. Gives its path.
    std::string AwaitRequest()
    {
        const auto known = _peer.Requests.size();
        RunUntil([&] {
            RunFor(0.02);
            return _peer.Requests.size() > known;
        });
        return _peer.Requests.back().Target;
    }

    // Requests leave in order: when one made now is the next to arrive, none was on its way.
    bool IsSilent()
    {
        Call<GetRegionRequest>();
        return Answer(JsonAnswer("{}")) == "/public/v1/preload/";
    }

    bool LogHolds(std::string_view text) const
    {
        return std::ranges::any_of(_log.Lines(), [&](auto& line) { return line.contains(text); });
    }

    MetaSetting _setting;
    RecordedLog _log;
    ScriptedPeer _peer;
    RecordingListener _listener;
    std::shared_ptr<AuthorizationTokenHolder> _tokens = std::make_shared<AuthorizationTokenHolder>();
    HttpRequestDispatcher* _dispatcher = nullptr;
    std::shared_ptr<Api::IHttpClient> _client;
};

}
