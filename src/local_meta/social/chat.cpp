#include "local_meta/social/chat.h"

#include "local_meta/refusal.h"
#include "local_meta/rules/accounts.h"
#include "net/meta/protocol/chat_events.h"

namespace App::LocalMeta
{

using namespace Api::Protocol::Message::WebSocket;

static constexpr const char* Rooms = "chat:region:";
static constexpr std::size_t MessagesKept = 50;
static constexpr int LongestText = 200;

void AddChat(Sockets& sockets, Services& services)
{
    const auto histories = std::make_shared<std::map<std::string, ChatJoinResponse>>();

    sockets.OnJoin(Rooms, [&services, histories](auto& join) {
        if (join.Name != services.Accounts.Find(join.From).value().Region)
            throw Refusal("There is no such topic.");
        return Api::Protocol::Message::JsonSerializers::WriteRecord((*histories)[join.Name]);
    });

    sockets.OnPush(Rooms, "send_message", [&sockets, &services, histories](auto& push) {
        const auto text = push.Text("text");
        if (text.empty() || CountCharacters(text) > LongestText)
            throw Refusal("A message has 1 to 200 characters.", Sockets::Malformed);

        const auto sender = services.Accounts.Find(push.From).value();
        auto& history = (*histories)[push.Name].LastMessages;
        if (history.size() == MessagesKept)
            history.erase(history.begin());
        history.push_back({text, {sender.Uuid, sender.PublicCode, sender.Profile}});
        sockets.Send(Rooms + push.Name, "new_message", history.back());
        return Lib::Engine::JsonValue();
    });
}

}
