#pragma once

#include "app/meta/meta_scopes.h"
#include "meta/battle_pass/battle_pass_service.h"
#include "meta/currency/player_currency_service.h"
#include "meta/inventory/player_inventory_service.h"
#include "meta/leagues/leaderboard_service.h"
#include "meta/leagues/micro_league_service.h"
#include "meta/leagues/player_league_manager.h"
#include "meta/matching/available_servers_provider.h"
#include "meta/matching/player_matching.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/private_meta_data_service.h"
#include "meta/store/player_store.h"
#include "meta/web_sockets_facade.h"
#include "tests/support/meta/recorded_host.h"

namespace Mechanic::Meta::Testing
{

// The services of one stay in the menus, without any screen: made, wired, refreshed and ended in the order of the
// game. Their states and messages go into the host's record.
class MetaServices final : public Lib::Engine::Receiver
{
public:
    MetaServices(Api::IHttpClient& client, Lib::Net::Channel::ChannelClientProvider& channels, RecordedHost& host);
    ~MetaServices();

    App::Client::Meta::Scopes::InventoryScope InventoryScope;
    App::Client::Meta::Scopes::StoreStateHolder StoreStates;
    App::Client::Meta::Scopes::CurrencyScope CurrencyScope;

    Meta::Requests Requests;
    Mechanic::Profile::Impl::Client::PrivateMetaDataService PrivateMetaData;
    Mechanic::Matching::Impl::Client::AvailableServersProvider Servers;
    Mechanic::Matching::Impl::Client::PlayerMatching Matching;
    Mechanic::Profile::Impl::Client::Entrypoint::PlayerProfile Profile;
    Mechanic::Inventory::Impl::Client::PlayerInventoryService Inventory;
    Mechanic::Currency::Impl::Client::PlayerCurrencyService Currency;
    Mechanic::Store::Impl::Client::PlayerStore Store;
    Mechanic::League::Client::PlayerLeagueManager Leagues;
    Mechanic::BattlePass::BattlePassService BattlePass;
    Mechanic::Leaderboard::LeaderboardService Leaderboard;
    App::Client::Meta::WebSocketsFacade Sockets;
    Mechanic::MicroLeague::MicroLeagueService MicroLeague;

    // what a screen would still show
    std::string LastSpeaker; // the public code of another player
    Lib::Engine::Guid LastInvite;

    void Invalidate();

    // The seven states without which the menus don't open have arrived. The record says "ready" then.
    bool IsReady() const { return _missingStates.empty(); }

private:
    void HearCommands();
    void PurchaseAllLootBoxes(const Configs::LeagueConfig::League& league);
    void RecordStates();
    void RecordMessages();
    void RecordCompany();

    template <class TMessage>
    void On(std::function<void(const TMessage&)> handler);
    template <class TState>
    void RecordState(std::string name, const StateProperty<TState>& state);
    template <class TMessage>
    void RecordMessage(std::string name);

    RecordedHost& _host;
    std::set<std::string> _missingStates{"Profile",    "Inventory",   "Currency",   "League",
                                         "BattlePass", "Leaderboard", "MicroLeague"};
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
