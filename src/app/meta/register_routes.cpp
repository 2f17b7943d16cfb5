/*
 * Describes the menu routes by their fields and bases and enters them in the type table, so that
 * routes can be made from data as well as in code. Each Describe names the base and lists only the
 * fields the route itself adds; what the base offers stands in the base's own description.
 * RegisterMetaRoutes then adds the shared types and registers the routes one by one. A new route
 * needs both a description and a registration.
 */
#include "app/meta/register_routes.h"

#include "app/meta/meta_receive_reward_route.h"
#include "app/meta/meta_routes.h"
#include "app/meta/micro_league_routes.h"
#include "config/classes/player_class_config.h"
#include "engine/describe/type_builder.h"
#include "ui/routing/register_route.h"

namespace App::Client::Meta::Views::Leaderboard
{

// The micro-league routes hold their Player as this type, so these fields are what can be written
// for the player's row.
void LeaderboardItemModel::Describe(Lib::Engine::TypeBuilder<LeaderboardItemModel>& type)
{
    type.Define({FIELD(Name), FIELD(Points), FIELD(Place), FIELD(IsHighlighted)});
}

}

// Only what a route button can author is described.
namespace App::Client::Meta::Routes
{

using namespace Lib::Engine;
using UI::Routing::RegisterRoute;

// A new enumerator has to be listed here too before data can name it.
void Describe(EnumBuilder<StoreFocusState>& values)
{
    values.Define({VALUE(None), VALUE(Offer), VALUE(Chest), VALUE(Hard), VALUE(Soft), VALUE(Ads)});
}

// The reason is listed once here, and routes that name this class as their base do not list it
// again.
void ARouteWithReason::Describe(TypeBuilder<ARouteWithReason>& type) { type.Define<IUIRoute>({FIELD(_reason)}); }

// Adds no field; it links the battle pass children to ARouteWithReason and so to its reason.
void MetaBattlePassRoute::AChild::Describe(TypeBuilder<AChild>& type) { type.Define<ARouteWithReason>({}); }

void AMetaMicroLeaguesWithStagesRewardRoute::Describe(TypeBuilder<AMetaMicroLeaguesWithStagesRewardRoute>& type)
{
    // NewLeague is left out, so a route made from data keeps an empty league there.
    type.Define<IUIRoute>({FIELD(Player)});
}

void MetaLoadingRoute::Describe(TypeBuilder<MetaLoadingRoute>& type) { type.Define<IUIRoute>({}); }

void MetaStartClassesRoute::Describe(TypeBuilder<MetaStartClassesRoute>& type) { type.Define<IUIRoute>({}); }

// RouteAfterLoading makes this route in code, with true, when a battle is to start on load.
void MetaMainRoute::Describe(TypeBuilder<MetaMainRoute>& type) { type.Define<IUIRoute>({FIELD(StartBattle)}); }

// These are the fields that RouteAfterLoading fills from a finished battle; here they can be
// written by hand, for instance to show the screen without one.
void MetaMatchResultProgressRoute::Describe(TypeBuilder<MetaMatchResultProgressRoute>& type)
{
    type.Define<ARouteWithReason>({FIELD(Kills), FIELD(Place), FIELD(LeaguePoints), FIELD(LootPoints),
                                   FIELD(BonusLootPoints), FIELD(PlayerClass)});
}

// The three point fields stand in this list and in the one above, because WithRewardOf fills them
// in both routes. A further kind of points would have to go into all three places.
void MetaMatchRewardRoute::Describe(TypeBuilder<MetaMatchRewardRoute>& type)
{
    type.Define<ARouteWithReason>({FIELD(IsVictory), FIELD(LeaguePoints), FIELD(LootPoints), FIELD(BonusLootPoints)});
}

void MetaStoreRoute::Describe(TypeBuilder<MetaStoreRoute>& type) { type.Define<IUIRoute>({FIELD(FocusState)}); }

void MetaBattlePassRoute::Describe(TypeBuilder<MetaBattlePassRoute>& type)
{
    // The base here is IUIRouteParent, not IUIRoute, since this route holds another one as its
    // child.
    type.Define<IUIRouteParent>({FIELD(_childRoute)});
}

// The reason reaches this route over two steps: AChild names ARouteWithReason, and that lists the
// field.
void MetaBattlePassRoute::Rewards::Describe(TypeBuilder<Rewards>& type) { type.Define<AChild>({}); }

void MetaBattlePassRoute::Tasks::Describe(TypeBuilder<Tasks>& type) { type.Define<AChild>({}); }

void MetaBattlePassPurchaseRoute::Describe(TypeBuilder<MetaBattlePassPurchaseRoute>& type)
{
    type.Define<ARouteWithReason>({});
}

void MetaReceiveRewardRoute::Describe(TypeBuilder<MetaReceiveRewardRoute>& type)
{
    // Only this switch can be written in data; whatever else the route carries has to be set by
    // the code that opens it.
    type.Define<IUIRoute>({FIELD(SkipChestAndCardSequence)});
}

void MetaInventoryRoute::Describe(TypeBuilder<MetaInventoryRoute>& type)
{
    type.Define<IUIRoute>({FIELD(SelectorIndex), FIELD(KeepSubscreen), FIELD(ScrollToItemMetaUid)});
}

void MetaItemImproveRoute::Describe(TypeBuilder<MetaItemImproveRoute>& type) { type.Define<IUIRoute>({}); }

void MetaCharacterStatsRoute::Describe(TypeBuilder<MetaCharacterStatsRoute>& type)
{
    type.Define<IUIRoute>({FIELD(LeagueMaxPoints)});
}

// An empty list still matters: it names IUIRoute as the base of a route that has nothing to be
// written.
void MetaClassSelectionRoute::Describe(TypeBuilder<MetaClassSelectionRoute>& type) { type.Define<IUIRoute>({}); }

void MetaLeagueRoute::Describe(TypeBuilder<MetaLeagueRoute>& type)
{
    type.Define<IUIRoute>({FIELD(PlayerClassMetaUid)});
}

void MetaLeaderboardRoute::Describe(TypeBuilder<MetaLeaderboardRoute>& type) { type.Define<IUIRoute>({}); }

void MetaMicroLeaguesRoute::Describe(TypeBuilder<MetaMicroLeaguesRoute>& type) { type.Define<IUIRoute>({}); }

void MetaProfileRoute::Describe(TypeBuilder<MetaProfileRoute>& type) { type.Define<IUIRoute>({}); }

void MetaFriendsRoute::Describe(TypeBuilder<MetaFriendsRoute>& type) { type.Define<IUIRoute>({}); }

void MetaSettingsRoute::Describe(TypeBuilder<MetaSettingsRoute>& type) { type.Define<IUIRoute>({}); }

void MetaRateUsRoute::Describe(TypeBuilder<MetaRateUsRoute>& type) { type.Define<IUIRoute>({}); }

void MetaZarvikopediaRoute::Describe(TypeBuilder<MetaZarvikopediaRoute>& type) { type.Define<IUIRoute>({}); }

// Reward is a bare pointer to a config and is not listed, so a route made from data has none and
// its screen has to cope with null.
void MetaMicroLeaguesRewardRoute::Describe(TypeBuilder<MetaMicroLeaguesRewardRoute>& type)
{
    type.Define<IUIRoute>({FIELD(Player)});
}

void MetaMicroLeaguesNoRewardRoute::Describe(TypeBuilder<MetaMicroLeaguesNoRewardRoute>& type)
{
    type.Define<IUIRoute>({FIELD(Player)});
}

// Player comes from the base's list. Reward and CurrentLeague are not listed and keep their
// defaults, null and an empty league, unless code passes them.
void MetaMicroLeaguesWithStagesRewardUpRoute::Describe(TypeBuilder<MetaMicroLeaguesWithStagesRewardUpRoute>& type)
{
    type.Define<AMetaMicroLeaguesWithStagesRewardRoute>({});
}

// This and the next description differ only in the type they belong to, which is all that tells
// the two outcomes apart.
void MetaMicroLeaguesWithStagesRewardStaysRoute::Describe(TypeBuilder<MetaMicroLeaguesWithStagesRewardStaysRoute>& type)
{
    type.Define<AMetaMicroLeaguesWithStagesRewardRoute>({});
}

void MetaMicroLeaguesWithStagesRewardDownRoute::Describe(TypeBuilder<MetaMicroLeaguesWithStagesRewardDownRoute>& type)
{
    type.Define<AMetaMicroLeaguesWithStagesRewardRoute>({});
}

// Fills the given table with everything described above for routes; the table stays the caller's.
void RegisterMetaRoutes(TypeTable& types)
{
    // An enum and three base classes, added as mere types because they are not opened as screens
    // themselves. The descriptions of the routes below refer to the bases.
    types.Add<StoreFocusState>();
    types.Add<ARouteWithReason>();
    types.Add<MetaBattlePassRoute::AChild>();
    types.Add<AMetaMicroLeaguesWithStagesRewardRoute>();

    RegisterRoute<MetaLoadingRoute>(types);
    RegisterRoute<MetaStartClassesRoute>(types);
    RegisterRoute<MetaMainRoute>(types);
    RegisterRoute<MetaMatchResultProgressRoute>(types);
    RegisterRoute<MetaMatchRewardRoute>(types);
    RegisterRoute<MetaStoreRoute>(types);
    RegisterRoute<MetaBattlePassRoute>(types);
    // The children are registered beside their parent, as routes in their own right.
    RegisterRoute<MetaBattlePassRoute::Rewards>(types);
    RegisterRoute<MetaBattlePassRoute::Tasks>(types);
    RegisterRoute<MetaBattlePassPurchaseRoute>(types);
    RegisterRoute<MetaReceiveRewardRoute>(types);
    RegisterRoute<MetaInventoryRoute>(types);
    RegisterRoute<MetaItemImproveRoute>(types);
    RegisterRoute<MetaCharacterStatsRoute>(types);
    RegisterRoute<MetaClassSelectionRoute>(types);
    RegisterRoute<MetaLeagueRoute>(types);
    RegisterRoute<MetaLeaderboardRoute>(types);
    RegisterRoute<MetaMicroLeaguesRoute>(types);
    RegisterRoute<MetaProfileRoute>(types);
    RegisterRoute<MetaFriendsRoute>(types);
    RegisterRoute<MetaSettingsRoute>(types);
    RegisterRoute<MetaRateUsRoute>(types);
    RegisterRoute<MetaZarvikopediaRoute>(types);
    RegisterRoute<MetaMicroLeaguesRewardRoute>(types);
    RegisterRoute<MetaMicroLeaguesNoRewardRoute>(types);
    // The three outcomes are registered, while the base they share was only added above.
    RegisterRoute<MetaMicroLeaguesWithStagesRewardUpRoute>(types);
    RegisterRoute<MetaMicroLeaguesWithStagesRewardStaysRoute>(types);
    RegisterRoute<MetaMicroLeaguesWithStagesRewardDownRoute>(types);
}

}
