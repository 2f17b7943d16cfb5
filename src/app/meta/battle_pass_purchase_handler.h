#pragma once

#include "meta/battle_pass/battle_pass_service.h"
#include "meta/store/i_store_handler.h"

namespace App::Client::Meta::Views::BattlePass
{

// The screens that sell them close on these.

struct BattlePassLevelPurchasedMessage
{};

struct BattlePassPurchasedMessage
{};

// Tells the screens that a pass or a level was bought, and has the pass's state fetched anew.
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
