#pragma once

#include "meta/pushes.h"
#include "net/meta/channels/abstract_event_piped_channel_service.h"

namespace Mechanic::Presence::Impl::Client
{

// Who is online, queued, fighting or in a squad.
class PlayerPresenceChannelService final
    : public Lib::Net::Channel::AbstractEventPipedChannelService<Meta::PresenceStream::ValueType>
{
public:
    using AbstractEventPipedChannelService::AbstractEventPipedChannelService;

    std::string RoomName() const override { return "presence:room"; }

private:
    Meta::PresenceStream ObserveEvents(const std::shared_ptr<Lib::Engine::Channel>& channel) override;
};

}

namespace Mechanic::PrivateMessages
{

// What concerns only the player who is logged in at the time of the join.
class PrivateMessagesChannelService final
    : public Lib::Net::Channel::AbstractEventPipedChannelService<Meta::PrivateMessageStream::ValueType>
{
public:
    using AbstractEventPipedChannelService::AbstractEventPipedChannelService;

    std::string RoomName() const override;

private:
    Meta::PrivateMessageStream ObserveEvents(const std::shared_ptr<Lib::Engine::Channel>& channel) override;
};

}
