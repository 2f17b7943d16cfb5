#include "local_meta/routes/router.h"

#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "local_meta/refusal.h"
#include "net/meta/http/http_request_dispatcher.h"

#include <csignal>

namespace App::LocalMeta
{

using namespace Lib::Engine;
using namespace Api::Protocol::Message::JsonSerializers;
using Calls::AuthorizationState;
using Lib::Net::Http::HttpRequestDispatcher;

static HttpResponse JsonAnswer(int status, std::string body)
{
    return {status, {{"Content-Type", "application/json; charset=utf-8"}}, std::move(body)};
}

HttpResponse Router::Failure(int status, std::string_view message, std::uint32_t code)
{
    const JsonValue::Object members{{"error", std::int64_t(code)}, {"error_message", message}};
    return JsonAnswer(status, WriteJson(members, JsonLayout::Compact));
}

// Clients send some paths with two.
static std::string_view WithoutLeadingSlashes(std::string_view path)
{
    return path.substr(path.starts_with("//") ? 2 : path.starts_with('/'));
}

static JsonValue ReadBody(std::string_view text)
{
    auto body = text.empty() ? JsonValue(JsonValue::Object()) : ParseMessage(text);
    if (!body.AsObject())
        throw Refusal("The body is no object.");
    return body;
}

std::string TextIn(const JsonValue& body, std::string_view name)
{
    auto* member = body.Find(name);
    return member && member->AsText() ? *member->AsText() : "";
}

Guid Call::ParameterAsId() const { return Guid::TryParse(Parameter).value_or(Guid()); }

void Router::Add(HttpMethod method, std::string_view path, AuthorizationState needs, Handler handler)
{
    path = WithoutLeadingSlashes(path);
    const auto marker = path.contains(Any) ? Any : Guid().ToString();
    const auto place = path.find(marker);
    const bool hasParameter = place != path.npos;
    _routes.push_back({method, std::string(path.substr(0, place)),
                       std::string(hasParameter ? path.substr(place + marker.size()) : ""), hasParameter, needs,
                       std::move(handler)});
}

std::optional<std::string_view> Router::Route::Match(std::string_view path) const
{
    if (path.size() < Before.size() + After.size() || !path.starts_with(Before) || !path.ends_with(After))
        return {};
    const auto between = path.substr(Before.size(), path.size() - Before.size() - After.size());
    if (HasParameter ? between.contains('/') : !between.empty())
        return {};
    return between;
}

HttpResponse Router::Answer(const WebRequest& request)
{
    const auto path = WithoutLeadingSlashes(request.Target);
    const auto token = FindHeader(request.Headers, HttpRequestDispatcher::HEADER_AUTH_TOKEN).value_or("");

    // comparing hashes takes a time that says nothing about the token
    const bool isInternal = path.starts_with("internal/");
    if (isInternal && (token.empty() || HashOf(token) != HashOf(_services.Options.ServerToken)))
        return Failure(401, "The token isn't valid.");

    for (auto& route : _routes)
    {
        const auto parameter = route.Match(path);
        if (!parameter || request.Method != HttpMethodName(route.Method))
            continue;

        std::optional<Guid> player;
        if (!isInternal && route.Needs != AuthorizationState::Unregistered)
        {
            player = _services.Credentials.AccountOfToken(Credentials::TokenKind::Request, token);
            if (!player)
                return Failure(401, "The token isn't valid.");
        }

        Call call;
        call.Headers = &request.Headers;
        call.Parameter = *parameter;
        auto answer = Serve(route, call, player, request.Body);
        if (answer.Status / 100 == 2)
            StopIfAsked(path);
        return answer;
    }
    return Failure(404, "There is no such request.");
}

void Router::StopAfter(std::string partOfPath, double seconds)
{
    _stopsAfter = std::move(partOfPath);
    _stopsUntil = Clock::RealNow() + seconds;
}

void Router::StopIfAsked(std::string_view path)
{
    if (_stopsAfter.empty() || !path.contains(_stopsAfter) || Clock::RealNow() > _stopsUntil)
        return;
    _stopsAfter.clear();
    std::raise(SIGSTOP);
}

HttpResponse Router::Serve(const Route& route, Call& call, std::optional<Guid> player, std::string_view body)
{
    BookedAnswers::Answer answer;
    auto serve = [&] {
        const JsonValue::Object members{{"error", 0}, {"result", route.Serve(call)}};
        answer = {call.Status, WriteJson(members, JsonLayout::Compact)};
    };
    auto serveAs = [&](Account& account) {
        if (route.Needs == AuthorizationState::RegistrationCompleted && !account.IsRegistered())
            throw Refusal("The registration isn't finished.");
        call.Player = &account;
        serve();
    };

    try
    {
        call.Body = ReadBody(body);
        const auto key = Guid::TryParse(FindHeader(*call.Headers, HttpRequestDispatcher::HEADER_KEY).value_or(""));
        _services.Transact([&] {
            if (!player)
                return serve();
            if (auto first = key ? _services.Answers.Find(*player, *key) : std::nullopt)
            {
                answer = *std::move(first);
                return;
            }
            _services.Accounts.Change(*player, serveAs);
            if (key)
                _services.Answers.Keep(*player, *key, answer);
        });
    }
    catch (const Refusal& refusal)
    {
        return Failure(400, refusal.what(), refusal.Code);
    }
    catch (const SerializationError&)
    {
        return Failure(400, "The body can't be read.");
    }
    catch (...)
    {
        LogEscapedError(std::current_exception());
        return Failure(500, "The server has failed.");
    }

    return JsonAnswer(answer.Status, std::move(answer.Body));
}

}
