/*
 * Prints what happens on one channel topic, a line of text for each answer or event. Most messages
 * are read into their typed record and written back as JSON, so a line shows what the record kept
 * and not just what was sent. Join picks the record for the answer by the topic's name, Init
 * subscribes to the events, and Push prints the reply to a request. The lines go through the
 * printer that the constructor got, and begin with "joined", "event" or "reply".
 */
#pragma once

#include "net/meta/channels/abstract_channel_service.h"
#include "net/meta/protocol/chat_events.h"
#include "net/meta/protocol/presence_events.h"
#include "net/meta/protocol/record_json.h"
#include "net/meta/protocol/squad_events.h"
#include "net/meta/protocol/squad_replies.h"

#include <string>

// A service for any topic. It reads all that arrives as the record that it should be, and prints that.
class PrintedTopic final : public Lib::Net::Channel::AbstractChannelService
{
public:
    using Printer = Lib::Engine::Delegate<void(const std::string&)>;

    PrintedTopic(std::shared_ptr<Lib::Net::Channel::IChannelClient> client, std::string name, Printer print)
        : AbstractChannelService(std::move(client)),
          _name(std::move(name)),
          _print(std::move(print))
    {}

    std::string RoomName() const override { return _name; }

    void Join()
    {
        using namespace Api::Protocol::Message::WebSocket;
        const auto label = "joined " + _name;
        // The order of the tests matters: "squad:lobby" begins with "squad:" too, so the exact
        // name has to be tested before the prefix. A topic of another kind prints the label alone,
        // without its answer.
        if (_name.starts_with("chat:"))
            StartWithResponse(PrintAs<ChatJoinResponse>(label));
        else if (_name == "squad:lobby")
            StartWithResponse(PrintAs<SquadUuidResponse>(label));
        else if (_name.starts_with("squad:"))
            StartWithResponse(PrintAs<SquadCreationResponse>(label));
        else
            StartWith([print = _print, label](auto&) { print(label); });
    }

    void Push(const std::string& event, Payload payload)
    {
        using namespace Lib::Engine;
        // The reply comes later, so the handler holds copies of the printer and the event's name,
        // and neither this object nor the caller's string.
        SendWithHandler(event, std::move(payload), [print = _print, event](const ChannelReply& reply) {
            // The number of the status is the index here, so the names have to stand in the order
            // of ReplyStatus, and a new status needs a name too. Only an Ok reply is decoded; the
            // others are printed as they came.
            constexpr const char* statuses[] = {"ok", "error", "timeout"};
            print(Format("reply {0} {1} {2}", event, statuses[static_cast<int>(reply.Status)],
                         WriteJson(reply.Status == ReplyStatus::Ok ? Decoded(event, reply.Response) : reply.Response,
                                   JsonLayout::Compact)));
        });
    }

private:
    template <class T>
    Lib::Engine::Delegate<void(const T&)> PrintAs(std::string label) const
    {
        using namespace Lib::Engine;
        return [print = _print, label](const T& record) {
            print(label + " " +
                  WriteJson(Api::Protocol::Message::JsonSerializers::WriteRecord(record), JsonLayout::Compact));
        };
    }

    // Goes from JSON to the record and back, so fields unknown to the record drop out. A response
    // that can't be read gives the word "unreadable" in place of the JSON, and the line is still
    // printed.
    template <class T>
    static Lib::Engine::JsonValue DecodedAs(const std::string& event, const Lib::Engine::JsonValue& response)
    {
        auto record = Lib::Net::Channel::ChannelExt::Read<T>(response, event);
        return record ? Api::Protocol::Message::JsonSerializers::WriteRecord(*record) : "unreadable";
    }

    static Lib::Engine::JsonValue Decoded(const std::string& event, const Lib::Engine::JsonValue& response)
    {
        using namespace Api::Protocol::Message::WebSocket;
        // An event that isn't listed here keeps its raw response, so a new request can be pushed
        // before its record is added.
        return event == "invite:list"     ? DecodedAs<DelayedSquadInviteList>(event, response)
               : event == "invite:create" ? DecodedAs<SquadInviteSendResponse>(event, response)
               : event == "invite:accept" ? DecodedAs<SquadInviteAcceptResponse>(event, response)
               : event == "squad:create"  ? DecodedAs<SquadCreationResponse>(event, response)
                                          : response;
    }

    template <class T>
    void Show(const std::shared_ptr<Lib::Engine::Channel>& channel, const std::string& event) const
    {
        // A line reads, for instance, "event squad:lobby invite:new" and then the record.
        Lib::Net::Channel::ChannelExt::Observe<T>(channel, event).Subscribe(PrintAs<T>("event " + _name + " " + event));
    }

    void Init(const std::shared_ptr<Lib::Engine::Channel>& channel) override
    {
        using namespace Api::Protocol::Message::WebSocket;
        // Every topic subscribes to the whole list, whatever its name. An event that isn't in the
        // list is not printed.
        Show<PresenceEvent>(channel, "presence_state");
        Show<PresenceDiffEvent>(channel, "presence_diff");
        Show<MatchmakingStatusUpdateEvent>(channel, "matchmaking:status_update");
        Show<ParticipationStatusUpdateEvent>(channel, "squad:participation_status");
        Show<FriendRequestEvent>(channel, "friend_request:new");
        Show<FriendDeletedEvent>(channel, "friend:deleted");
        Show<FriendRequestAcceptedEvent>(channel, "friend_request:accepted");
        Show<SquadInviteEvent>(channel, "invite:new");
        Show<SquadInviteExpirationEvent>(channel, "invite:expired");
        Show<AdsMegaCrateStateUpdatedEvent>(channel, "ads:megacrate_state_updated");
        Show<AdsImpressionRewardEvent>(channel, "ads:impression_reward");
        Show<PrivateSquadNewEvent>(channel, "squad:new");
        Show<ChatMessageEvent>(channel, "new_message");
        Show<SquadUpdateEvent>(channel, "squad:update");
        Show<SquadPlayerUpdateEvent>(channel, "squad:player_update");
        Show<BattleStartEvent>(channel, "battle:start");
        Show<MatchmakingExitEvent>(channel, "matchmaking:exit");
    }

    const std::string _name;
    const Printer _print;
};
