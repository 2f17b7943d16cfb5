#pragma once

#include "engine/net/udp_peer.h"

namespace Lib::Net
{

// Sends to one player, wherever he is connected at that moment. What he misses meanwhile is lost.
template <class TMessage>
class IConnectionWriter
{
public:
    virtual ~IConnectionWriter() = default;
    virtual void Send(const TMessage& message, Engine::DeliveryMethod deliveryMethod) = 0;
};

}
