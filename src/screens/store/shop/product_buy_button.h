#pragma once

#include "meta/names.h"
#include "net/meta/protocol/store_records.h"
#include "screens/names.h"

#include <optional>

namespace App::Client::Meta::Views::MetaStore
{

// The buy button of a product's tile. What a click does is up to the tile.
//
// It shows a spinner in place of its text and takes no clicks while its product is being bought, and until the store
// has its first answer.
class ProductBuyButton final : public SceneBehaviour
{
public:
    using StoreProduct = Mechanic::Store::Model::StoreProduct;

    Lib::Engine::Button& Button();

    // The spinner also shows if this product is being bought.
    void Init(const StoreProduct& product, bool isSpinnerActive);
    void DisableSpinner() { SetSpinnerActive(false); }

    bool IsThisProductPurchasing(const std::optional<StoreProduct>& product) const;

    static void Describe(TypeBuilder<ProductBuyButton>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void HandlePurchasingProduct(const std::optional<StoreProduct>& purchasingProduct);
    void SetSpinnerActive(bool isActive);

    Ref<SceneNode> _text;
    Ref<SceneNode> _spinner;
    Ref<Lib::Engine::Button> _button; // that of its node unless it is set

    std::optional<StoreProduct> _product;
    Unsubscriber _unsubscriber;
};

}
