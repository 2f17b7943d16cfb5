#pragma once

#include "engine/net/web_server.h"
#include "local_meta/services.h"
#include "net/meta/protocol/record_json.h"

namespace App::LocalMeta
{

// One request while it is served, inside its transaction.
struct Call
{
    // Whose token it bears; it is stored afterwards. None under "public/" and "internal/".
    Account* Player = nullptr;
    const Lib::Engine::HttpHeaders* Headers = nullptr;
    std::string Parameter; // the variable part of its path or query
    Lib::Engine::JsonValue Body;

    int Status = 200;

    // A text that is none is refused like an unknown one.
    Lib::Engine::Guid ParameterAsId() const;
};

// Finds a request's handler, checks its token, and makes one transaction and one answer of what the handler does.
class Router
{
public:
    // stands in a sample for the variable part of the path, as does an empty GUID
    static constexpr const char* Any = "~";

    using Handler = std::function<Lib::Engine::JsonValue(Call&)>; // gives the "result"

    explicit Router(Services& services) : _services(services) {}

    // Method, path and the token that is needed are those of the client's own class. The handler takes the call and
    // the decoded body, and gives a record, JSON or nothing.
    template <class Request, class Serve>
    void Add(const Request& sample, Serve serve)
    {
        Add(sample.RequestMethod(), sample.RequestPath(), sample.AuthorizationStateRequirement(), [serve](Call& call) {
            using namespace Api::Protocol::Message::JsonSerializers;
            const auto request = ReadRecord<Request>(call.Body);
            using Result = decltype(serve(call, request));
            if constexpr (std::is_void_v<Result>)
                return serve(call, request), Lib::Engine::JsonValue();
            else if constexpr (std::is_same_v<Result, Lib::Engine::JsonValue>)
                return serve(call, request);
            else
                return WriteRecord(serve(call, request));
        });
    }

    // Under "internal/" it takes the battle servers' token, whatever `needs` says.
    void Add(Lib::Engine::HttpMethod method, std::string_view path, Calls::AuthorizationState needs, Handler handler);

    Lib::Engine::HttpResponse Answer(const Lib::Engine::WebRequest& request);

    // For tests: within that time the process stops (SIGSTOP) as soon as it has booked a request to such a path, and
    // owes the answer.
    void StopAfter(std::string partOfPath, double seconds);

    static Lib::Engine::HttpResponse Failure(int status, std::string_view message, std::uint32_t code = 1);

private:
    struct Route
    {
        Lib::Engine::HttpMethod Method;
        std::string Before, After; // the variable part
        bool HasParameter;
        Calls::AuthorizationState Needs;
        Handler Serve;

        // the variable part, when the path is this route's
        std::optional<std::string_view> Match(std::string_view path) const;
    };

    Lib::Engine::HttpResponse Serve(const Route& route, Call& call, std::optional<Lib::Engine::Guid> player,
                                    std::string_view body);

    void StopIfAsked(std::string_view path);

    Services& _services;
    std::vector<Route> _routes;
    std::string _stopsAfter;
    double _stopsUntil = 0;
};

// a member of a body; empty when it is missing, or no text
std::string TextIn(const Lib::Engine::JsonValue& body, std::string_view name);

}
