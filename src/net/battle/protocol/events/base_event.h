#pragma once

#include <memory>

namespace Api::Protocol::Message::Events
{

// What the battle server tells a player. Each event is a record, and has a row in the event union.
class IBaseEvent
{
public:
    virtual ~IBaseEvent() = default;
};

// Events that the player reads as a notice.
class INotificationEvent : public IBaseEvent
{};

}

namespace Api::Protocol::Message
{

// Empty for "no message": an event that the receiver does not know.
using SharedEvent = std::shared_ptr<const Events::IBaseEvent>;

}
