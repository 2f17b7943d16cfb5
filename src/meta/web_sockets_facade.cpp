#include "meta/web_sockets_facade.h"

namespace App::Client::Meta
{

using Lib::Net::Channel::ChannelClientProvider;
using Mechanic::Presence::Impl::Client::PlayerPresenceChannelService;
using Mechanic::PrivateMessages::PrivateMessagesChannelService;

// These join before the lobby does: an invitation needs its receiver's own topic.
template <class TService>
static std::unique_ptr<TService> Started(ChannelClientProvider& channels, const auto& events)
{
    auto service = std::make_unique<TService>(channels.Client(), events);
    service->Start();
    return service;
}

WebSocketsFacade::WebSocketsFacade(Mechanic::Meta::Requests& requests, ChannelClientProvider& channels,
                                   const Mechanic::Profile::Impl::Client::Entrypoint::PlayerProfile& profile,
                                   Mechanic::Matching::Impl::Client::AvailableServersProvider& availableServers)
    : _presence(Started<PlayerPresenceChannelService>(channels, _presenceEvents)),
      _privateMessages(Started<PrivateMessagesChannelService>(channels, _privateMessageEvents)),
      _chat(channels.Client(), profile.Region()),
      _friends(requests, _privateMessageEvents, _presenceEvents),
      _squads(channels.Client(), _privateMessageEvents, availableServers, requests.Host()),
      _ads(requests, _privateMessageEvents),
      _stopListening(&channels, &ChannelClientProvider::ClearChannelClientRecreationListeners)
{
    channels.AddChannelClientRecreationListeners({_presence.get(), _privateMessages.get(), &_chat, &_squads});
}

void WebSocketsFacade::Invalidate()
{
    _friends.Invalidate();
    _ads.Invalidate();
}

void WebSocketsFacade::Dispose()
{
    if (!_stopListening)
        return;

    std::exchange(_stopListening, nullptr)();
    _squads.Dispose();
    _chat.Dispose();
    _friends.Dispose();
    _ads.Dispose();
    _presence->ShutDown();
    _privateMessages->ShutDown();
}

}
