#pragma once

#include "engine/net/http_call.h"
#include "local_meta/meta_server.h"
#include "local_meta/register_types.h"
#include "net/meta/http/http_request_dispatcher.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/json_body_serializer.h"
#include "tests/support/data_folder.h"
#include "tests/support/scripted_peer.h"

// A local meta server inside a test that has the game's content: on a free port, with the routes for tests and a data
// folder of its own. It serves while the test runs frames.
class LocalMetaServer
{
public:
    static constexpr const char* ServerToken = "token-of-battle-servers";

    static constexpr const char* Build = "v1"; // of players, unless a login names another

    App::LocalMeta::Options Options; // of the next start
    DataFolder Data;

    // "veteran" is tests/meta/veteran.json
    explicit LocalMetaServer(const std::string& fixture = "")
    {
        App::LocalMeta::RegisterLocalMetaTypes(Lib::Engine::Types());
        Options.Port = 0;
        Options.Seed = 1;
        Options.IsTesting = true;
        Options.ServerToken = ServerToken;
        Options.Database = Data.Path / "meta.db";
        if (!fixture.empty())
            Options.Fixture = "tests/meta/" + fixture + ".json";
        Start();
    }

    void Stop() { _server.reset(); }
    void Start() { _server.emplace(Options); }

    std::uint16_t Port() const { return _server->Port(); }
    std::int64_t Commits() const { return _server->Commits(); }

    Lib::Engine::HttpResponse Send(Lib::Engine::HttpMethod method, const std::string& path, const std::string& token,
                                   std::string body = "", const std::string& build = Build,
                                   const std::string& key = "") const
    {
        using namespace Lib::Engine;
        auto result = std::make_shared<std::optional<HttpResult>>();
        SendHttp({method,
                  Format("http://127.0.0.1:{0}/{1}", Port(), path),
                  {{Lib::Net::Http::HttpRequestDispatcher::HEADER_AUTH_TOKEN, token},
                   {Lib::Net::Http::HttpRequestDispatcher::HEADER_VERSION_TOKEN, build},
                   {Lib::Net::Http::HttpRequestDispatcher::HEADER_KEY, key}},
                  std::move(body)},
                 [result](const HttpResult& arrived) { *result = arrived; });
        RunUntil([&] { return result->has_value(); });
        return (*result)->Response;
    }

    Lib::Engine::HttpResponse Send(const Lib::Net::Http::HttpRequestBase& request, const std::string& token = "",
                                   const std::string& build = Build) const
    {
        return Send(request.RequestMethod(), request.RequestPath(), token,
                    Lib::Net::Http::JsonBodySerializer::WriteBody(request), build);
    }

    // the "result" of a success; any other answer is an error
    template <class Result>
    Result Ask(const Lib::Net::Http::HttpRequestBase& request, const std::string& token = "",
               const std::string& build = Build) const
    {
        const auto answer = Send(request, token, build);
        if (answer.Status / 100 != 2)
            throw Lib::Engine::InvalidOperationError(request.RequestPath() + ": " + answer.Body);
        return Api::Protocol::Message::JsonSerializers::ReadRecord<Result>(
            *Lib::Engine::ParseJson(answer.Body).Find("result"));
    }

    auto LogIn(Lib::Engine::Guid device, const std::string& build = Build) const
    {
        return Ask<App::LocalMeta::Models::AuthorizationResult>(App::LocalMeta::Calls::AuthorizeByGuidRequest(device),
                                                                "", build);
    }

private:
    std::optional<App::LocalMeta::MetaServer> _server;
};
