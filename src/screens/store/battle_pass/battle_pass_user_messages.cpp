#include "screens/store/battle_pass/battle_pass_user_messages.h"

#include "app/client/client_app.h"
#include "app/meta/battle_pass_purchase_handler.h"
#include "app/meta/meta_receive_reward_route.h"
#include "app/meta/meta_routes.h"
#include "app/views/confirmation_popup.h"
#include "engine/loop/streams/combine.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;

Fiber AutoClaimLastSeasonRewardsUserMessage::TryShow()
{
    const auto loot = StateOf<States::BattlePassState>().Value()->PreviousSeasonLoot;
    if (loot.empty())
        co_return;
    PublishMessage<Mechanic::BattlePass::Messages::PreviousSeasonLootShownMessage>();
    co_await Shared::Messages::ShowMessage(Wrapped(AUTOCLAIM_MESSAGE_TEXT), Wrapped(AUTOCLAIM_MESSAGE_TITLE))
        ->HiddenTask();

    const auto route = std::make_shared<Routes::MetaReceiveRewardRoute>();
    route->Rewards = Just(MetaLootBox::LootBox{loot, {}, false});
    route->SkipChestAndCardSequence = true;
    MetaFacade::Current().Router.GoTo(route);
    co_await ViewUtils::ReturnToMetaMainEnumerator();
}

bool PurchaseScreenUserMessage::NeedToShow()
{
    auto& app = ClientApp::Instance();
    return app.ComesFromFinishedBattle() && app.CountOfBattlesInSession() == 1 &&
           BattlePassHelper::IsPurchaseAvailable();
}

Fiber PurchaseScreenUserMessage::TryShow()
{
    if (!NeedToShow())
        co_return;
    const auto route = std::make_shared<Routes::MetaBattlePassPurchaseRoute>();
    route->SetReason(PURCHASE_AUTO_OPEN_REASON);
    MetaFacade::Current().Router.GoTo(route);
    co_await ViewUtils::ReturnToMetaMainEnumerator();
}

}
