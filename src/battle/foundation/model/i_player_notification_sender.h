#pragma once

#include "battle/foundation/battle_types.h"

namespace Api::Protocol::Message::Events
{
class INotificationEvent;
}

namespace Mechanic::Battle::Impl::Server
{

// Gives notices to the humans who are connected.
class IPlayerNotificationSender
{
public:
    using Notification = Api::Protocol::Message::Events::INotificationEvent;

    virtual ~IPlayerNotificationSender() = default;

    // nothing for a bot's fighter
    virtual void SendNotificationToPlayer(Entity playerEntity, const Notification& notification) = 0;
    virtual void SendNotificationToAllPlayers(const Notification& notification) = 0;
};

}
