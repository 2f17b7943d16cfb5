#include "local_meta/routes/routes.h"

#include "local_meta/refusal.h"
#include "local_meta/rules/battle_pass.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/inventory.h"
#include "local_meta/rules/leagues.h"
#include "local_meta/rules/micro_leagues.h"
#include "local_meta/rules/offers.h"
#include "local_meta/rules/store.h"
#include "local_meta/rules/wallet.h"

namespace App::LocalMeta
{

using namespace Calls;

// A rule takes the account, and the request where that has a body.
template <class Request, class Rule>
static void AddRule(Router& router, Rule rule)
{
    router.Add(Request(), [rule](Call& call, const Request& request) {
        if constexpr (std::is_invocable_v<Rule, Account&>)
            return rule(*call.Player);
        else
            return rule(*call.Player, request);
    });
}

void AddEconomyRoutes(Router& router, Services& services)
{
    AddRule<InventoryRequest>(router, ViewInventory);
    AddRule<EquipmentUpdateRequest>(router, ChangeEquipment);
    AddRule<ItemLevelUpRequest>(router, LevelUpItem);
    AddRule<ClassLevelUpRequest>(router, LevelUpClass);
    AddRule<ItemChangeColorsRequest>(router, ChangeColors);
    AddRule<ItemChangeModelsRequest>(router, ChangeModels);

    AddRule<CurrencyRequest>(router, ViewCurrencies);
    AddRule<ViewLootpointsRequest>(router, ViewLootpointCap);
    AddRule<ProductPurchaseRequest>(router, BuyProduct);
    AddRule<PurchaseLootBoxRequest>(router, BuyLootBox);
    AddRule<OpenCrateRequest>(router, OpenCrate);
    AddRule<AdsMegacrateInfoRequest>(router, ViewMegaCrate);
    AddRule<AdsMegacrateOpenRequest>(router, OpenMegaCrate);

    AddRule<OfferListRequest>(router, ViewOffers);
    router.Add(OfferInfoRequest(), [](Call& call, auto&) { return ViewOffer(*call.Player, call.ParameterAsId()); });
    router.Add(OfferPurchaseRequest(), [](Call& call, auto&) { return BuyOffer(*call.Player, call.ParameterAsId()); });

    AddRule<BattlePassViewRequest>(router, ViewBattlePass);
    AddRule<BattlePassClaimTaskRequest>(router, ClaimTask);
    AddRule<BattlePassReceiveRewardRequest>(router, ReceivePassReward);

    AddRule<LeagueInfoRequest>(router, ViewLeagues);
    router.Add(LeagueRewardRequest(), [](Call& call, auto& request) {
        return std::visit([](auto&& reward) { return Api::Protocol::Message::JsonSerializers::WriteRecord(reward); },
                          ReceiveLeagueReward(*call.Player, request));
    });
    router.Add(LeaderboardInfoRequest(Router::Any), [&](Call& call, auto&) {
        if (call.Parameter != OverallLadder && !FindClassConfig(*call.Player, call.Parameter))
            throw Refusal("There is no such class.");
        return services.Accounts.Leaderboard(*call.Player, call.Parameter);
    });

    AddRule<MicroLeagueViewRequest>(router, ViewMicroLeague);
    AddRule<MicroLeagueStartRequest>(router, StartMicroLeague);
    AddRule<MicroLeagueRewardRequest>(router, ReceiveMicroLeagueReward);
    AddRule<MicroLeagueWithStagesViewRequest>(router, ViewStagedMicroLeague);
    AddRule<MicroLeagueWithStagesRewardRequest>(router, ReceiveStagedMicroLeagueReward);
}

}
