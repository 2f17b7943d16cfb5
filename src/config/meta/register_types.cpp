#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/meta/ad_configs.h"
#include "config/meta/battle_pass_config.h"
#include "config/meta/battle_pass_events.h"
#include "config/meta/battle_pass_task_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/crates_config.h"
#include "config/meta/currency_icon_config.h"
#include "config/meta/league_config.h"
#include "config/meta/local_meta_rules.h"
#include "config/meta/meta_tutorial_config.h"
#include "config/meta/micro_league_config.h"
#include "config/meta/micro_league_with_stages_config.h"
#include "config/meta/notification_config.h"
#include "config/meta/notification_group.h"
#include "config/meta/offers_config.h"
#include "config/meta/player_icon_config.h"
#include "config/meta/rate_us_config.h"
#include "config/meta/reward_config.h"
#include "config/meta/statistics_config.h"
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

}

namespace Mechanic
{

void RegisterMetaConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<StatisticsConfig>();
    types.Add<IRewardItem>();
    types.Add<CurrencyReward>();
    types.Add<CrateReward>();
    types.Add<LootReward>();
    types.Add<Reward>();
    types.Add<RewardKillerSettings>();
    types.Add<RewardConfig::PointsForPlace>();
    types.Add<RewardConfig::LeagueReward>();
    types.Add<RewardConfig::GameModeRewards>();
    types.Add<RewardConfig>();
    types.Add<OfferTemplateParams::AElementDef>();
    types.Add<OfferTemplateParams::ImageDef>();
    types.Add<OfferTemplateParams::TextDef>();
    types.Add<OfferTemplateParams>();
    types.Add<OfferConfig>();
    types.Add<OfferTemplateContentTypeConfig>();
    types.Add<OffersConfig>();
    types.Add<App::Notifications::NotificationGroupEnum>();
    types.Add<INotification>();
    types.Add<AndroidChannelSettings>();
    types.Add<NotificationConfig::ANotification>();
    types.Add<NotificationConfig::NoOffsetNotification>();
    types.Add<NotificationConfig::TimeIntervalNotification>();
    types.Add<NotificationConfig::SpecificHourNotification>();
    types.Add<NotificationConfig::NotificationGroup>();
    types.Add<NotificationConfig::BattlePassNotificationSettings>();
    types.Add<NotificationConfig::MicroLeagueNotificationSettings>();
    types.Add<NotificationConfig>();
    types.Add<Store::Model::StoreProductType>();
    types.Add<LeagueConfig::Stage>();
    types.Add<LeagueConfig::PlaceInterval>();
    types.Add<LeagueConfig::League>();
    types.Add<LeagueConfig>();
    types.Add<KeyDescription>();
    types.Add<StoreProductDescriptionWithHints>();
    types.Add<HintsDescriptionForFlag>();
    types.Add<ProductPrice>();
    types.Add<StoreProductConfig>();
    types.Add<StoreConfig>();
    types.Add<CratesConfig>();
    types.Add<CrateType>();
    types.Add<CrateConfig>();
    types.Add<BattlePassSeasonConfig::Stage>();
    types.Add<BattlePassSeasonConfig::TaskSlot::PeriodEnum>();
    types.Add<BattlePassSeasonConfig::TaskSlot>();
    types.Add<BattlePassSeasonConfig>();
    types.Add<BattlePassConfig>();
    RegisterBattlePassEvents(types);
    types.Add<BattlePassTaskConfig>();
    types.Add<BattlePassTasksConfig>();
    types.Add<CurrencyIconConfig::Item>();
    types.Add<CurrencyIconConfig>();
    types.Add<RateUsTriggerStates>();
    types.Add<FirstAppearConditions>();
    types.Add<OtherAppearConditions>();
    types.Add<RateUsConfig>();
    types.Add<PlayerIconConfig>();
    types.Add<AdMegacrateConfig>();
    types.Add<AdPlacementConfig>();
    types.Add<AdPlacementsConfig>();
    types.Add<StoreAdPlacementData>();
    types.Add<StoreAdPlacementsConfig>();
    types.Add<MicroLeagueConfig::RewardInterval>();
    types.Add<MicroLeagueConfig>();
    types.Add<MicroLeagueWithStagesConfig::Stage>();
    types.Add<MicroLeagueWithStagesConfig::League>();
    types.Add<MicroLeagueWithStagesConfig>();
    types.Add<BasicsArticleConfig>();
    types.Add<AdviceArticleConfig>();
    types.Add<ALootArticleConfig>();
    types.Add<ItemLootArticleConfig>();
    types.Add<ConsumableLootArticleConfig>();
    types.Add<ArmorArticleConfig>();
    types.Add<ASectionConfig>();
    types.Add<BasicsSectionConfig>();
    types.Add<AdviceSectionConfig>();
    types.Add<LootSectionConfig>();
    types.Add<ArmorSectionConfig>();
    types.Add<ZarvikopediaConfig>();
    types.Add<Profile::Model::TutorialScript>();
    types.Add<SharedTutorialParams>();
    types.Add<ATutorialParams>();
    types.Add<BattleTutorialParams>();
    types.Add<ItemTutorialParams>();
    types.Add<LeagueTutorialParams>();
    types.Add<FinishTutorialParams>();
    types.Add<MetaTutorialConfig>();
    types.Add<LocalMetaRules::Offer>();
    types.Add<LocalMetaRules>();
}

}
