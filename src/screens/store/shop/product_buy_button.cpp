#include "screens/store/shop/product_buy_button.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"
#include "meta/store/store_messages.h"
#include "screens/meta_access.h"
#include "telemetry/client/stat_event_behaviours.h"

namespace App::Client::Meta::Views::MetaStore
{

Button& ProductBuyButton::Button()
{
    if (!_button)
        _button = Node().FindComponent<Lib::Engine::Button>();
    return *_button;
}

void ProductBuyButton::OnEnabled()
{
    FollowState<States::OrdersState>([this](auto&) { Refresh(); }, _unsubscriber);
    HearMessage<Mechanic::Store::Impl::Client::StorePricesUpdateMessage>([this](auto&) { Refresh(); }, _unsubscriber);
}

void ProductBuyButton::Init(const StoreProduct& product, bool isOnSale)
{
    _product = product;
    _isOnSale = isOnSale;
    if (auto statistics = Node().FindComponent<App::Statistics::Client::ButtonClickStatEventBehaviour>())
        statistics->ButtonId = product.ProductGuid.ToString();
    Refresh();
}

void ProductBuyButton::Refresh()
{
    if (!_product)
        return;

    // for the game's own money the store need not be asked first
    const bool isForOwnMoney = _product->ProductCategory == Mechanic::Store::Model::StoreProductCategory::Unknown;
    const bool isBusy = (!isForOwnMoney && !MetaFacade::Current().IsPlayerStoreInitialized()) ||
                        OrdersUnderWay().HasPurchaseOf(*_product);
    _spinner->SetActive(isBusy);
    _text->SetActive(!isBusy);
    Button().SetInteractable(!isBusy && _isOnSale);
}

void ProductBuyButton::Describe(TypeBuilder<ProductBuyButton>& type)
{
    type.Define<SceneBehaviour>({FIELD(_text, .Required = true), FIELD(_spinner, .Required = true), FIELD(_button)});
}

}
