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
    auto& purchasing = MetaFacade::Current().PurchasingProduct();
    SubscribeAndFireWith(purchasing, {this, &ProductBuyButton::HandlePurchasingProduct}, _unsubscriber);

    // the store's first answer is no purchase, and ends the wait for it all the same
    HearMessage<Mechanic::Store::Impl::Client::StorePricesUpdateMessage>(
        [this](auto&) { HandlePurchasingProduct(MetaFacade::Current().PurchasingProduct().Value()); }, _unsubscriber);
}

void ProductBuyButton::Init(const StoreProduct& product, bool isSpinnerActive)
{
    _product = product;
    if (auto statistics = Node().FindComponent<App::Statistics::Client::ButtonClickStatEventBehaviour>())
        statistics->ButtonId = product.ProductGuid.ToString();
    SetSpinnerActive(isSpinnerActive || IsThisProductPurchasing(MetaFacade::Current().PurchasingProduct().Value()));
}

bool ProductBuyButton::IsThisProductPurchasing(const std::optional<StoreProduct>& product) const
{
    return _product && _product == product;
}

void ProductBuyButton::HandlePurchasingProduct(const std::optional<StoreProduct>& purchasingProduct)
{
    SetSpinnerActive(IsThisProductPurchasing(purchasingProduct) || !MetaFacade::Current().IsPlayerStoreInitialized());
}

void ProductBuyButton::SetSpinnerActive(bool isActive)
{
    _spinner->SetActive(isActive);
    _text->SetActive(!isActive);
    Button().SetInteractable(!isActive);
}

void ProductBuyButton::Describe(TypeBuilder<ProductBuyButton>& type)
{
    type.Define<SceneBehaviour>({FIELD(_text, .Required = true), FIELD(_spinner, .Required = true), FIELD(_button)});
}

}
