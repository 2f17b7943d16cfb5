#include "app/meta/battle_pass_purchase_handler.h"

#include "app/meta/meta_facade.h"
#include "config/meta/store_config.h"

namespace App::Client::Meta::Views::BattlePass
{

using Mechanic::Meta::Publish;
using Mechanic::Store::Model::StoreProductType;

void BattlePassPurchaseHandler::HandleProductPurchased(const Mechanic::Meta::Configs::StoreProductConfig& product)
{
    switch (product.ProductType)
    {
    case StoreProductType::BattlePassLevel:
        Publish(BattlePassLevelPurchasedMessage());
        break;
    case StoreProductType::BattlePass:
    case StoreProductType::BattlePassPlus:
        // silently: the screens hear of it with the fresh state
        _service.State().Value()->HasPremium = true;
        Publish(BattlePassPurchasedMessage());
        break;
    default:
        return;
    }
    Publish(Mechanic::BattlePass::Messages::RequestBattlePassInfoMessage());
}

bool BattlePassHelper::IsPurchaseAvailable()
{
    return MetaFacade::Current().GetStateProperty<States::BattlePassState>().Value()->IsPurchaseAvailable();
}

}
