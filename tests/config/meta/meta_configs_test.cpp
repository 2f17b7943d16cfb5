#include "battle/foundation/model/level_up_calculator.h"
#include "config/app_settings/app_settings.h"
#include "config/app_settings/dev_meta_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_configs.h"
#include "config/meta/ad_configs.h"
#include "config/meta/battle_pass_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/crates_config.h"
#include "config/meta/currency_icon_config.h"
#include "config/meta/local_meta_rules.h"
#include "config/meta/notification_config.h"
#include "config/meta/offers_config.h"
#include "config/meta/rate_us_config.h"
#include "config/meta/reward_config.h"
#include "config/meta/store_config.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_build.h"
#include "engine/base/process.h"
#include "engine/render/sprite.h"
#include "engine_support/localization/localization_config.h"
#include "engine_support/localization/localization_manager.h"
#include "tests/support/data_folder.h"
#include "tests/support/game_content_test.h"

// rows name only what matters to them
#pragma clang diagnostic ignored "-Wmissing-designated-field-initializers"

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Configs;
using Lib::Localization::LocalizationManager;
using Mechanic::Store::Model::CurrencyType;

class MetaConfigs : public GameContentTest
{
protected:
    MetaConfigs()
    {
        auto languages = Catalogue::Load<Lib::Localization::LocalizationConfig>("LocalizationConfig");
        languages.WaitForCompletion();
        LocalizationManager::Instance().SetConfig(*languages.Result());
    }

    ~MetaConfigs() override { LocalizationManager::SetInstance(nullptr); }

    const GameConfig& _game = GameConfigProvider::Instance().GetGameConfig();
    const BattlePassSeasonConfig& _season = *_game.BattlePassConfig->Seasons.at(0);
};

TEST_F(MetaConfigs, RewardsHaveTheirIdsAndLooks)
{
    struct
    {
        const char *Id, *Table, *Title;
        std::uint32_t Amount;
    } cases[] = {
        {"stage_1", "generated_Soft_100", "", 100},
        {"stage_1_prem", "generated_Hard_20", "", 20},
        {"stage_2", "bronze_crate_table", "crate.bronze.name", 0},
        {"stage_5", "generated_singleItem_iron_helmet", "item.iron_helmet.name", 0},
    };
    for (auto& c : cases)
    {
        auto& reward = *_season.FindRewardByMetaUid(c.Id);
        EXPECT_EQ(std::tuple(reward.Item->DropTableMetaUid(), reward.Title(), reward.Amount()),
                  std::tuple(c.Table, c.Title, c.Amount));
    }
    EXPECT_FALSE(_season.FindRewardByMetaUid("stage_31"));
    EXPECT_EQ(_game.CratesConfig->GetConfigByDropTableMetaUid("bronze_crate_table")->MetaUid, "bronze_crate");
    EXPECT_EQ(_game.AdPlacementsConfig->GetConfigByMetaUid("store_soft")->IsCurrencyOnly(), 50);
    EXPECT_FALSE(_game.AdPlacementsConfig->GetConfigByMetaUid("store_item")->IsCurrencyOnly());

    for (auto [points, index] : {std::pair{0, 0}, {79, 0}, {80, 1}, {2399, 29}, {5000, 29}, {-5, 29}})
        EXPECT_EQ(_season.GetCurrentStage(points)->Index, index) << points;

    for (auto [amount, icon] :
         {std::pair{0u, "gold_small"}, {500, "gold_small"}, {501, "gold_medium"}, {9000, "gold_large"}})
        EXPECT_EQ(_game.CurrencyIconConfig->GetIcon(CurrencyType::Soft, amount)->Name(), icon) << amount;
    EXPECT_THROW(_game.CurrencyIconConfig->GetIcon(CurrencyType::Real, 1), InvalidOperationError);

    EXPECT_EQ(_game.Offers->GetOfferConfigByMetaUid("unknown"), _game.Offers->DefaultOffer);
    EXPECT_TRUE(_game.Offers->GetTemplateContentTypeByMetaUid("tokens"));
    EXPECT_FALSE(_game.Offers->GetTemplateContentTypeByMetaUid("unknown"));
    EXPECT_EQ(_game.StoreConfig->GetByMetaUid("pass")->GetLocalizedPrice(), "USD 4.99");
}

TEST_F(MetaConfigs, HintsAreChosenByFlagsAndColoured)
{
    const std::pair<KeyDescription, const char*> values[] = {
        {{.Value = "3"}, "<color=white>3</color>"},
        {{.KeyType = "[ITEM2]", .Value = "{{crate.gold.name}}"}, "Gold Crate"},
        {{.IsGrade = true, .Grade = "{{item_stat.grade.color_adjective.4}}"},
         "<uppercase><color=#B050E0>legendary</color></uppercase>"},
        {{.IsGrade = true, .Grade = "fine"}, "<uppercase>fine</uppercase>"},
    };
    LocalizationManager::Instance().SetCurrentLanguage(SystemLanguage::English);
    for (auto& [key, text] : values)
        EXPECT_EQ(key.GetValue(), text);

    const HintsDescriptionForFlag hints[] = {{.Flag = ""}, {.Flag = "F"}, {.Flag = "G"}};
    const std::pair<std::vector<std::string>, const char*> choices[] = {
        {{"Go"}, "G"}, {{"Go", "Far"}, "F"}, {{"aF"}, ""}};
    for (auto& [flags, chosen] : choices)
        EXPECT_EQ(ChooseHints(hints, flags)->Flag, chosen);
}

