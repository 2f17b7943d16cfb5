#pragma once

#include "config/forward.h"
#include "screens/store/offers/offer_view.h"
#include "screens/store/shop/meta_store_model.h"
#include "screens/store/shop/product_buy_button.h"
#include "screens/store/store_rewarded_ad_unit_placement_view.h"

namespace App::Client::Meta::Views::MetaStore
{

// A product's tile. A tap only says so.
class StoreTileView final : public SceneBehaviour
{
public:
    void Init(const StoreProductViewModel& product);
    void UpdatePrice();

    static void Describe(TypeBuilder<StoreTileView>& type);

private:
    using StoreProductConfig = Mechanic::Meta::Configs::StoreProductConfig;

    void OnStarted() override;
    void OnClick();
    void InitPrice(const StoreProductConfig& config);

    Ref<Image> _icon;
    Ref<TextLabel> _cost;
    Ref<ProductBuyButton> _button;
    std::string _notRealPriceFormat; // {0} is the currency's name, {1} the amount
    Ref<TextLabel> _count;           // the last two may be none
    Ref<TextLabel> _name;

    const StoreProductConfig* _currentProduct = nullptr;
};

// One shelf of the shop: a title over tiles.
class StoreCategoryView final : public SceneBehaviour
{
public:
    void InitHardCurrency(const StoreCategoryViewModel& category);
    void InitSoftCurrency(const StoreCategoryViewModel& category);
    void InitChest(const StoreCategoryViewModel& category);

    // The pass comes first, while it can be bought.
    void InitOffers(const MetaStoreModel::OfferList& offers);

    // the tiles for real money
    void UpdateCategoryPrices();

    static void Describe(TypeBuilder<StoreCategoryView>& type);

private:
    void InitCommon(const std::string& titleKey);
    void InitCategory(const StoreCategoryViewModel& category, const Ref<StoreTileView>& blueprint,
                      const std::string& titleKey);

    Ref<TextLabel> _name;
    Ref<Transform> _container;
    Ref<StoreTileView> _tileChestBlueprint;
    Ref<StoreTileView> _tileHardCurrencyBlueprint;
    Ref<StoreTileView> _tileSoftCurrencyBlueprint;
    Ref<SceneNode> _battlePassOfferBlueprint; // may take the season

    std::vector<Ref<StoreTileView>> _storeCurrencyTile;
};

class StoreAdsCategoryView final : public SceneBehaviour
{
public:
    void Init(const StoreAdsCategoryViewModel& category);

    static void Describe(TypeBuilder<StoreAdsCategoryView>& type);

private:
    Ref<Transform> _container;
    Ref<Mechanic::Ads::Client::StoreRewardedAdUnitPlacementView> _blueprint;
};

}
