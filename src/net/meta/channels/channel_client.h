#pragma once

#include "engine_support/timing/fiber_delayed_executor.h"
#include "net/meta/channels/delayed_retry.h"
#include "net/meta/channels/i_channel_client.h"
#include "net/meta/login/authorization_token_holder.h"

#include <cstdint>
#include <memory>
#include <string>

namespace Lib::Engine
{

class ChannelSocket;

}

namespace Lib::Net::Channel
{

// Keeps the socket to the meta server. It connects once the player is authorized and anew with every token; after an
// error at once, and then every three seconds. All its timers run in game time.
class ChannelClient final : public IChannelClient, public Engine::Receiver
{
public:
    static constexpr float ReconnectDelaySeconds = 3;

    ChannelClient(std::string host, std::uint32_t port,
                  std::shared_ptr<Http::AuthorizationTokenHolder> authorizationProvider);
    ~ChannelClient() override { Dispose(); }

    bool IsConnected() const override;
    std::shared_ptr<Engine::Channel> AcquireChannelExclusively(std::string topic) override;
    std::shared_ptr<IChannelClient> RecreateChannelClient() const override;

    // It never connects again.
    void Dispose() override;

private:
    void Connect();
    void RepeatConnect();
    void OnConnected() { _delayedRetry.OnSuccess(); }
    void OnSocketError(const std::string& message);

    const std::shared_ptr<Http::AuthorizationTokenHolder> _authorizationProvider;
    const std::string _host;
    const std::uint32_t _port;

    const Engine::Ref<Engine::Utils::FiberDelayedExecutor> _executor;
    const std::shared_ptr<Engine::ChannelSocket> _socket;
    DelayedRetry _delayedRetry;
    Engine::CompositeDisposable _subscriptions;
};

}
