#pragma once

#include "local_meta/account.h"
#include "net/meta/protocol/private_message_events.h"
#include "net/meta/protocol/store_api.h"

// None of these carries an id, so each request counts.
namespace App::LocalMeta
{

Models::ProductPurchaseResult BuyProduct(Account& account, const Calls::ProductPurchaseRequest& request);
Loot BuyLootBox(Account& account);
Loot OpenCrate(Account& account, const Calls::OpenCrateRequest& request);

// What his own topic is told.
struct WatchedAd
{
    Api::Protocol::Message::WebSocket::AdsImpressionRewardEvent Reward;
    Api::Protocol::Message::WebSocket::AdsMegaCrateStateUpdatedEvent MegaCrate;
};

WatchedAd RewardAd(Account& account, std::string_view placement);
Models::AdsMegacrateInfoResult ViewMegaCrate(const Account& account);
Loot OpenMegaCrate(Account& account);

}
