#include "meta/squads/squad_channel_services.h"

#include "core/basis/string_enum.h"
#include "engine/loop/streams/combine.h"

namespace Mechanic::Squads::Impl::Client
{

using namespace Lib::Engine;
using namespace Meta::Pushes;
using Lib::Net::Channel::ChannelExt;

void SquadLobbyChannelService::UpdateSquadPlayerStatus(Friends::Model::SquadStatus playerStatus,
                                                       const Map<std::string, std::int32_t>& serverPingResults)
{
    Payload servers;
    for (auto& [region, milliseconds] : serverPingResults)
        servers.push_back({region, milliseconds});
    Send("squad:update_player_status", {{"status", Lib::Basis::ToValueString(playerStatus)}, {"servers", servers}});
}

void SquadLobbyChannelService::LeaveSquad() { Send("squad:leave"); }

void SquadLobbyChannelService::RequestSquadInviteList()
{
    SendWithResponseEvent<DelayedSquadInviteList, SquadChannelErrorMesssage>("invite:list");
}

void SquadLobbyChannelService::CreateSquadInvite(Guid accountUuid)
{
    SendWithResponseEvent<SquadInviteSendResponse, SquadChannelErrorMesssage>(
        "invite:create", {{"account_uuid", accountUuid.ToString()}});
}

void SquadLobbyChannelService::RejectSquadInvite(Guid inviteUuid)
{
    Send("invite:reject", {{"invite_uuid", inviteUuid.ToString()}});
}

void SquadLobbyChannelService::AcceptSquadInvite(Guid inviteUuid)
{
    SendWithResponseEvent<SquadInviteAcceptResponse, SquadChannelErrorMesssage>(
        "invite:accept", {{"invite_uuid", inviteUuid.ToString()}});
}

void SquadLobbyChannelService::CreateNewSquad(std::int32_t newCapacity)
{
    SendWithResponseEvent<SquadCreationResponse, SquadChannelErrorMesssage>("squad:create",
                                                                            {{"capacity", newCapacity}});
}

void SquadLobbyChannelService::UpdateSquadCapacity(std::int32_t newCapacity)
{
    Send("squad:update_capacity", {{"capacity", newCapacity}});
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
