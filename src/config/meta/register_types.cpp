#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/meta/ad_megacrate_config.h"
#include "config/meta/ad_placements_config.h"
#include "config/meta/battle_pass_config.h"
#include "config/meta/battle_pass_tasks_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/crates_config.h"
#include "config/meta/currency_icon_config.h"
#include "config/meta/league_config.h"
#include "config/meta/meta_tutorial_config.h"
#include "config/meta/micro_league_config.h"
#include "config/meta/micro_league_with_stages_config.h"
#include "config/meta/notification_config.h"
#include "config/meta/offers_config.h"
#include "config/meta/player_icon_config.h"
#include "config/meta/rate_us_config.h"
#include "config/meta/reward_config.h"
#include "config/meta/statistics_config.h"
#include "config/meta/store_ad_placements_config.h"
#include "config/meta/store_config.h"
#include "config/meta/zarvikopedia_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

void StatisticsConfig::Describe(TypeBuilder<StatisticsConfig>& type)
{
    type.Define({FIELD(EndpointUri), FIELD(DispatchDelay), FIELD(MaxEventBatchSize)});
}

// their members are still to come
void RewardConfig::Describe(TypeBuilder<RewardConfig>& type) { type.Define<Asset, IABConfig>({}); }
void OffersConfig::Describe(TypeBuilder<OffersConfig>& type) { type.Define<Asset, IABConfig>({}); }
void NotificationConfig::Describe(TypeBuilder<NotificationConfig>& type) { type.Define<Asset, IABConfig>({}); }
void StoreConfig::Describe(TypeBuilder<StoreConfig>& type) { type.Define<Asset, IABConfig>({}); }
void CratesConfig::Describe(TypeBuilder<CratesConfig>& type) { type.Define<Asset, IABConfig>({}); }
void BattlePassConfig::Describe(TypeBuilder<BattlePassConfig>& type) { type.Define<Asset>({}); }
void BattlePassTasksConfig::Describe(TypeBuilder<BattlePassTasksConfig>& type) { type.Define<Asset>({}); }
void CurrencyIconConfig::Describe(TypeBuilder<CurrencyIconConfig>& type) { type.Define<Asset>({}); }
void RateUsConfig::Describe(TypeBuilder<RateUsConfig>& type) { type.Define<Asset, IABConfig>({}); }
void PlayerIconConfig::Describe(TypeBuilder<PlayerIconConfig>& type) { type.Define<Asset>({}); }
void AdMegacrateConfig::Describe(TypeBuilder<AdMegacrateConfig>& type) { type.Define<Asset, IABConfig>({}); }
void AdPlacementsConfig::Describe(TypeBuilder<AdPlacementsConfig>& type) { type.Define<Asset>({}); }
void StoreAdPlacementsConfig::Describe(TypeBuilder<StoreAdPlacementsConfig>& type) { type.Define<Asset>({}); }
void ZarvikopediaConfig::Describe(TypeBuilder<ZarvikopediaConfig>& type) { type.Define<Asset, IABConfig>({}); }
void MetaTutorialConfig::Describe(TypeBuilder<MetaTutorialConfig>& type) { type.Define<Asset, IABConfig>({}); }

}

namespace Mechanic
{

void RegisterMetaConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<StatisticsConfig>();
    types.Add<RewardConfig>();
    types.Add<OffersConfig>();
    types.Add<NotificationConfig>();
    types.Add<Store::Model::StoreProductType>();
    types.Add<LeagueConfig::Stage>();
    types.Add<LeagueConfig::PlaceInterval>();
    types.Add<LeagueConfig::League>();
    types.Add<LeagueConfig>();
    types.Add<StoreConfig>();
    types.Add<CratesConfig>();
    types.Add<CrateType>();
    types.Add<CrateConfig>();
    types.Add<BattlePassConfig>();
    types.Add<BattlePassTasksConfig>();
    types.Add<CurrencyIconConfig>();
    types.Add<RateUsConfig>();
    types.Add<PlayerIconConfig>();
    types.Add<AdMegacrateConfig>();
    types.Add<AdPlacementsConfig>();
    types.Add<StoreAdPlacementsConfig>();
    types.Add<MicroLeagueConfig::RewardInterval>();
    types.Add<MicroLeagueConfig>();
    types.Add<MicroLeagueWithStagesConfig::Stage>();
    types.Add<MicroLeagueWithStagesConfig::League>();
    types.Add<MicroLeagueWithStagesConfig>();
    types.Add<ZarvikopediaConfig>();
    types.Add<MetaTutorialConfig>();
}

}
