#include "screens/store/shop/store_views.h"

#include "config/meta/offers_config.h"
#include "config/meta/store_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/pooling/object_pool.h"
#include "meta/states/battle_pass_state.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::MetaStore
{

using namespace Lib::Engine;
using Mechanic::Meta::Configs::BattlePassSeasonConfig;
using Mechanic::Store::Model::CurrencyType;
using Mechanic::Store::Model::OfferStatus;
using Pooling::ObjectPool;

// -- a tile

void StoreTileView::OnStarted() { _button->Button().OnClick().Add({this, &StoreTileView::OnClick}); }

void StoreTileView::OnClick() { PublishMessage<StoreTileMessage>({_currentProduct}); }

void StoreTileView::Init(const StoreProductViewModel& product)
{
    auto& config = Deref(product.Config);
    _currentProduct = &config;

    WriteText(_name, config.Title());
    InitPrice(config);
    _button->Init(ProductBuyButton::StoreProduct::FromProductConfig(config));
    _icon->SetSprite(config.Icon);
    WriteNumber(_count, product.Amount);
}

void StoreTileView::InitPrice(const StoreProductConfig& config)
{
    auto& price = config.Price;
    _cost->SetCaption(price.CurrencyType == CurrencyType::Real
                          ? config.GetLocalizedPrice()
                          : Format(_notRealPriceFormat, price.CurrencyType, price.Amount));
}

void StoreTileView::UpdatePrice() { InitPrice(Deref(_currentProduct)); }

void StoreTileView::Describe(TypeBuilder<StoreTileView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_icon, .Required = true),
        FIELD(_cost, .Required = true),
        FIELD(_button, .Required = true),
        FIELD(_notRealPriceFormat),
        FIELD(_count),
        FIELD(_name),
    });
}

// -- a shelf

void StoreCategoryView::InitHardCurrency(const StoreCategoryViewModel& category)
{
    InitCategory(category, _tileHardCurrencyBlueprint, "terms.crystal.many");
}

void StoreCategoryView::InitSoftCurrency(const StoreCategoryViewModel& category)
{
    InitCategory(category, _tileSoftCurrencyBlueprint, "terms.gold");
}

void StoreCategoryView::InitChest(const StoreCategoryViewModel& category)
{
    InitCategory(category, _tileChestBlueprint, "terms.crate.many");
}

void StoreCategoryView::InitCommon(const std::string& titleKey)
{
    WriteKey(_name, titleKey);
    ObjectPool::ReturnOrDestroyChildren(_container->Node());
    _storeCurrencyTile.clear();
}

void StoreCategoryView::InitCategory(const StoreCategoryViewModel& category, const Ref<StoreTileView>& blueprint,
                                     const std::string& titleKey)
{
    InitCommon(titleKey);
    for (auto& product : category.Products)
    {
        auto& tile = ObjectPool::Take(blueprint, &_container->Node());
        tile.Init(product);
        if (product.Config->Price.CurrencyType == CurrencyType::Real)
            _storeCurrencyTile.emplace_back(&tile);
    }
}

void StoreCategoryView::InitOffers(const MetaStoreModel::OfferList& offers)
{
    InitCommon("terms.offer.many");

    const auto pass = StateOf<States::BattlePassState>().Value();
    if (pass->IsPurchaseAvailable())
    {
        auto& tile = ObjectPool::Take(_battlePassOfferBlueprint, &_container->Node());
        if (auto view = tile.FindComponent<UI::IInitializable<BattlePassSeasonConfig>>())
            view->Init(*pass->Season);
    }

    for (auto& offer : offers)
    {
        if (offer->Status != OfferStatus::New)
            continue;
        auto& config = Deref(offer->Config);
        if (config.StoreView)
            ObjectPool::Take(config.StoreView, &_container->Node()).FindComponent<Offers::OfferView>()->Init(offer);
        else
            Logging::DebugLogger::LogError("StoreCategoryView", "StoreView is null for " + config.Name(), &config);
    }
}

void StoreCategoryView::UpdateCategoryPrices()
{
    for (auto& tile : _storeCurrencyTile)
        tile->UpdatePrice();
}

void StoreCategoryView::Describe(TypeBuilder<StoreCategoryView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_name, .Required = true),
        FIELD(_container, .Required = true),
        FIELD(_tileChestBlueprint, .Required = true),
        FIELD(_tileHardCurrencyBlueprint, .Required = true),
        FIELD(_tileSoftCurrencyBlueprint, .Required = true),
        FIELD(_battlePassOfferBlueprint, .Required = true),
    });
}

void StoreAdsCategoryView::Init(const StoreAdsCategoryViewModel& category)
{
    ObjectPool::ReturnOrDestroyChildren(_container->Node());
    for (auto& placement : category.Placements)
        ObjectPool::Take(_blueprint, &_container->Node()).Init(placement);
}

void StoreAdsCategoryView::Describe(TypeBuilder<StoreAdsCategoryView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_container, .Required = true), FIELD(_blueprint, .Required = true)});
}

}
