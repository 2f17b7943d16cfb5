/*
 * Fills the caller's type table with types from matching, leagues, social login and ads in one
 * call; it keeps and returns nothing, so a table that wasn't passed in gets none of them from
 * here.
 */
#include "meta/register_types.h"

#include "engine/describe/type_builder.h"
#include "meta/ads/rewarded_ad_unit_presenter.h"
#include "meta/leagues/micro_league_models.h"
#include "meta/matching/best_server_region_detector.h"
#include "meta/social_login/social_login_storage.h"
#include "meta/states/matching_info_state.h"

namespace Mechanic::Meta
{

void RegisterMetaServiceTypes(Lib::Engine::TypeTable& types)
{
    types.Add<Matching::Model::MatchingState>();
    types.Add<MicroLeague::MicroLeagueModel::Data>();
    types.Add<SocialLogin::Storage::SocialLinkIntent>();
    types.Add<SocialLogin::Storage::SocialLoginInfo>();
    types.Add<Matching::Impl::Client::BestServerRegionDetectorStart>();
    types.Add<Ads::Client::RewardedAdUnitPresenter>();
}

}
