#pragma once

#include "meta/names.h"
#include "net/meta/protocol/store_records.h"
#include "screens/names.h"

#include <optional>

namespace App::Client::Meta::Views::MetaStore
{

// The buy button of a product's tile. What a click does is up to the tile.
//
// It shows a spinner in place of its text and takes no clicks while its product is being bought, and for real money
// until the store has its first answer. What isn't on sale takes none either.
class ProductBuyButton final : public SceneBehaviour
{
public:
    using StoreProduct = Mechanic::Store::Model::StoreProduct;

    Lib::Engine::Button& Button();

    void Init(const StoreProduct& product, bool isOnSale = true);

    static void Describe(TypeBuilder<ProductBuyButton>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void Refresh();

    Ref<SceneNode> _text;
    Ref<SceneNode> _spinner;
    Ref<Lib::Engine::Button> _button; // that of its node unless it is set

    std::optional<StoreProduct> _product;
    bool _isOnSale = true;
    Unsubscriber _unsubscriber;
};

}
