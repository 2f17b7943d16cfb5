#pragma once

#include "engine/loop/clock.h"
#include "meta/ads/meta_ads_manager.h"
#include "meta/chat/chat_manager.h"
#include "meta/chat/player_channel_services.h"
#include "meta/friends/player_friends_manager.h"
#include "meta/profile/player_profile.h"
#include "meta/squads/squad_manager.h"
#include "net/meta/channels/channel_client_provider.h"

namespace App::Client::Meta
{

// The services that follow topics of the meta server, on one channel client and on each that replaces it. What happens
// to the account while its own topic isn't joined is asked for afterwards.
class WebSocketsFacade final : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    // after the start of the services, which ask for everything
    static constexpr double FRESH_SECONDS = 5;

    // The provider must have a client.
    WebSocketsFacade(Mechanic::Meta::Requests& requests, Lib::Net::Channel::ChannelClientProvider& channels,
                     const Mechanic::Profile::Impl::Client::Entrypoint::PlayerProfile& profile,
                     Mechanic::Matching::Impl::Client::AvailableServersProvider& availableServers);

    const auto& SquadState() const { return _squads.SquadState(); }
    const auto& SquadEvents() const { return _squads.SquadEvents(); }
    const auto& SquadErrors() const { return _squads.SquadErrors(); }
    bool IsUpdatingSquadStatus() const { return _squads.IsUpdatingStatus(); }
    const auto& AdsMegacrateState() const { return _ads.MegacrateState(); }
    const auto& FriendsState() const { return _friends.State(); }
    const auto& ChatMessageEvents() const { return _chat.Channel(); }
    const auto& ChatMessageEventsWithHistory() const { return _chat.ChannelWithHistory(); }

    void Invalidate();
    void Dispose() override;

private:
    void OnJoined(const Lib::Engine::JsonValue&);
    void OnStatus(const Mechanic::Meta::Pushes::MatchmakingStatusUpdateEvent& event);
    void AskForMissed();

    const double _since = Lib::Engine::Clock::UnscaledNow();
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
