#include "meta/web_sockets_facade.h"

#include "meta/battle_pass/battle_pass_messages.h"
#include "meta/currency/player_currency_service.h"
#include "meta/inventory/inventory_messages.h"
#include "meta/leagues/league_messages.h"
#include "meta/profile/profile_messages.h"
#include "net/meta/login/token_data.h"

namespace App::Client::Meta
{

using Lib::Engine::Clock;
using Lib::Net::Channel::ChannelClientProvider;
using Mechanic::Meta::Follow;
using Mechanic::Meta::Publish;
using Mechanic::Presence::Impl::Client::PlayerPresenceChannelService;
using Mechanic::PrivateMessages::PrivateMessagesChannelService;

// These join before the lobby does: an invitation needs its receiver's own topic.
template <class TService>
static std::unique_ptr<TService> Started(ChannelClientProvider& channels, const auto& events,
                                         Lib::Net::Channel::AbstractChannelService::JoinHandler onJoined)
{
    auto service = std::make_unique<TService>(channels.Client(), events);
    service->StartWith(std::move(onJoined));
    return service;
}

WebSocketsFacade::WebSocketsFacade(Mechanic::Meta::Requests& requests, ChannelClientProvider& channels,
                                   const Mechanic::Profile::Impl::Client::Entrypoint::PlayerProfile& profile,
                                   Mechanic::Matching::Impl::Client::AvailableServersProvider& availableServers)
    : _presence(Started<PlayerPresenceChannelService>(channels, _presenceEvents, {})),
      _privateMessages(
          Started<PrivateMessagesChannelService>(channels, _privateMessageEvents, {this, &WebSocketsFacade::OnJoined})),
      _chat(channels.Client(), profile.Region()),
      _friends(requests, _privateMessageEvents, _presenceEvents),
      _squads(channels.Client(), _privateMessageEvents, availableServers, requests.Host()),
      _ads(requests, _privateMessageEvents),
      _stopListening(&channels, &ChannelClientProvider::ClearChannelClientRecreationListeners)
{
    channels.AddChannelClientRecreationListeners({_presence.get(), _privateMessages.get(), &_chat, &_squads});
    Follow(_presenceEvents, this, &WebSocketsFacade::OnStatus);
}

void WebSocketsFacade::OnJoined(const Lib::Engine::JsonValue&)
{
    if (Clock::UnscaledNow() - _since > FRESH_SECONDS)
        AskForMissed();
}

// The battle that he was cut off from has ended, or a wait for one.
void WebSocketsFacade::OnStatus(const Mechanic::Meta::Pushes::MatchmakingStatusUpdateEvent& event)
{
    if (event.UserId == Lib::Net::Http::TokenData::Instance()->UserId &&
        event.Status == Mechanic::Friends::Model::PlayerStatus::Ready)
        AskForMissed();
}

void WebSocketsFacade::AskForMissed()
{
    Invalidate();
    Publish(Mechanic::Inventory::Impl::Client::Messages::RequestInventoryMessage());
    Publish(Mechanic::Currency::RequestCurrencyMessage());
    Publish(Mechanic::League::Messages::RequestLeagueInfoMessage());
    Publish(Mechanic::BattlePass::Messages::RequestBattlePassInfoMessage());
    Publish(Mechanic::Profile::Messages::RequestPlayerProfileMessage());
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
