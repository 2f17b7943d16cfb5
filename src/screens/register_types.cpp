#include "screens/register_types.h"

#include "engine/describe/type_builder.h"
#include "screens/cards/register_types.h"
#include "screens/inventory/register_types.h"
#include "screens/leagues/register_types.h"
#include "screens/main/register_types.h"
#include "screens/social/encyclopedia/register_types.h"
#include "screens/social/guide/register_types.h"
#include "screens/social/register_types.h"
#include "screens/store/battle_pass/register_types.h"
#include "screens/store/loot/register_types.h"
#include "screens/store/shop/register_types.h"
#include "screens/store/store_popup_buy_chest_with_hints.h"
#include "screens/store/store_rewarded_ad_unit_placement_view.h"

namespace Mechanic
{

void RegisterScreenTypes(Lib::Engine::TypeTable& types)
{
    App::Client::Meta::Views::RegisterMainScreenTypes(types);
    App::Client::Meta::Views::RegisterCardTypes(types);
    App::Client::Meta::Views::RegisterInventoryTypes(types);
    App::Client::Meta::Views::RegisterLeagueScreenTypes(types);
    App::Client::Meta::Views::BattlePass::RegisterBattlePassTypes(types);
    App::Client::Meta::Views::MetaLootBox::RegisterLootTypes(types);
    App::Client::Meta::Views::RegisterEncyclopediaTypes(types);
    App::Client::Meta::Views::RegisterGuideTypes(types);

    App::Client::Meta::Views::RegisterShopTypes(types);
    App::Client::Meta::Views::RegisterSocialTypes(types);

    types.Add<Store::Impl::Client::StorePopupBuy>();
    types.Add<Store::Impl::Client::HintEntry>();
    types.Add<Store::Impl::Client::CrateHintsView>();
    types.Add<Store::Impl::Client::StorePopupBuyChestWithHints>();
    types.Add<Ads::Client::StoreRewardedAdUnitPlacementView>();
}

}
