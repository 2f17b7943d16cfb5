/*
 * Sells products and loot boxes, and opens crates and the mega crate that watched ads fill. Each
 * purchase takes its price through Pay before it gives anything. Products go to the balances, the
 * crate inventory or the pass, while boxes and crates are opened at once through GiveContents. A
 * refusal can come after the account has changed, so a caller must not keep the changes when one
 * is thrown.
 */
#include "local_meta/rules/store.h"

#include "config/meta/ad_configs.h"
#include "config/meta/battle_pass_events.h"
#include "config/meta/crate_config.h"
#include "config/meta/local_meta_rules.h"
#include "config/meta/reward_config.h"
#include "config/meta/store_config.h"
#include "engine/base/checked.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/battle_pass.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/leagues.h"
#include "local_meta/rules/loot.h"
#include "local_meta/rules/tasks.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Configs;
using Lib::Engine::Deref;
using Mechanic::Store::Model::StoreProductType;

static void BuyPass(Account& account)
{
    if (!GivePass(account))
        throw Refusal("There is no pass to buy.");
}

static void BuyPassLevels(Account& account, std::int32_t levels)
{
    // GivePassLevels tells how many levels it gave, and fewer than were paid for refuse the whole
    // purchase.
    if (GivePassLevels(account, levels) < levels)
        throw Refusal("The pass hasn't so many levels left.");
}

Models::ProductPurchaseResult BuyProduct(Account& account, const Calls::ProductPurchaseRequest& request)
{
    // those without a type only carry the prices of offers
    auto* product = FindProductConfig(account, request.Sku);
    if (!product || product->ProductType == StoreProductType::None)
        throw Refusal("There is no such product.");

    Pay(account, product->Price.CurrencyType, product->Price.Amount);
    auto amount = Sum(product->Amount);
    switch (product->ProductType)
    {
    case StoreProductType::Hard:
        // The answer names what Earn really added, not what the product promises.
        amount = Earn(account, CurrencyType::Hard, amount);
        break;
    case StoreProductType::Soft:
        amount = Earn(account, CurrencyType::Soft, amount);
        break;
    case StoreProductType::Crate:
        // Stored under the product's id. OpenCrate uses the same key to find the crate's config,
        // so a crate product needs the id of its crate.
        AddTo(account.Inventory.Crates, product->MetaUid(), amount);
        break;
    case StoreProductType::BattlePass:
        BuyPass(account);
        break;
    case StoreProductType::BattlePassPlus:
        // A pass with levels on top: the pass is given first, then the fallthrough adds the
        // levels.
        BuyPass(account);
        [[fallthrough]];
    case StoreProductType::BattlePassLevel:
        BuyPassLevels(account, amount);
        break;
    case StoreProductType::None:
        break;
    }
    return {amount, product->MetaUid()};
}

Loot BuyLootBox(Account& account)
{
    Pay(account, CurrencyType::Lootpoints, GameOf(account).RewardConfig->LootBoxCostInLootpoints);
    Count<LootPointCrateOpenedEvent>(account, 1);
    // The exchange gives the old flag. It is false for the first box, whose content comes from the
    // rules; from then on the league's crate is used.
    const bool isFirst = !std::exchange(account.HasHadLootBox, true);
    return GiveContents(account, isFirst ? *RulesOf(account).FirstLootBox : *OverallLeagueOf(account).CrateConfig);
}

Loot OpenCrate(Account& account, const Calls::OpenCrateRequest& request)
{
    // Looked up first, so that an id without a config takes nothing from the inventory.
    auto* crate = FindCrateConfig(account, request.CrateMetaUid);
    if (!crate || !TakeOne(account.Inventory.Crates, request.CrateMetaUid))
        throw Refusal("There is no such crate.");
    return GiveContents(account, *crate);
}

Models::AdsMegacrateInfoResult ViewMegaCrate(const Account& account)
{
    // screens take it for full only when both numbers are equal
    auto& mega = *GameOf(account).AdMegacrateConfig;
    return {std::min(account.AdsWatched, mega.ImpressionsRequired), mega.ImpressionsRequired,
            Deref(mega.CrateConfig).MetaUid};
}

WatchedAd RewardAd(Account& account, std::string_view placement)
{
    auto* config = Deref(GameOf(account).AdPlacementsConfig).GetConfigByMetaUid(placement);
    if (!config)
        throw Refusal("There is no such placement.");
    // Raised before ViewMegaCrate is asked, so the event already includes this ad.
    account.AdsWatched = Sum(account.AdsWatched, 1);

    WatchedAd watched;
    watched.Reward.Placement = placement;
    watched.Reward.Reward = GiveContents(account, *config->CrateConfig);
    auto mega = ViewMegaCrate(account);
    watched.MegaCrate.ImpressionsCurrent = mega.ImpressionsCurrent;
    watched.MegaCrate.ImpressionsRequired = mega.ImpressionsRequired;
    watched.MegaCrate.CrateMetaUid = mega.CrateMetaUid;
    return watched;
}

Loot OpenMegaCrate(Account& account)
{
    auto& mega = *GameOf(account).AdMegacrateConfig;
    if (account.AdsWatched < mega.ImpressionsRequired)
        throw Refusal("The mega crate isn't full.");
    // Surplus ads are not carried over: 12 watched where 10 are required also leave 0.
    account.AdsWatched = 0;
    return GiveContents(account, Deref(mega.CrateConfig));
}

}
