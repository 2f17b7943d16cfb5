/*
 * Wires the menu services to each other and to the states they feed, and passes resets and
 * disposal on to them. A new service has to be entered by hand in the constructor, in Invalidate
 * and in Dispose. Buying boxes reads the balance from the currency state, orders through the store
 * and then invalidates the currency service.
 */
#include "app/meta/meta_services.h"

#include "config/game_config/game_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/reward_config.h"

namespace App::Client::Meta
{

MetaServices::MetaServices(Api::IHttpClient& client, Lib::Net::Channel::ChannelClientProvider& channels,
                           Mechanic::Meta::IMetaHost& host)
    : Requests(client, host),
      PrivateMetaData(Requests),
      Servers(Requests),
      Matching(Requests),
      Profile(Requests),
      Inventory(Requests, PrivateMetaData, {&InventoryScope}),
      Currency(Requests, {&CurrencyScope}),
      Store(Requests, {&StoreStates, &Inventory, &Currency, &BattlePassPurchases}),
      Leagues(Requests),
      BattlePass(Requests),
      Leaderboard(Requests),
      Sockets(Requests, channels, Profile, Servers),
      MicroLeague(Requests)
{}

void MetaServices::Invalidate()
{
    Profile.Invalidate();
    Inventory.Invalidate();
    Currency.Invalidate();
    Store.Invalidate();
    Leagues.Invalidate();
    PrivateMetaData.Invalidate();
    // Servers and Matching take part in the reset through Init, not Invalidate.
    Servers.Init();
    Matching.Init();
    BattlePass.Invalidate();
    MicroLeague.Invalidate();
    Leaderboard.Invalidate();
    Sockets.Invalidate();
}

void MetaServices::Dispose()
{
    // Requests goes last, because the services before it were built on it.
    for (auto* service : std::initializer_list<Lib::Engine::Disposable*>{
             &MicroLeague, &Profile, &Inventory, &Currency, &Servers, &Matching, &Store, &Leagues, &PrivateMetaData,
             &BattlePass, &Leaderboard, &Sockets, &Requests})
        service->Dispose();
}

void MetaServices::PurchaseAllLootBoxes(const Mechanic::Meta::Configs::LeagueConfig::League& league)
{
    const std::int64_t points = CurrencyScope.State().PlayerCurrencies.CurrenciesData.LootPoints;
    const std::int64_t cost = Mechanic::Meta::CurrentConfig().RewardConfig->LootBoxCostInLootpoints;

    // The number is fixed before the first order: 250 points at a cost of 100 give 2 boxes, and 50
    // points stay. A cost of zero or less buys nothing, which also avoids dividing by zero. The
    // crate is looked up only if there is a box to buy.
    for (auto boxes = cost > 0 ? points / cost : 0; boxes > 0; --boxes)
        Store.BuyLootBoxForLootPoints(Lib::Engine::Deref(league.GetCrateConfig()).MetaUid);
    Currency.Invalidate();
}

}
