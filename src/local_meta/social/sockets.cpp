#include "local_meta/social/sockets.h"

#include "engine/base/text.h"
#include "engine/loop/guard.h"
#include "local_meta/refusal.h"
#include "local_meta/routes/router.h"

#include <algorithm>
#include <set>

namespace App::LocalMeta
{

using namespace Lib::Engine;

std::string Sockets::Message::Text(std::string_view member) const { return TextIn(Payload, member); }

void Sockets::OnPush(std::string prefix, std::string event, Handler serve)
{
    _routes.push_back({std::move(prefix), std::move(event), std::move(serve)});
}

static std::string TokenIn(std::string_view target)
{
    for (auto parameter : Split(target.substr(target.find('?') + 1), '&'))
        if (parameter.starts_with("token="))
            return std::string(parameter.substr(6));
    return "";
}

void Sockets::Accept(WebExchange exchange)
{
    const auto id =
        _services.Credentials.AccountOfToken(Credentials::TokenKind::Socket, TokenIn(exchange.Request.Target));
    if (!id || !_services.Accounts.Find(*id).value().IsRegistered())
        return exchange.Answer(Router::Failure(401, "The token isn't valid."));

    if (std::ranges::count(_connections, *id, &Connection::Account) >= MostOfOneAccount)
    {
        const auto oldest = std::ranges::find(_connections, *id, &Connection::Account);
        oldest->Socket->Cut();
        _connections.erase(oldest);
    }

    const bool wasOnline = IsOnline(*id);
    // it owns its socket, whose events end with it
    auto& connection = _connections.emplace_back(Connection{*id, exchange.Upgrade(), {}});
    connection.Socket->Received.Add([this, &connection](const std::string& text) { Receive(connection, text); });
    connection.Socket->Ended.Add([this, &connection](const WebSocketEnd&) { End(connection); });
    if (!wasOnline)
        _services.Transact([&] { OnlineChanged.Raise(*id, true); });
}

void Sockets::End(const Connection& connection)
{
    const auto id = connection.Account;
    _connections.remove_if([&](auto& other) { return &other == &connection; });
    if (!IsOnline(id))
        _services.Transact([&] { OnlineChanged.Raise(id, false); });
}

bool Sockets::IsOnline(Guid account) const
{
    return std::ranges::count(_connections, account, &Connection::Account) > 0;
}

std::vector<Guid> Sockets::OnlineAccounts() const
{
    std::set<Guid> accounts;
    for (auto& connection : _connections)
        accounts.insert(connection.Account);
    return {accounts.begin(), accounts.end()};
}

void Sockets::Send(ChannelMessage message, std::optional<Guid> only)
{
    _services.AfterCommit([this, only, topic = message.Topic, text = message.ToText()] {
        for (auto& connection : _connections)
            if (connection.Topics.contains(topic) && (!only || only == connection.Account))
                connection.Socket->Send(text);
    });
}

void Sockets::Dismiss(Guid account, std::string topic)
{
    _services.AfterCommit([=, this] {
        for (auto& connection : _connections)
            if (connection.Account == account)
                connection.Topics.erase(topic);
    });
}

void Sockets::Receive(Connection& connection, const std::string& text)
{
    ChannelMessage message;
    try
    {
        message = ChannelMessage::Parse(text);
    }
    catch (const FormatError&)
    {
        // there is nothing to reply to
        return connection.Socket->Close(1007);
    }

    ChannelReply reply{ReplyStatus::Ok};
    auto sendReply = [&] { connection.Socket->Send(message.MakeReply(reply).ToText()); };
    auto fail = [&](std::string_view reason, std::uint32_t code) {
        reply = {ReplyStatus::Error, JsonValue::Object{{"error", std::int64_t(code)}, {"error_message", reason}}};
        sendReply();
    };
    try
    {
        _services.Transact([&] {
            // the reply goes before the events that it causes
            _services.AfterCommit(sendReply);
            reply.Response = Serve(connection, message);
        });
    }
    catch (const Refusal& refusal)
    {
        fail(refusal.what(), refusal.Code);
    }
    catch (...)
    {
        LogEscapedError(std::current_exception());
        fail("The server has failed.", 1);
    }
}

JsonValue Sockets::Serve(Connection& connection, const ChannelMessage& message)
{
    const auto joined = connection.Topics.find(message.Topic);
    const bool isJoin = message.Event == ChannelEvents::Join, isJoined = joined != connection.Topics.end();

    if (message.Event == ChannelEvents::Heartbeat)
        return JsonValue::Object();
    if (message.Event == ChannelEvents::Leave)
    {
        // the leave of an earlier join ends no later one
        if (isJoined && joined->second == message.JoinReference)
            connection.Topics.erase(joined);
        return JsonValue::Object();
    }

    auto route = std::ranges::find_if(
        _routes, [&](auto& known) { return known.Event == message.Event && message.Topic.starts_with(known.Prefix); });
    // only a prefix that ends in a colon is followed by a name
    if (route == _routes.end() || !(isJoin || isJoined) ||
        !(route->Prefix.ends_with(':') || route->Prefix == message.Topic))
        throw Refusal("There is no such topic or event.", Malformed);

    auto response = route->Serve({connection.Account, message.Topic.substr(route->Prefix.size()), message.Payload});
    if (isJoin)
        connection.Topics[message.Topic] = message.JoinReference;
    return response.IsNull() ? JsonValue::Object() : response;
}

}
