#pragma once

#include "engine/loop/clock.h"
#include "engine/net/channel_socket.h"
#include "net/meta/channels/i_channel_client.h"

namespace Lib::Net::Channel::Fake
{

// Without a meta server: it says that it is connected, so services start, but no join is ever answered.
class FakeChannelClient final : public IChannelClient
{
public:
    bool IsConnected() const override { return Engine::Clock::Now() >= _connectedFrom; }

    std::shared_ptr<Engine::Channel> AcquireChannelExclusively(std::string topic) override
    {
        return std::make_shared<Engine::ChannelSocket>()->MakeChannel(std::move(topic));
    }

    std::shared_ptr<IChannelClient> RecreateChannelClient() const override
    {
        return std::make_shared<FakeChannelClient>();
    }

    void Dispose() override {}
    void ForceReconnect() {}

private:
    const double _connectedFrom = Engine::Clock::Now() + 0.2;
};

}