TEST_F(MetaConfigs, ARatingIsAskedForAtGoodMoments)
{
    struct Statistics : IRateUsStatistics
    {
        Facts Known;
        Facts GetRateUsFacts() const override { return Known; }
        void ForgetRareItem() override { Known.HadRareItem = false; }
    };
    using enum RateUsTriggerStates;
    auto ago = [](double hours) { return (DateTime::UtcNow() - TimeSpan::FromHours(hours)).ToUnixSeconds(); };
    constexpr const char *Result = "BattleMatchRewardOfferedBonus", *Box = "MetaLootBox";
    const std::pair<IRateUsStatistics::Facts, RateUsTriggerStates> cases[] = {
        {{.BattlesPlayed = 2, .LastPlace = 3, .PreviousScreen = Result}, None},
        {{.BattlesPlayed = 3, .LastPlace = 3, .PreviousScreen = Result}, AutoBattleWin},
        {{.BattlesPlayed = 3, .LastPlace = 4, .PreviousScreen = Result}, None},
        {{.BattlesPlayed = 3, .PreviousScreen = Box, .HadRareItem = true}, AutoRareDrop},
        {{.LastRating = 4, .BattlesPlayed = 30, .PreviousScreen = Box, .HadRareItem = true}, None},
        {{.BattlesPlayed = 3, .LastPlace = 1, .LastBattleFinishedAt = ago(0.5), .LastScreen = "BeforeMain"},
         AutoIn1Hour},
        {{.BattlesPlayed = 3, .LastPlace = 1, .LastBattleFinishedAt = ago(1.5), .LastScreen = "BeforeMain"}, None},
        {{.BattlesPlayed = 10}, Auto10Battles},
        {{.TimesShown = 1, .LastShownAt = ago(4 * 24), .LastPlace = 1, .PreviousScreen = Result}, AutoBattleWin},
        {{.TimesShown = 1, .LastShownAt = ago(4 * 24), .LastRating = 2, .LastPlace = 1, .PreviousScreen = Result},
         None},
        {{.TimesShown = 2, .LastShownAt = ago(20 * 24), .LastPlace = 1, .PreviousScreen = Result}, None},
        {{.TimesShown = 2, .LastShownAt = ago(31 * 24), .PreviousScreen = Box, .HadRareItem = true}, AutoRareDrop},
        {{.TimesShown = 2, .LastShownAt = ago(31 * 24), .BattlesPlayed = 30}, None},
    };
    for (auto& c : cases)
    {
        Statistics statistics;
        statistics.Known = c.first;
        EXPECT_EQ(_game.RateUsConfig->IsConditionSucceed(statistics), c.second) << &c - cases;
        EXPECT_FALSE(statistics.Known.HadRareItem);
    }
}

TEST_F(MetaConfigs, OnlyADevelopersRunHasAMetaServerOfItsOwn)
{
    using App::Settings::AppSettings;
    using App::Settings::DevMetaConfig;
    DataFolder folder;
    const auto before = Platform();

    SetPlatform(PlatformKind::Developer);
    EXPECT_FALSE(DevMetaConfig::TrySave("  ", 80));
    EXPECT_FALSE(DevMetaConfig::TrySave("10.0.0.7", 65535));
    EXPECT_TRUE(DevMetaConfig::TrySave("10.0.0.7", 65534));
    auto [ip, port] = AppSettings::GetMetaServerCredentials();
    EXPECT_EQ(std::tuple(ip, port), std::tuple("10.0.0.7", 65534u));

    SetPlatform(PlatformKind::Phone);
    EXPECT_FALSE(DevMetaConfig::Load());
    SetPlatform(PlatformKind::Developer);
    DevMetaConfig::Delete();
    EXPECT_FALSE(DevMetaConfig::Load());
    SetPlatform(before);
}

TEST(RewardConfig, EntriesTileThePlaces)
{
    std::vector<RewardConfig::PointsForPlace> points{{5, 0, 50}, {2, 0, 20}, {10, 0, 100}};
    RewardConfig::ValidatePoints(points);
    RewardConfig config;
    config.Rewards.push_back({1, {}, {{"gold", points}}});
    for (auto [place, expected] : {std::pair{1, 20}, {4, 20}, {5, 50}, {9, 50}, {10, 100}, {60, 100}})
        EXPECT_EQ(config.GetLeaguePoints(1, "gold", place), expected) << place;
    EXPECT_THROW(config.GetLeaguePoints(1, "gold", 61), InvalidOperationError);
}

