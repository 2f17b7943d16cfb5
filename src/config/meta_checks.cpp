#include "config/content_checks.h"

#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/content_variants.h"
#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop_table.h"
#include "config/meta/ad_configs.h"
#include "config/meta/battle_pass_config.h"
#include "config/meta/battle_pass_events.h"
#include "config/meta/battle_pass_task_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/crates_config.h"
#include "config/meta/league_config.h"
#include "config/meta/local_meta_rules.h"
#include "config/meta/meta_tutorial_config.h"
#include "config/meta/notification_config.h"
#include "config/meta/offers_config.h"
#include "config/meta/rate_us_config.h"
#include "config/meta/reward_config.h"
#include "config/meta/store_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "engine/base/format.h"

#include <algorithm>
#include <set>

namespace Mechanic
{

using namespace Battle::Impl::Shared::Configs;
using Lib::Engine::Asset;
using Lib::Engine::ContentInspection;
using Lib::Engine::Format;
using Store::Model::CurrencyType;
using Store::Model::StoreProductType;

static bool IsMoney(CurrencyType type) { return type == CurrencyType::Soft || type == CurrencyType::Hard; }

// Weapons, rings, wings and consumables exist in battles only.
static bool CanBeOwned(const ILootDrop* loot)
{
    if (auto* config = dynamic_cast<const LootConfig*>(loot))
    {
        auto* item = dynamic_cast<const AWearableMetaItemConfig*>(config->ItemConfig);
        return item && (item->ItemSlot() == ItemSlot::Head || item->ItemSlot() == ItemSlot::Body ||
                        item->ItemSlot() == ItemSlot::Legs);
    }
    if (auto* currency = dynamic_cast<const CurrencyDrop*>(loot))
        return IsMoney(currency->CurrencyType);
    if (auto* tokens = dynamic_cast<const ClassTokenDrop*>(loot))
        return tokens->PlayerClass != nullptr;
    return loot != nullptr;
}

static std::string NameOf(const ILootDrop* loot)
{
    auto* asset = dynamic_cast<const Asset*>(loot);
    return asset ? asset->Name() : loot ? "a " + Lib::Engine::ShortTypeName(typeid(*loot)) + " that isn't" : "none";
}

static void CheckMetaLoot(ContentInspection& content, const Asset& owner, std::string_view member,
                          const AB<LootDropTable>& table)
{
    if (!table)
        return content.Report(owner, member, "a drop table", "none");
    ForEachVariant(content, *table.DefaultConfig(), [&](const LootDropTable& variant) {
        std::vector<const ILootDrop*> drops;
        variant.CollectAllPossibleDrops(drops, 0);
        if (auto wrong = std::ranges::find_if_not(drops, CanBeOwned); wrong != drops.end())
            content.Report(owner, member, "loot that an account can own", NameOf(*wrong));
    });
}

static bool IsVariant(ContentInspection& content, const Asset& config)
{
    const auto reference = content.Store().ReferenceTo(config);
    return WithoutFlags(reference) != reference;
}

// Ids are how the meta server names things. A variant has that of its default.
template <class T, class IdOf>
static void CheckIds(ContentInspection& content, IdOf idOf)
{
    std::set<std::string> ids;
    content.ForEach<T>([&](T& config) {
        const std::string id = std::invoke(idOf, config);
        if (id.empty() || (!IsVariant(content, config) && !ids.insert(id).second))
            content.Report(config, "", "a MetaUid of its own", '"' + id + '"');
    });
}

// What no list names, no client can find by its id or shows. The list of a test group may lack some of it, or be the
// only one that has it.
template <class T, class TList, class EntriesOf>
static void CheckListed(ContentInspection& content, std::string_view member, EntriesOf entriesOf)
{
    std::set<const T*> listed;
    const TList* list = nullptr;
    content.ForEach<TList>([&](TList& one) {
        for (const AB<T>& entry : std::invoke(entriesOf, one))
            listed.insert(entry.DefaultConfig());
        if (!IsVariant(content, one))
            list = &one;
    });
    if (list)
        content.ForEach<T>([&](T& config) {
            if (!IsVariant(content, config) && !listed.contains(&config))
                content.Report(*list, member, "an entry for " + config.Name(), "none");
        });
}

static void CheckLists(ContentInspection& content)
{
    CheckListed<HeadItemConfig, ItemsConfig>(content, "_headItems", &ItemsConfig::HeadItems);
    CheckListed<BodyItemConfig, ItemsConfig>(content, "_bodyItems", &ItemsConfig::BodyItems);
    CheckListed<LegsItemConfig, ItemsConfig>(content, "_legsItems", &ItemsConfig::LegsItems);
    CheckListed<WeaponConfig, ItemsConfig>(content, "_weaponsItems", &ItemsConfig::WeaponsItems);
    CheckListed<RingItemConfig, ItemsConfig>(content, "_ringsItems", &ItemsConfig::RingsItems);
    CheckListed<WingsItemConfig, ItemsConfig>(content, "_wingsItems", &ItemsConfig::WingsItems);
    CheckListed<CrateConfig, CratesConfig>(content, "_allCrates", &CratesConfig::AllCrates);
    CheckListed<StoreProductConfig, StoreConfig>(content, "_products", &StoreConfig::ProductReferences);
    CheckListed<OfferConfig, OffersConfig>(content, "Offers", [](auto& config) {
        auto offers = config.Offers;
        offers.push_back(config.DefaultOffer);
        return offers;
    });
    CheckListed<GameModeConfig, ScenarioCollectionConfig>(content, "_modes", [](auto& config) {
        auto modes = config.AllMetaGameModes();
        modes.push_back(config.TutorialMode());
        return modes;
    });
    CheckListed<BattlePassSeasonConfig, BattlePassConfig>(content, "_seasons", &BattlePassConfig::Seasons);
    CheckListed<BattlePassTaskConfig, BattlePassTasksConfig>(content, "_tasks", &BattlePassTasksConfig::Tasks);
}

static void CheckPositive(ContentInspection& content, const Asset& owner, std::string_view member, std::int32_t value)
{
    if (value < 1)
        content.Report(owner, member, "at least 1", Format("{0}", value));
}

static void CheckCrates(ContentInspection& content)
{
    content.ForEach<CratesConfig>([&](CratesConfig& crates) {
        for (auto& listed : crates.AllCrates)
            if (listed)
                ForEachVariant(content, *listed.DefaultConfig(), [&](CrateConfig& crate) {
                    CheckMetaLoot(content, crate, "DropTable", crate.DropTable);
                });
    });
    content.ForEach<AdPlacementConfig>([&](AdPlacementConfig& placement) {
        if (!placement.CrateConfig)
            content.Report(placement, "_crateConfig", "a crate", "none");
    });
    content.ForEach<AdMegacrateConfig>([&](AdMegacrateConfig& mega) {
        content.CheckRange(mega, "_impressionsRequired", mega.ImpressionsRequired, 2, 100);
        if (!mega.CrateConfig)
            content.Report(mega, "_crateConfig", "a crate", "none");
    });
    CheckIds<AdPlacementConfig>(content, &AdPlacementConfig::MetaUid);
}

static void CheckBattleRewards(ContentInspection& content, const RewardConfig& config)
{
    for (int size = 1; size <= 3; ++size)
    {
        auto mode = std::ranges::find(config.Rewards, size, &RewardConfig::GameModeRewards::SquadCapacity);
        if (mode == config.Rewards.end() || mode->LootpointRewards.empty())
            content.Report(config, "Rewards", Format("loot points for squads of {0}", size), "none");
    }
}

static void CheckRewardedLeagues(ContentInspection& content, const RewardConfig& config, const LeagueConfig& ladder)
{
    for (auto& mode : config.Rewards)
        for (auto& reward : mode.LeagueRewards)
            if (std::ranges::count(ladder.Leagues, reward.League, &LeagueConfig::League::MetaUid) == 0)
                content.Report(config, "Rewards", "a league of " + ladder.Name(), reward.League);
}

static void CheckHints(ContentInspection& content, const StoreProductConfig& product)
{
    for (auto& hints : product.HintsDescriptionForFlags)
        for (auto* lines : {&hints.AlwaysDrops, &hints.ChancedDrops})
            for (auto& line : *lines)
                for (auto& parameter : line.HintParams)
                    if (std::ranges::count(KeyDescription::KEYS, parameter.KeyType) == 0)
                        content.Report(product, "HintsDescriptionForFlags", "a key that -choices lists",
                                       parameter.KeyType);
}

static void CheckStore(ContentInspection& content)
{
    bool haveIds = true;
    content.ForEach<StoreProductConfig>([&](StoreProductConfig& product) {
        CheckHints(content, product);
        if (product.ProductType != StoreProductType::Crate || product.CrateConfig)
            return;
        content.Report(product, "CrateConfig", "a crate", "none");
        haveIds = false;
    });
    if (haveIds)
        CheckIds<StoreProductConfig>(content, &StoreProductConfig::MetaUid);
    content.ForEach<StoreConfig>([&](StoreConfig& store) {
        if (std::ranges::count(store.ProductReferences(), nullptr, &AB<StoreProductConfig>::DefaultConfig) > 0)
            content.Report(store, "_products", "a product in each entry", "an empty one");
    });

    content.ForEach<OfferConfig>([&](OfferConfig& offer) {
        if (offer.Content)
            CheckMetaLoot(content, offer, "Content", offer.Content);
        if (!offer.PopupBannerView || !offer.StoreView)
            content.Report(offer, offer.StoreView ? "_popupBannerView" : "_offerStoreView", "a template", "none");
    });
    CheckIds<OfferTemplateContentTypeConfig>(content, &OfferTemplateContentTypeConfig::MetaUid);
}

static bool CanBeGiven(const Reward& reward)
{
    if (auto* currency = dynamic_cast<const CurrencyReward*>(reward.Item.get()))
        return IsMoney(currency->Type);
    if (auto* crate = dynamic_cast<const CrateReward*>(reward.Item.get()))
        return static_cast<bool>(crate->Crate);
    auto* loot = dynamic_cast<const LootReward*>(reward.Item.get());
    return !loot || CanBeOwned(loot->Loot.DefaultConfig());
}

static void CheckSeason(ContentInspection& content, const BattlePassSeasonConfig& season)
{
    using Slot = BattlePassSeasonConfig::TaskSlot;

    if (season.Stages.empty())
        content.Report(season, "Stages", "at least one stage", "none");
    for (auto& stage : season.Stages)
    {
        const auto member = Format("Stages[{0}]", stage.Index);
        if (stage.Points <= stage.StageStartPoints)
            content.Report(season, member, Format("more points than {0}", stage.StageStartPoints),
                           Format("{0}", stage.Points));
        if (!CanBeGiven(stage.FreeReward) || !CanBeGiven(stage.PremiumReward))
            content.Report(season, member, "rewards that an account can own", "another one");
    }

    if (season.Duration < 1)
        CheckPositive(content, season, "Duration", season.Duration);
    else if (std::ranges::count(season.Slots, Slot::PeriodEnum::None, &Slot::Period) > 0)
        content.Report(season, "Slots", "a period for each slot", "None");
    else if (auto mistake = season.ValidateSlots())
        content.Report(season, "Slots", "slots that cover the season", *mistake);
}

static void CheckBattlePass(ContentInspection& content)
{
    content.ForEach<BattlePassSeasonConfig>([&](BattlePassSeasonConfig& season) { CheckSeason(content, season); });
    content.ForEach<BattlePassTaskConfig>([&](BattlePassTaskConfig& task) {
        CheckPositive(content, task, "_goal", task.Goal);
        if (!task.EventConfig)
            content.Report(task, "_eventConfig", "an event", "none");
    });
    content.ForEach<BattlePassEventConfig>([&](BattlePassEventConfig& event) {
        if (!event.EventData)
            content.Report(event, "EventData", "a kind that -choices lists", std::string(event.InfoMessage()));
    });
    CheckIds<BattlePassTaskConfig>(content, &BattlePassTaskConfig::MetaUid);
}

static void CheckNotifications(ContentInspection& content, const NotificationConfig& config)
{
    for (auto* group : config.AllGroups())
        for (auto& notification : group->Notifications)
        {
            if (!notification)
                content.Report(config, "", "a notification in each entry", "an empty one");
            if (auto* timed = dynamic_cast<const NotificationConfig::SpecificHourNotification*>(notification.get()))
            {
                content.CheckRange(config, "Hour", timed->Hour, 0, 23);
                content.CheckRange(config, "Minute", timed->Minute, 0, 59);
            }
        }
}

static void CheckRateUs(ContentInspection& content, const RateUsConfig& config)
{
    auto& first = config.FirstAppear();
    auto& other = config.OtherAppear();
    const auto least = std::min({float(first.MinimumBattlesPlayed), first.MaxTimeAfterSuccessBattle,
                                 float(first.MinimumBattleCount), other.LowRateSecondAppearAfter,
                                 other.NoRateSecondAppearAfter, other.OtherAppearsAfter, other.AppearFactor});
    if (least < 0)
        content.Report(config, "", "no negative number", Format("{0}", least));
}

static void CheckLocalRules(ContentInspection& content, const LocalMetaRules& rules)
{
    if (!rules.FirstLootBox)
        content.Report(rules, "FirstLootBox", "a crate", "none");
    content.CheckRange(rules, "RivalStartSpread", rules.RivalStartSpread, 0, 10'000);
    content.CheckRange(rules, "RivalPointsPerDay", rules.RivalPointsPerDay.Max, rules.RivalPointsPerDay.Min, 10'000);
    for (std::size_t i = 0; i < rules.Offers.size(); ++i)
    {
        auto& offer = rules.Offers[i];
        const auto member = Format("Offers[{0}]", i);
        CheckPositive(content, rules, member + ".Days", offer.Days);
        if (!offer.Preset || !offer.Preset->Content)
            content.Report(rules, member + ".Preset", "a preset with content", "none");
        for (auto& [element, key] : offer.TextKeys)
            if (offer.Preset && std::ranges::count(offer.Preset->TemplateParams.TextDefs, element,
                                                   &OfferTemplateParams::TextDef::MetaUid) == 0)
                content.Report(rules, member + ".TextKeys", "a text of the preset", element);
        if (!offer.Product || offer.Product.DefaultConfig()->ProductType != StoreProductType::None)
            content.Report(rules, member + ".Product", "a product of type None", "none");
    }
}

static bool AlwaysHolds(const CrateConfig& crate, const AWearableMetaItemConfig& item)
{
    const auto holds = [&](const LootDropTable::DropItemWeightless& drop) {
        auto* loot = dynamic_cast<const ABLootConfig*>(drop.Item.get());
        return loot && *loot && loot->DefaultConfig()->ItemConfig == &item;
    };
    return crate.DropTable && std::ranges::any_of(crate.DropTable.DefaultConfig()->AlwaysDrops(), holds);
}

// The guide has a newcomer put on what was in his first box, and open a league's crate.
static void CheckGuide(ContentInspection& content, const MetaTutorialConfig& guide, const LeagueConfig& ladder)
{
    auto& items = guide.ItemTutorial;
    if (items.IsEnabled && items.Item)
        content.ForEach<LocalMetaRules>([&](LocalMetaRules& rules) {
            if (rules.FirstLootBox && !AlwaysHolds(*rules.FirstLootBox.DefaultConfig(), *items.Item))
                content.Report(guide, "ItemTutorial.Item", "what the first loot box always holds", items.Item->Name());
        });

    if (!guide.LeagueTutorial.IsEnabled || !guide.LeagueTutorial.EnableLeaguePanelScenario)
        return;
    auto& uid = guide.LeagueTutorial.LeagueStageMetaUid;
    const auto stages = ladder.GetLeaguesAsLadder();
    if (std::ranges::none_of(stages, [&](auto& stage) { return stage.second->MetaUid == uid && stage.second->Reward; }))
        content.Report(guide, "LeagueTutorial.LeagueStageMetaUid", "a stage that gives a crate", '"' + uid + '"');
}

static void CheckMetaConfigs(ContentInspection& content)
{
    CheckLists(content);
    CheckCrates(content);
    CheckStore(content);
    CheckBattlePass(content);
    content.ForEach<RewardConfig>([&](RewardConfig& config) { CheckBattleRewards(content, config); });
    content.ForEach<GameConfig>([&](GameConfig& game) {
        if (game.RewardConfig && game.LeagueConfig)
            CheckRewardedLeagues(content, *game.RewardConfig.DefaultConfig(), *game.LeagueConfig.DefaultConfig());
        if (game.MetaTutorialConfig && game.LeagueConfig)
            CheckGuide(content, *game.MetaTutorialConfig.DefaultConfig(), *game.LeagueConfig.DefaultConfig());
    });
    content.ForEach<NotificationConfig>([&](NotificationConfig& config) { CheckNotifications(content, config); });
    content.ForEach<RateUsConfig>([&](RateUsConfig& config) { CheckRateUs(content, config); });
    content.ForEach<LocalMetaRules>([&](LocalMetaRules& rules) { CheckLocalRules(content, rules); });
}

void AddMetaChecks() { Lib::Engine::ContentChecks::Add("crates, store and battle pass", &CheckMetaConfigs); }

}
