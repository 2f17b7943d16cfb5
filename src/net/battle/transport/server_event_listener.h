#pragma once

#include "engine/base/delegate.h"
#include "engine/base/receiver.h"

#include <memory>

namespace Lib::Net
{

// Hears what a server says. One that is destroyed is heard of no more, so it need not be removed first.
template <class TEvent>
class IServerEventListener : public Engine::Receiver
{
public:
    virtual ~IServerEventListener() = default;

    // Empty for an event that this client does not know.
    virtual void HandleServerEvent(const std::shared_ptr<const TEvent>& event) = 0;

    // The connection was made anew: what the server said meanwhile is lost.
    virtual void HandleConnectionUpdate() = 0;
};

// Takes one registration of a listener back. It may outlive the client.
using RemoveListener = Engine::Delegate<void()>;

}
