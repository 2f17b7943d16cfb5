#include "meta/squads/squad_channel_services.h"

#include "core/basis/string_enum.h"
#include "engine/loop/streams/combine.h"
#include "meta/names.h"

namespace Mechanic::Squads::Impl::Client
{

using namespace Lib::Engine;
using namespace Meta::Pushes;
using Lib::Net::Channel::ChannelExt;
using Lib::Net::Channel::Outbox;

static constexpr const char* CreatePush = "squad:create";
static constexpr const char* LeavePush = "squad:leave";
static constexpr const char* AcceptPush = "invite:accept";
static constexpr const char* RejectPush = "invite:reject";
static constexpr const char* StatusPush = "squad:update_player_status";

void SquadLobbyChannelService::UpdateSquadPlayerStatus(Friends::Model::SquadStatus playerStatus,
                                                       const Map<std::string, std::int32_t>& serverPingResults)
{
    Payload servers;
    for (auto& [region, milliseconds] : serverPingResults)
        servers.push_back({region, milliseconds});
    SendWithHandler(StatusPush, {{"status", Lib::Basis::ToValueString(playerStatus)}, {"servers", servers}},
                    [publishError = ChannelExt::PublishError<SquadChannelErrorMesssage>(StatusPush),
                     isReady = playerStatus != Friends::Model::SquadStatus::NotReady](auto& reply) {
                        publishError(reply);
                        if (isReady && reply.Status == ReplyStatus::Ok)
                            Lib::Basis::MessagePubSub::Instance().Publish<SquadReadyTakenMessage>({});
                    });
}

// refused to who is in none, as he wishes
void SquadLobbyChannelService::LeaveSquad() { SendWithHandler(LeavePush, {}, {}); }

// asked again and again, so one that is lost need not wait
void SquadLobbyChannelService::RequestSquadInviteList()
{
    if (PrivateChannel())
        ChannelExt::SendWithResponseEvent<DelayedSquadInviteList, SquadChannelErrorMesssage>(*PrivateChannel(),
                                                                                             "invite:list");
}

void SquadLobbyChannelService::CreateSquadInvite(Guid accountUuid)
{
    SendWithResponseEvent<SquadInviteSendResponse, SquadChannelErrorMesssage>(
        "invite:create", {{"account_uuid", accountUuid.ToString()}}, Meta::Models::InvitedAlready);
}

void SquadLobbyChannelService::RejectSquadInvite(Guid inviteUuid)
{
    Send(RejectPush, {{"invite_uuid", inviteUuid.ToString()}});
}

void SquadLobbyChannelService::AcceptSquadInvite(Guid inviteUuid)
{
    SendWithResponseEvent<SquadInviteAcceptResponse, SquadChannelErrorMesssage>(
        AcceptPush, {{"invite_uuid", inviteUuid.ToString()}});
}

void SquadLobbyChannelService::CreateNewSquad(std::int32_t newCapacity)
{
    SendWithResponseEvent<SquadCreationResponse, SquadChannelErrorMesssage>(CreatePush, {{"capacity", newCapacity}});
}

void SquadLobbyChannelService::UpdateSquadCapacity(std::int32_t newCapacity)
{
    SendWithErrorEvent<SquadChannelErrorMesssage>("squad:update_capacity", {{"capacity", newCapacity}});
}

static bool Enters(const Outbox::Push& push) { return push.EventName == CreatePush || push.EventName == AcceptPush; }
static bool Leaves(const Outbox::Push& push) { return push.EventName == LeavePush; }
static bool TellsStatus(const Outbox::Push& push) { return push.EventName == StatusPush; }

bool SquadLobbyChannelService::IsEntering() const { return Pushes().Has(RoomName(), Enters); }

bool SquadLobbyChannelService::IsUpdatingStatus() const { return Pushes().Has(RoomName(), TellsStatus); }

bool SquadLobbyChannelService::WithdrawAll()
{
    return Pushes().Withdraw(RoomName(), [](auto& push) { return !Leaves(push) && push.EventName != RejectPush; });
}

bool SquadLobbyChannelService::ConfirmSquad()
{
    if (Pushes().Has(RoomName(), Leaves))
        return false;
    Pushes().Withdraw(RoomName(), Enters);
    return true;
}

PrivateSquadChannelService::PrivateSquadChannelService(std::shared_ptr<Lib::Net::Channel::IChannelClient> channelClient,
                                                       Subject<PrivateSquadEvent> eventSubject, Guid squadUuid)
    : AbstractEventPipedChannelService(std::move(channelClient), std::move(eventSubject)),
      _squadUuid(squadUuid)
{}

Stream<PrivateSquadEvent> PrivateSquadChannelService::ObserveEvents(const std::shared_ptr<Channel>& channel)
{
    using Base = IPrivateSquadEvent;
    return Merge(ChannelExt::ObserveAs<Base, SquadUpdateEvent>(channel, "squad:update"),
                 ChannelExt::ObserveAs<Base, SquadPlayerUpdateEvent>(channel, "squad:player_update"),
                 ChannelExt::ObserveAs<Base, BattleStartEvent>(channel, "battle:start"),
                 ChannelExt::ObserveAs<Base, MatchmakingExitEvent>(channel, "matchmaking:exit"));
}

}
