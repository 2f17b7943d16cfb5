#pragma once

#include "core/bus/app_messages.h"
#include "core/bus/unsubscriber.h"
#include "net/meta/channels/i_channel_client.h"
#include "net/meta/login/authorization_token_holder.h"

#include <memory>
#include <vector>

namespace Lib::Net::Channel
{

// Owns the current channel client, and replaces it when the program comes back from a pause or the internet returns:
// by then the old connection is likely dead without knowing it.
class ChannelClientProvider final : public Engine::Disposable, public Engine::Receiver
{
public:
    explicit ChannelClientProvider(std::shared_ptr<Http::AuthorizationTokenHolder> tokenHolder);
    ~ChannelClientProvider() override { Dispose(); }

    // Makes the first client, or replaces the one there is.
    void WarmUpChannelClient();

    // none before the first warm-up
    const std::shared_ptr<IChannelClient>& Client() const { return _wrappedClient; }

    // They get each new client in this order, before the old one is disposed. When one fails, the old one stays.
    void AddChannelClientRecreationListeners(const std::vector<IChannelClientRecreationListener*>& listeners);
    void ClearChannelClientRecreationListeners() { _recreated.RemoveAll(); }

    void Dispose() override;

private:
    void OnAppClosed(const App::AppClosedStatusMessage& message);
    void OnInternetBecomeReachable(const App::InternetBackFromUnreachableMessage&) { Recreate(); }
    void Recreate();

    const std::shared_ptr<Http::AuthorizationTokenHolder> _tokenHolder;
    Basis::Unsubscriber _unsubscriber;
    std::shared_ptr<IChannelClient> _wrappedClient;
    Engine::EventList<std::shared_ptr<IChannelClient>> _recreated;
    bool _isDisposed = false;
};

}
