#pragma once

#include "meta/battle_pass/battle_pass_service.h"
#include "meta/store/i_store_handler.h"

namespace App::Client::Meta::Views::BattlePass
{

// The screen that sells passes closes on it.
struct BattlePassPurchasedMessage
{};

// Tells the screens that a pass was bought, and has the pass's state fetched anew, also after the purchase of a level.
class BattlePassPurchaseHandler final : public Mechanic::Store::IStoreHandler
{
public:
    explicit BattlePassPurchaseHandler(const Mechanic::BattlePass::BattlePassService& service) : _service(service) {}

    void HandleProductPurchased(const Mechanic::Meta::Configs::StoreProductConfig& product) override;

private:
    const Mechanic::BattlePass::BattlePassService& _service;
};

struct BattlePassHelper
{
    // in the current meta facade
    static bool IsPurchaseAvailable();
};

}
