/*
 * Enters the types of the meta configs into the type table that the caller hands in, and describes
 * StatisticsConfig. The registration is one flat list in which interfaces and abstract bases stand
 * beside their concrete kinds. The events of the battle pass are added by a function of their own.
 */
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
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

// Names no base type, unlike the description of OffersConfig, so it covers just the three fields
// listed.
void StatisticsConfig::Describe(TypeBuilder<StatisticsConfig>& type)
{
    type.Define({FIELD(EndpointUri), FIELD(DispatchDelay), FIELD(MaxEventBatchSize)});
}

}

namespace Mechanic
{

// Changes the given table in place. A line names only a type, while its fields or values stand in
// that type's Describe, so a new field of a listed type needs no change here.
void RegisterMetaConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    // A Reward holds its item by a pointer to this interface, which doesn't tell what kinds can
    // stand behind it. Each kind therefore has a line of its own.
    types.Add<IRewardItem>();
    types.Add<CurrencyReward>();
    types.Add<CrateReward>();
    types.Add<LootReward>();
    types.Add<RewardConfig>();
    types.Add<OfferTemplateParams::AElementDef>();
    types.Add<OfferConfig>();
    types.Add<OfferTemplateContentTypeConfig>();
    types.Add<OffersConfig>();
    // An enum can't have a static member, so its Describe is a free function in the enum's own
    // namespace, where lookup by argument can find it.
    types.Add<App::Notifications::NotificationGroupEnum>();
    types.Add<INotification>();
    // Abstract, yet listed, because it carries the text fields that the three kinds after it
    // share.
    types.Add<NotificationConfig::ANotification>();
    types.Add<NotificationConfig::NoOffsetNotification>();
    types.Add<NotificationConfig::TimeIntervalNotification>();
    types.Add<NotificationConfig::SpecificHourNotification>();
    types.Add<NotificationConfig>();
    types.Add<LeagueConfig>();
    types.Add<StoreProductConfig>();
    types.Add<StoreConfig>();
    types.Add<CratesConfig>();
    types.Add<CrateConfig>();
    types.Add<BattlePassSeasonConfig>();
    types.Add<BattlePassConfig>();
    // Gets the same table, so the events end up beside the types listed here.
    RegisterBattlePassEvents(types);
    types.Add<BattlePassTaskConfig>();
    types.Add<BattlePassTasksConfig>();
    types.Add<CurrencyIconConfig>();
    types.Add<RateUsTriggerStates>();
    // Its two sets of conditions are plain members held by value and have no lines of their own in
    // this list.
    types.Add<RateUsConfig>();
    // Also implements IPlayerIconProvider, but its description names Asset as the only base, so
    // the interface isn't listed.
    types.Add<PlayerIconConfig>();
    types.Add<AdMegacrateConfig>();
    types.Add<AdPlacementConfig>();
    types.Add<AdPlacementsConfig>();
    types.Add<StoreAdPlacementsConfig>();
    types.Add<MicroLeagueConfig>();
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
    types.Add<ATutorialParams>();
    types.Add<MetaTutorialConfig>();
    types.Add<LocalMetaRules>();
}

}
