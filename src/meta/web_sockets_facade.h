#pragma once

#include "meta/ads/meta_ads_manager.h"
#include "meta/chat/chat_manager.h"
#include "meta/chat/player_channel_services.h"
#include "meta/friends/player_friends_manager.h"
#include "meta/profile/player_profile.h"
#include "meta/squads/squad_manager.h"
#include "net/meta/channels/channel_client_provider.h"

namespace App::Client::Meta
{

// The services that follow topics of the meta server, on one channel client and on each that replaces it.
class WebSocketsFacade final : public Lib::Engine::Disposable
{
public:
    // The provider must have a client.
    WebSocketsFacade(Mechanic::Meta::Requests& requests, Lib::Net::Channel::ChannelClientProvider& channels,
                     const Mechanic::Profile::Impl::Client::Entrypoint::PlayerProfile& profile,
                     Mechanic::Matching::Impl::Client::AvailableServersProvider& availableServers);

    const auto& SquadState() const { return _squads.SquadState(); }
    const auto& SquadEvents() const { return _squads.SquadEvents(); }
    const auto& SquadErrors() const { return _squads.SquadErrors(); }
    const auto& AdsMegacrateState() const { return _ads.MegacrateState(); }
    const auto& FriendsState() const { return _friends.State(); }
    const auto& ChatMessageEvents() const { return _chat.Channel(); }
    const auto& ChatMessageEventsWithHistory() const { return _chat.ChannelWithHistory(); }

    void Invalidate();
    void Dispose() override;

private:
    const Lib::Engine::Subject<Mechanic::Meta::PrivateMessageStream::ValueType> _privateMessageEvents;
    const Lib::Engine::Subject<Mechanic::Meta::PresenceStream::ValueType> _presenceEvents;
    std::unique_ptr<Mechanic::Presence::Impl::Client::PlayerPresenceChannelService> _presence;
    std::unique_ptr<Mechanic::PrivateMessages::PrivateMessagesChannelService> _privateMessages;
    Mechanic::Chat::ChatManager _chat;
    Mechanic::Friends::PlayerFriendsManager _friends;
    Mechanic::Squads::Impl::Client::SquadManager _squads;
    Mechanic::Ads::Client::MetaAdsManager _ads;
    Lib::Engine::Delegate<void()> _stopListening;
};

}
