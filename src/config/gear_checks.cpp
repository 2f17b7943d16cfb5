#include "config/content_checks.h"

#include "battle/actors/monster_config.h"
#include "battle/stats/stat_table.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/start_classes_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "config/items/items_config.h"
#include "engine/assets/content_checks.h"
#include "engine_support/scene/ab_parsing.h"

#include <algorithm>
#include <array>
#include <map>

namespace Mechanic
{

using namespace Lib::Engine;
using namespace Battle::Impl::Shared::Configs;

namespace
{

// A stat between 0 and 0 is 0, whatever it should be.
void CheckPlayerStats(ContentInspection& content)
{
    content.ForEach<GameConfig>([&](GameConfig& config) {
        const auto min = config.PlayerConfig.Stats.Min(), max = config.PlayerConfig.Stats.Max();
        for (auto& row : Battle::Impl::Shared::Component::Stats::StatTable())
            std::visit(
                [&](auto number) {
                    if (min.*number > max.*number)
                        content.Report(config, "PlayerConfig.Stats",
                                       Format("a minimum of {0} of at most {1}", row.Stat, max.*number),
                                       Format("{0}", min.*number));
                },
                row.Number);
        if (min.HealthCap < 1)
            content.Report(config, "PlayerConfig.Stats.Min.HealthCap", "at least 1", Format("{0}", min.HealthCap));
    });
}

// Only what bonuses make of a stat is cut to its limits: 5 for 5 % would strike critically each time.
void CheckFighter(ContentInspection& content, const Asset& owner, const std::string& member, const StatValues& base,
                  const StatValues& min, const StatValues& max)
{
    for (auto& row : Battle::Impl::Shared::Component::Stats::StatTable())
        std::visit(
            [&](auto number) {
                if (base.*number < min.*number || base.*number > max.*number)
                    content.Report(owner, member, Format("{0} from {1} to {2}", row.Stat, min.*number, max.*number),
                                   Format("{0}", base.*number));
            },
            row.Number);
}

// What is worth more than the stat can ever be was meant as a percentage.
void CheckBonus(ContentInspection& content, const Asset& item, const std::string& member, const StatsModifier& bonus,
                const PlayerStats& stats)
{
    for (auto& row : Battle::Impl::Shared::Component::Stats::StatTable())
        std::visit(
            [&](auto number) {
                const auto modifier = bonus.GetStatModifier(row.Stat);
                const auto value = modifier.Absolute + modifier.Factor * float(stats.BaseValues.*number);
                if (value > float(stats.MaxValues.*number))
                    content.Report(item, member, Format("{0} up to {1}", row.Stat, stats.MaxValues.*number),
                                   Format("{0}", value));
            },
            row.Number);
}

void CheckStats(ContentInspection& content)
{
    content.ForEach<Actor::MonsterConfig>([&](auto& monster) {
        CheckFighter(content, monster, "Stats", monster.Stats, monster.Stats.Min(), monster.Stats.Max());
    });
    content.ForEach<GameConfig>([&](GameConfig& game) {
        if (ABParsing::GetABFlag(game))
            return;
        auto& players = game.PlayerConfig.Stats;
        content.ForEach<PlayerClassConfig>([&](PlayerClassConfig& config) {
            for (std::size_t i = 0; i < config.StatsPerLevel.size(); ++i)
                CheckFighter(content, config, Format("_statsPerLevel[{0}]", i), config.StatsPerLevel[i],
                             players.MinValues, players.MaxValues);
        });
        content.ForEach<AWearableMetaItemConfig>([&](AWearableMetaItemConfig& item) {
            for (std::size_t i = 0; i < item.Levels.size(); ++i)
                CheckBonus(content, item, Format("_levels[{0}]", i), item.Levels[i], players);
        });
    });
}

void CheckClasses(ContentInspection& content)
{
    content.ForEach<PlayerClassConfig>([&](PlayerClassConfig& config) {
        const auto skills = std::ranges::count_if(config.Skills, [](auto& skill) { return bool(skill); });
        if (config.Skills.size() != 3 || skills != 3)
            content.Report(config, "_skills", "three cards", Format("{0}", skills));
        if (config.StatsPerLevel.empty())
            content.Report(config, "_statsPerLevel", "at least one level", "none");
    });
    content.ForEach<StartClassesConfig>([&](StartClassesConfig& config) {
        auto isFull = [](auto* kit) {
            return !kit->PlayerClasses.empty() && kit->HeadItemConfig && kit->BodyItemConfig && kit->LegsItemConfig;
        };
        if (!std::ranges::all_of(std::array{&config.MeleeClass, &config.MageClass, &config.RangeClass}, isFull))
            content.Report(config, "", "three kits with a class and items for head, body and legs", "less");
    });
}

template <class TModel>
void CheckModels(ContentInspection& content)
{
    content.ForEach<TModel>([&](TModel& model) {
        if (!model.FemaleAttachmentReference.HasKey() || !model.MaleAttachmentReference.HasKey() ||
            !model.MenuFemaleAttachmentReference.HasKey() || !model.MenuMaleAttachmentReference.HasKey())
            content.Report(model, "", "all four attachment references", "less");
    });
}

void CheckItems(ContentInspection& content)
{
    content.ForEach<ItemsConfig>([&](ItemsConfig& config) {
        auto checkKind = [&](const char* kind, const auto& defaultItem, const auto& items) {
            if (!defaultItem)
                content.Report(config, Format("Default{0}Item", kind), "an item", "none");
            for (auto& item : items)
                if (auto* found = item.DefaultConfig(); found && found->Grade >= config.GradeColor.size())
                    content.Report(*found, "_grade", "one that has a colour", Format("{0}", found->Grade));
        };
        checkKind("Head", config.DefaultHeadItem, config.HeadItems);
        checkKind("Body", config.DefaultBodyItem, config.BodyItems);
        checkKind("Legs", config.DefaultLegsItem, config.LegsItems);
        checkKind("Weapon", config.DefaultWeaponItem, config.WeaponsItems);
        checkKind("Ring", config.DefaultRingItem, config.RingsItems);
        checkKind("Wings", config.DefaultWingsItem, config.WingsItems);
    });
    content.ForEach<AWearableMetaItemConfig>([&](AWearableMetaItemConfig& item) {
        if (item.Levels.empty())
            content.Report(item, "_levels", "at least one level", "none");
    });
    CheckModels<HeadItemModelConfig>(content);
    CheckModels<BodyItemModelConfig>(content);
    CheckModels<LegsItemModelConfig>(content);
}

// The meta server knows configs by them. Variants have that of their default.
template <class TConfig>
void CheckMetaUids(ContentInspection& content)
{
    std::map<std::string, std::string> owners;
    content.ForEach<TConfig>([&](TConfig& config) {
        if (config.MetaUid.empty() || ABParsing::GetABFlag(config))
            return;
        auto [owner, isNew] = owners.emplace(config.MetaUid, config.Name());
        if (!isNew)
            content.Report(config, "_metaUid", "an id of its own", config.MetaUid + " as " + owner->second);
    });
}

}

void AddGearChecks()
{
    ContentChecks::Add("player stats", &CheckPlayerStats);
    ContentChecks::Add("stats", &CheckStats);
    ContentChecks::Add("classes", &CheckClasses);
    ContentChecks::Add("items", &CheckItems);
    ContentChecks::Add("meta ids", [](ContentInspection& content) {
        CheckMetaUids<AWearableMetaItemConfig>(content);
        CheckMetaUids<AItemModelConfigBase>(content);
        CheckMetaUids<ItemColorConfig>(content);
        CheckMetaUids<PlayerClassConfig>(content);
    });
}

}
