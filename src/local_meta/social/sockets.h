#pragma once

#include "engine/net/channel_message.h"
#include "engine/net/web_server.h"
#include "local_meta/services.h"
#include "net/meta/protocol/record_json.h"

#include <list>
#include <map>

namespace App::LocalMeta
{

// The players' websockets and the topics that they have joined. Each join and push is one transaction; a Refusal is
// its error reply.
class Sockets final : public Lib::Engine::Receiver
{
public:
    // of a message that makes no sense
    static constexpr std::uint32_t Malformed = 1008;

    // For one more its oldest ends: on a bad line several that are lost may still seem to stand.
    static constexpr int MostOfOneAccount = 8;

    struct Message
    {
        Lib::Engine::Guid From;
        std::string Name; // what follows the topic's prefix
        const Lib::Engine::JsonValue& Payload;

        // empty when it is missing, or of another kind
        std::string Text(std::string_view member) const;
    };
    using Handler = std::function<Lib::Engine::JsonValue(const Message&)>; // gives the reply's response

    explicit Sockets(Services& services) : _services(services) {}

    // his first socket has opened, or his last one has ended; inside a transaction
    Lib::Engine::EventList<Lib::Engine::Guid, bool> OnlineChanged;

    // The first prefix that fits decides. Pushes reach their handler only after a join.
    void OnJoin(std::string prefix, Handler admit)
    {
        OnPush(std::move(prefix), Lib::Engine::ChannelEvents::Join, std::move(admit));
    }
    void OnPush(std::string prefix, std::string event, Handler serve);

    // Answers 401 without the socket token of a registered account.
    void Accept(Lib::Engine::WebExchange exchange);

    bool IsOnline(Lib::Engine::Guid account) const;
    std::vector<Lib::Engine::Guid> OnlineAccounts() const;

    // After the commit, to all who have joined the topic, or only to one of them.
    template <class Record>
    void Send(std::string topic, std::string event, const Record& record, std::optional<Lib::Engine::Guid> only = {})
    {
        Send({{}, {}, std::move(topic), std::move(event), Api::Protocol::Message::JsonSerializers::WriteRecord(record)},
             only);
    }
    template <class Record>
    void Tell(Lib::Engine::Guid account, std::string event, const Record& record)
    {
        Send("user:" + account.ToString(), std::move(event), record);
    }

    // He hears what was sent until now, and no more. He isn't told: a client takes a closed topic for the end of all.
    void Dismiss(Lib::Engine::Guid account, std::string topic);

private:
    struct Connection
    {
        Lib::Engine::Guid Account;
        std::unique_ptr<Lib::Engine::WebSocket> Socket;
        std::map<std::string, std::optional<std::string>> Topics; // with the references of their joins
    };

    struct Route
    {
        std::string Prefix, Event;
        Handler Serve;
    };

    void Send(Lib::Engine::ChannelMessage message, std::optional<Lib::Engine::Guid> only);
    void Receive(Connection& connection, const std::string& text);
    Lib::Engine::JsonValue Serve(Connection& connection, const Lib::Engine::ChannelMessage& message);
    void End(const Connection& connection);

    Services& _services;
    std::vector<Route> _routes;
    std::list<Connection> _connections;
};

}
