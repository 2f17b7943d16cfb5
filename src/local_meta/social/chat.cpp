/*
 * Serves the regional chat rooms: a join answers with the room's recent messages, and a push adds
 * one and sends it to the topic. Both handlers share one map of histories by room name, held by a
 * shared_ptr so that it lives as long as they do.
 */
#include "local_meta/social/chat.h"

#include "engine/ui/text/inert.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/accounts.h"
#include "net/meta/channels/outbox.h"
#include "net/meta/protocol/chat_events.h"

#include <deque>
#include <map>

namespace App::LocalMeta
{

using namespace Api::Protocol::Message::WebSocket;

static constexpr const char* Rooms = "chat:region:";
static constexpr std::size_t MessagesKept = 50;
static constexpr int LongestText = 200;

static constexpr std::size_t LinesAtOnce = 5;
static constexpr double LinesSeconds = 10;

// When each account has written lately.
class Pace
{
public:
    void Count(Lib::Engine::Guid account)
    {
        auto& times = _times[account];
        // A sliding window: times at least 10 seconds old leave at the front, and while 5 remain
        // the next line is refused. A refused line isn't recorded, so trying again doesn't prolong
        // the wait.
        while (!times.empty() && Uptime() - times.front() >= LinesSeconds)
            times.pop_front();
        if (times.size() == LinesAtOnce)
            throw Refusal("Wait a moment before you write again.", Lib::Net::Channel::Outbox::TOO_FAST);
        times.push_back(Uptime());
    }

private:
    std::map<Lib::Engine::Guid, std::deque<double>> _times;
};

void AddChat(Sockets& sockets, Services& services)
{
    const auto histories = std::make_shared<std::map<std::string, ChatJoinResponse>>();

    sockets.OnJoin(Rooms, [&services, histories](auto& join) {
        // Only the room of the account's own region can be joined.
        if (join.Name != services.Accounts.Find(join.From).value().Region)
            throw Refusal("There is no such topic.");
        return Api::Protocol::Message::JsonSerializers::WriteRecord((*histories)[join.Name]);
    });

    sockets.OnPush(Rooms, "send_message", [&sockets, &services, histories, pace = Pace()](auto& push) mutable {
        const auto text = push.Text("text");
        if (!Lib::Engine::IsVisibleLine(text) || CountCharacters(text) > LongestText)
            throw Refusal("A message is one line of 1 to 200 characters.", Sockets::Malformed);
        // Comes after the check of the text, so that malformed messages don't use up the pace.
        if (!services.Options.IsTesting) // walks fill the window at once
            pace.Count(push.From);

        const auto sender = services.Accounts.Find(push.From).value();
        auto& history = (*histories)[push.Name].LastMessages;
        // Makes room first, so that a history doesn't grow beyond 50.
        if (history.size() == MessagesKept)
            history.erase(history.begin());
        history.push_back({text, {sender.Uuid, sender.PublicCode, sender.Profile}});
        sockets.Send(Rooms + push.Name, "new_message", history.back());
        return Lib::Engine::JsonValue();
    });
}

}
