#pragma once

#include "engine/base/disposable.h"
#include "engine/base/receiver.h"
#include "net/meta/channels/outbox.h"

#include <memory>
#include <string>

namespace Lib::Net::Channel
{

// The connection over which the meta server tells what happens: presence, friends, squads, chat.
class IChannelClient : public Engine::Disposable
{
public:
    virtual bool IsConnected() const = 0;

    // a new channel of that topic, not yet joined
    virtual std::shared_ptr<Engine::Channel> AcquireChannelExclusively(std::string topic) = 0;

    // A new client of the same kind, for the same server and player. This one is left as it is.
    virtual std::shared_ptr<IChannelClient> RecreateChannelClient() const = 0;

    // What waits goes on to the successor.
    std::shared_ptr<Outbox> Pushes = std::make_shared<Outbox>();
};

// One that is destroyed is told nothing more.
class IChannelClientRecreationListener : public Engine::Receiver
{
public:
    virtual ~IChannelClientRecreationListener() = default;

    virtual void RecreateChannelServices(std::shared_ptr<IChannelClient> newChannelClient) = 0;
};

}
