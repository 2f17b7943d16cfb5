#include "screens/store/shop/meta_store_model.h"

#include "config/game_config/game_config.h"
#include "config/meta/store_config.h"
#include "core/logging/debug_logger.h"
#include "meta/currency/player_currency_service.h"
#include "meta/states/battle_pass_state.h"
#include "meta/states/currency_state.h"
#include "meta/store/store_messages.h"
#include "screens/meta_access.h"
#include "screens/store/offers/offer_view.h"

namespace App::Client::Meta::Views::MetaStore
{

using namespace Lib::Engine;
using Mechanic::Meta::Configs::StoreProductConfig;
using Mechanic::Store::Model::CurrencyType;
using Mechanic::Store::Model::OfferStatus;
using Mechanic::Store::Model::StoreProductType;

void MetaStoreModel::Init(StoreFocusState focusState)
{
    if (_initialized)
        return SetFocus(focusState);

    _latestFocus = focusState;
    _initialized = true;
    StartFiber(_fibers, Refresh());
}

void MetaStoreModel::Resume()
{
    _initialized = AdsCategory.Value().has_value(); // the last to be built
    if (!_initialized)
        Init(_latestFocus);
}

void MetaStoreModel::SetFocus(StoreFocusState focus)
{
    _latestFocus = focus;
    FocusState.SetValue(GetAllowedFocusState(focus));
}

void MetaStoreModel::OnEnabled()
{
    auto& until = _unsubscribeOnDisable;
    FollowState<States::OffersState>([this](auto& state) { HandleOffersState(*state); }, until);
    HearMessage<StoreTileMessage>({this, &MetaStoreModel::OnStoreTile}, until);
    HearMessage<Offers::ShowOfferBannerMessage>([this](auto&) { _latestFocus = StoreFocusState::Offer; }, until);
    HearMessage<StorePopupBuyButtonClickedMessage>(
        [](auto& message) {
            PublishMessage<Mechanic::Store::Impl::Client::StorePurchaseProductMessage>(
                {Deref(message.ProductConfig).MetaUid()});
        },
        until);
}

void MetaStoreModel::OnDisabled()
{
    _unsubscribeOnDisable.UnsubscribeAll();
    _fibers.StopFibers();
    _initialized = false;
}

// -- categories

static StoreCategoryViewModel GetProductCategory(StoreProductType type)
{
    StoreCategoryViewModel category;
    for (auto* product : CurrentConfig().StoreConfig->GetProductsByType(type))
        category.Products.push_back({product, static_cast<std::int32_t>(product->Amount)});
    return category;
}

Fiber MetaStoreModel::Refresh()
{
    AdsCategory.SetValue({});
    HardCurrencyCategory.SetValue({});
    SoftCurrencyCategory.SetValue({});
    ChestsCategory.SetValue({});
    co_await EndOfFrame();

    ChestsCategory.SetValue(GetProductCategory(StoreProductType::Crate));
    co_await EndOfFrame();
    HardCurrencyCategory.SetValue(GetProductCategory(StoreProductType::Hard));
    co_await EndOfFrame();
    SoftCurrencyCategory.SetValue(GetProductCategory(StoreProductType::Soft));
    co_await EndOfFrame();
    AdsCategory.SetValue(StoreAdsCategoryViewModel{CurrentConfig().StoreAdPlacementsConfig->Placements});
    co_await EndOfFrame();

    PublishMessage<Mechanic::Currency::RequestCurrencyMessage>();
    SetFocus(_latestFocus);
}

// An offer whose product is unknown has no price.
void MetaStoreModel::HandleOffersState(const States::OffersState& state)
{
    auto offers = state.Offers.GetOffers();
    std::erase_if(offers, [](auto& offer) { return offer->Status != OfferStatus::New || offer->Price.empty(); });
    const auto id = [](auto& offer) { return offer->OfferId; };
    const bool areOthers = !std::ranges::equal(offers, Offers.Value(), {}, id, id);
    Offers.SetValue(std::move(offers));
    // their shelf has another width; else the list stays where he has drawn it
    if (areOthers)
        StartFiber(_fibers, FocusAgain());
}

Fiber MetaStoreModel::FocusAgain()
{
    co_await EndOfFrame();
    SetFocus(_latestFocus);
}

StoreFocusState MetaStoreModel::GetAllowedFocusState(StoreFocusState focus) const
{
    using enum StoreFocusState;
    if (focus == Offer &&
        (!Offers.Value().empty() || StateOf<States::BattlePassState>().Value()->IsPurchaseAvailable()))
        return Offer;

    auto hasProducts = [](const Property<Category>& category) {
        const auto built = category.Value();
        return built && !built->Products.empty();
    };
    // a wish for several categories counts as one for the last of them
    if (focus < Hard && hasProducts(ChestsCategory))
        return Chest;
    if (focus < Soft && hasProducts(HardCurrencyCategory))
        return Hard;
    if (focus < Ads && hasProducts(SoftCurrencyCategory))
        return Soft;
    const auto ads = AdsCategory.Value();
    return ads && !ads->Placements.empty() ? Ads : None;
}

// -- buying

void MetaStoreModel::OnStoreTile(const StoreTileMessage& message)
{
    using enum StoreFocusState;
    for (auto [focus, category] :
         {std::pair(Hard, &HardCurrencyCategory), {Soft, &SoftCurrencyCategory}, {Chest, &ChestsCategory}})
        if (const auto built = category->Value())
            for (auto& product : built->Products)
                if (product.Config == message.ProductConfig)
                {
                    _latestFocus = focus;
                    return ProductForPurchase.SetValue(product);
                }

    Logging::DebugLogger::LogError("MetaStoreModel",
                                   "Product View Model for " + Deref(message.ProductConfig).MetaUid() + " not found!");
    ProductForPurchase.SetValue({});
}

bool MetaStoreModel::IsPurchasable(const StoreProductConfig& product) const
{
    auto& price = product.Price;
    switch (price.CurrencyType)
    {
    case CurrencyType::Hard:
    case CurrencyType::Soft:
        return std::cmp_greater_equal(StateOf<States::CurrencyState>().Value()->GetCurrency(price.CurrencyType),
                                      price.Amount);
    case CurrencyType::Real:
        return MetaFacade::Current().IsPlayerStoreInitialized();
    default:
        return false;
    }
}

}
