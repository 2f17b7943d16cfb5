#pragma once

#include "engine/base/ordered_map.h"
#include "meta/pushes.h"
#include "net/meta/channels/abstract_event_piped_channel_service.h"
#include "net/meta/protocol/squad_events.h"
#include "net/meta/protocol/squad_replies.h"

namespace Mechanic::Squads::Impl::Client
{

struct SquadChannelErrorMesssage : Lib::Net::Channel::ChannelErrorMessage
{};

// The server has taken "Ready". The squad's state, which shows it, may come a frame later.
struct SquadReadyTakenMessage
{};

struct SquadUidData
{
    std::optional<Lib::Engine::Guid> SquadUuid; // none: he is in no squad
};

// Replies to what the lobby never asks; the manager would follow them.

struct CurrentSquadResponse final : Meta::Pushes::BasePhoenixResponse<SquadUidData>
{};

struct SquadUpdateCapacityResponse final
    : Meta::Pushes::BasePhoenixResponse<Api::Protocol::Message::HttpResponse::Models::SquadSessionModel>
{};

// Where a player's wishes go. Replies that matter are published on the bus, and so are errors that he must hear of.
class SquadLobbyChannelService final : public Lib::Net::Channel::AbstractChannelService
{
public:
    using AbstractChannelService::AbstractChannelService;

    std::string RoomName() const override { return "squad:lobby"; }

    void UpdateSquadPlayerStatus(Friends::Model::SquadStatus playerStatus,
                                 const Lib::Engine::Map<std::string, std::int32_t>& serverPingResults);
    void LeaveSquad();
    void RequestSquadInviteList();
    void CreateSquadInvite(Lib::Engine::Guid accountUuid);
    void RejectSquadInvite(Lib::Engine::Guid inviteUuid);
    void AcceptSquadInvite(Lib::Engine::Guid inviteUuid);
    void CreateNewSquad(std::int32_t newCapacity);
    void UpdateSquadCapacity(std::int32_t newCapacity);

    // The answer that brings him into a squad is still to come.
    bool IsEntering() const;
    // The answer to "Ready", or to its end, is.
    bool IsUpdatingStatus() const;

    // He goes alone: takes back what waits and would bring him into a squad, or change his. Whether some of it had
    // left.
    bool WithdrawAll();

    // The server says that he is in a squad. False when he has left it since; else what was to bring him there is done.
    bool ConfirmSquad();

private:
    void Init(const std::shared_ptr<Lib::Engine::Channel>&) override {}
};

using PrivateSquadEvent = std::shared_ptr<const Meta::Pushes::IPrivateSquadEvent>;

// What happens in one squad.
class PrivateSquadChannelService final : public Lib::Net::Channel::AbstractEventPipedChannelService<PrivateSquadEvent>
{
public:
    PrivateSquadChannelService(std::shared_ptr<Lib::Net::Channel::IChannelClient> channelClient,
                               Lib::Engine::Subject<PrivateSquadEvent> eventSubject, Lib::Engine::Guid squadUuid);

    std::string RoomName() const override { return "squad:" + _squadUuid.ToString(); }

private:
    Lib::Engine::Stream<PrivateSquadEvent> ObserveEvents(const std::shared_ptr<Lib::Engine::Channel>& channel) override;

    const Lib::Engine::Guid _squadUuid;
};

}