TEST(NotificationConfig, TimesFollowFromTheReference)
{
    const DateTime reference(2024, 2, 28, 23, 30, 0);
    EXPECT_EQ(NotificationConfig::TimeIntervalNotification().CalculateTime(reference).ToString(),
              "2024-02-29 00:30:00");
    EXPECT_EQ(NotificationConfig::SpecificHourNotification().CalculateTime(reference).ToString(),
              "2024-02-29 12:00:00");
}

TEST(LevelUpCalculator, WalksTheLevelsAndFloorsTheFeeOnce)
{
    using Mechanic::Inventory::Impl::Client::LevelUpCalculator;
    using Item = Mechanic::Inventory::Model::MetaInventoryItem;
    const LevelUpCalculator::Settings settings{0.5f, 0.125f, {{ItemSlot::Head, 2.0f}}, {{1, 3}}};
    HeadItemConfig cap;
    cap.ExperienceRequirementPerLevel = {102, 200};
    cap.ExperienceValue = 10;

    struct
    {
        std::uint16_t Grade;
        std::vector<Item> Components;
        int Experience, LeftOver;
        LevelUpCalculator::Result Expected; // fee, experience, level, left over, extracted
    } cases[] = {
        {1, {}, 0, 152, {63, 50, 2, 0, 0}},  // 25.5 + 37.5
        {1, {}, 0, 102, {25, 102, 1, 0, 0}}, // a full bar is no new level
        {1, {}, 0, 400, {175, 0, 3, 98, 0}}, // the surplus is free
        {2, {}, 0, 152, {38, 50, 2, 0, 0}},  // outside the table
        {1, {}, 100, 10, {6, 8, 2, 0, 0}},
        {1, {{&cap, 2, 5}, {&cap, 1, 1}, {nullptr}}, 0, 0, {18, 74, 1, 0, 74}}, // 63.5 + 10.5
    };
    for (auto& c : cases)
    {
        cap.Grade = c.Grade;
        EXPECT_EQ(LevelUpCalculator(settings).Calculate({&cap, 1, c.Experience}, c.Components, c.LeftOver), c.Expected)
            << &c - cases;
    }
}

TEST(MetaChecks, NameWhatNoAccountCanGet)
{
    Preload::AddTypes<>();
    auto season = [](std::string stages, std::string slots) {
        return R"("$type": "BattlePassSeasonConfig", "Duration": 30, "Stages": [)" + stages + R"(], "Slots": [)" +
               slots + "]";
    };
    const std::string stage = R"({ "Points": 9 })",
                      slot = R"({ "MetaUid": "a", "Period": "Season", "_tasks": [null] })";
    const std::pair<std::string, const char*> cases[] = {
        {season("", slot), "Stages: expected at least one stage, found none"},
        {season(stage + "," + stage, slot), "Stages[1]: expected more points than 9, found 9"},
        {season(R"({ "Points": 9, "FreeReward": { "Item": { "$type": "CurrencyReward", "Type": "Real" } } })", slot),
         "Stages[0]: expected rewards that an account can own"},
        {season(stage, ""), "At least one slot is required"},
        {season(stage, slot + "," + slot), "Duplicate id: a"},
        {season(stage, R"({ "Period": "None" })"), "expected a period for each slot"},
        {season(stage, R"({ "MetaUid": "a", "Period": "Week", "_tasks": [null, null, null, null] })"),
         "Slot a has 4 tasks but needs 5 to cover full season duration!"},
        {R"("$type": "CratesConfig", "$nested": { "Tin": { "$type": "CrateConfig" } })",
         "_allCrates: expected an entry for Tin"},
        {R"("$type": "ItemsConfig", "$nested": { "Cap": { "$type": "HeadItemConfig" } })",
         "_headItems: expected an entry for Cap"},
        {R"("$type": "CratesConfig", "_allCrates": [":Tin"], "$nested": { "Tin": { "$type": "CrateConfig", "DropTable": ":Drop" },
            "Drop": { "$type": "LootDropTable", "_groups": [[{ "Weight": 1, "Item": ":Lying" }]] },
            "Lying": { "$type": "LootConfig", "_itemConfig": ":Ring" }, "Ring": { "$type": "RingItemConfig", "_levels": [{}] } })",
         "DropTable: expected loot that an account can own, found Lying"},
        {R"("$type": "AdMegacrateConfig", "_impressionsRequired": 1)",
         "_impressionsRequired: expected 2 to 100, found 1"},
        {R"("$type": "StoreProductConfig", "ProductType": "Crate")", "CrateConfig: expected a crate, found none"},
        {R"("$type": "RewardConfig")", "expected loot points for squads of 2"},
    };
    for (auto& [members, fault] : cases)
    {
        MemoryFolder source({{"Preloaded/New.asset", "{" + members + "}"}}), build;
        const auto faults = BuildContent(source, build).Faults;
        EXPECT_TRUE(std::ranges::any_of(faults, [&](auto& found) { return found.contains(fault); }))
            << fault << " in " << testing::PrintToString(faults);
    }
}
