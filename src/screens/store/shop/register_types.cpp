#include "screens/store/shop/register_types.h"

#include "engine/describe/type_builder.h"
#include "screens/store/offers/lootpoint_cap.h"
#include "screens/store/offers/offer_banners.h"
#include "screens/store/offers/offer_template_component.h"
#include "screens/store/offers/offers_panel_presenter.h"
#include "screens/store/shop/meta_store_presenter.h"
#include "screens/store/shop/purchase_sound.h"

namespace App::Client::Meta::Views
{

static void RegisterOfferTypes(Lib::Engine::TypeTable& types)
{
    using namespace Offers;
    types.Add<OfferNameComponent>();
    types.Add<OfferPriceComponent>();
    types.Add<OfferBenefitRatioComponent>();
    types.Add<OfferCountComponent>();
    types.Add<OfferChestCountComponent>();
    types.Add<OfferHardCountComponent>();
    types.Add<OfferSoftCountComponent>();
    types.Add<OfferTokenCountComponent>();
    types.Add<AOfferImageComponent>();
    types.Add<OfferBannerComponent>();
    types.Add<OfferBannerPreviewComponent>();
    types.Add<OfferTimerComponent>();
    types.Add<OfferTemplateComponent>();
    types.Add<OfferContentItemView>();

    types.Add<OfferView>();
    types.Add<BattlePassOfferView>();
    types.Add<OfferPopupBannerView>();
    types.Add<OfferBannerPresenter>();
    types.Add<OffersPanelPresenter>();
    types.Add<LootpointCapView>();
}

void RegisterShopTypes(Lib::Engine::TypeTable& types)
{
    using namespace MetaStore;
    types.Add<ProductBuyButton>();
    types.Add<StoreTileView>();
    types.Add<StoreCategoryView>();
    types.Add<StoreAdsCategoryView>();
    types.Add<MetaStorePresenter>();
    types.Add<PurchaseSound>();
    RegisterOfferTypes(types);
}

}
