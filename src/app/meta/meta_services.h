/*
 * Holds the menu services together with the states that show their results. Handlers are passed to
 * the services by address, so an answer travels from a service into a scope or StoreStates and
 * from there to the listeners. Since members hold on to each other, the object has to stay where
 * it was made.
 */
#pragma once

#include "app/meta/battle_pass_purchase_handler.h"
#include "app/meta/meta_scopes.h"
#include "config/meta/league_config.h"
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

namespace App::Client::Meta
{

// The services of one stay in the menus. They are made in this order, in which they also hear answers.
struct MetaServices
{
    // all three outlive it
    MetaServices(Api::IHttpClient& client, Lib::Net::Channel::ChannelClientProvider& channels,
                 Mechanic::Meta::IMetaHost& host);

    void Invalidate();
    void Dispose();

    // as many as his loot points pay
    void PurchaseAllLootBoxes(const Mechanic::Meta::Configs::LeagueConfig::League& league);

    // The state holders stand before the services that are given their addresses. Members are
    // destroyed in reverse, so the holders also outlast those services.
    Scopes::InventoryScope InventoryScope;
    Scopes::StoreStateHolder StoreStates;
    Scopes::CurrencyScope CurrencyScope;
    // BattlePass is declared further down and not yet constructed here, so the handler's
    // constructor may keep hold of it but not use it.
    Views::BattlePass::BattlePassPurchaseHandler BattlePassPurchases{BattlePass};

    // Every service below is constructed with it, so it has to stay ahead of them.
    Mechanic::Meta::Requests Requests;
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
    // Has to stay below Profile and Servers, which its constructor receives.
    WebSocketsFacade Sockets;
    Mechanic::MicroLeague::MicroLeagueService MicroLeague;
};

}
