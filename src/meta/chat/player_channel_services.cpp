#include "meta/chat/player_channel_services.h"

#include "engine/loop/streams/combine.h"
#include "net/meta/login/token_data.h"
#include "net/meta/protocol/presence_events.h"
#include "net/meta/protocol/private_message_events.h"

namespace Mechanic
{

using namespace Meta::Pushes;
using Lib::Engine::Channel;
using Lib::Net::Channel::ChannelExt;

Meta::PresenceStream
Presence::Impl::Client::PlayerPresenceChannelService::ObserveEvents(const std::shared_ptr<Channel>& channel)
{
    using Base = IPresenceEvent;
    return Merge(ChannelExt::ObserveAs<Base, PresenceEvent>(channel, "presence_state"),
                 ChannelExt::ObserveAs<Base, PresenceDiffEvent>(channel, "presence_diff"),
                 ChannelExt::ObserveAs<Base, MatchmakingStatusUpdateEvent>(channel, "matchmaking:status_update"),
                 ChannelExt::ObserveAs<Base, ParticipationStatusUpdateEvent>(channel, "squad:participation_status"));
}

std::string PrivateMessages::PrivateMessagesChannelService::RoomName() const
{
    return "user:" + Lib::Net::Http::TokenData::Instance()->UserId.ToString();
}

Meta::PrivateMessageStream
PrivateMessages::PrivateMessagesChannelService::ObserveEvents(const std::shared_ptr<Channel>& channel)
{
    using Base = IPrivateMessageEvent;
    return Merge(ChannelExt::ObserveAs<Base, FriendRequestEvent>(channel, "friend_request:new"),
                 ChannelExt::ObserveAs<Base, FriendDeletedEvent>(channel, "friend:deleted"),
                 ChannelExt::ObserveAs<Base, FriendRequestAcceptedEvent>(channel, "friend_request:accepted"),
                 ChannelExt::ObserveAs<Base, SquadInviteEvent>(channel, "invite:new"),
                 ChannelExt::ObserveAs<Base, SquadInviteExpirationEvent>(channel, "invite:expired"),
                 ChannelExt::ObserveAs<Base, AdsMegaCrateStateUpdatedEvent>(channel, "ads:megacrate_state_updated"),
                 ChannelExt::ObserveAs<Base, AdsImpressionRewardEvent>(channel, "ads:impression_reward"),
                 ChannelExt::ObserveAs<Base, PrivateSquadNewEvent>(channel, "squad:new"));
}

}
