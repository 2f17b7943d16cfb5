#include "screens/register_types.h"

#include "engine/describe/type_table.h"
#include "screens/store/store_popup_buy_chest_with_hints.h"
#include "screens/store/store_rewarded_ad_unit_placement_view.h"

namespace Mechanic
{

void RegisterScreenTypes(Lib::Engine::TypeTable& types)
{
    types.Add<Store::Impl::Client::StorePopupBuy>();
    types.Add<Store::Impl::Client::HintEntry>();
    types.Add<Store::Impl::Client::StorePopupBuyChestWithHints>();
    types.Add<Ads::Client::StoreRewardedAdUnitPlacementView>();
}

}
