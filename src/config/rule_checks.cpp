#include "config/content_checks.h"

#include "battle/actors/actor_category_spawn_config.h"
#include "battle/actors/actor_config.h"
#include "config/abilities/ability_config.h"
#include "config/battle_rules/bots_bank_config.h"
#include "config/battle_rules/floating_text_config.h"
#include "config/battle_rules/name_dictionary_config.h"
#include "config/battle_rules/team_config.h"
#include "config/battle_rules/tutorial_config.h"
#include "config/game_config/game_config.h"
#include "config/loot/loot_drop_table.h"
#include "config/meta/crate_config.h"
#include "config/meta/league_config.h"
#include "config/meta/micro_league_config.h"
#include "engine/assets/content_checks.h"
#include "engine/base/format.h"

#include <set>

namespace Mechanic
{

using namespace Battle::Impl::Shared::Configs;
using Lib::Engine::ContentInspection;
using Lib::Engine::Format;

// Empty for a sound one.
static std::string_view MistakeOf(const CrateConfig* crate)
{
    if (!crate)
        return "Crate is required!";
    if (crate->Type == CrateType::Class)
    {
        auto* table = crate->DropTable.DefaultConfig();
        if (!table || table->AlwaysDrops().size() != 1 || !table->Groups().empty())
            return "In Class crate there must be only one Always Drop and there are must be zero Groups!";
        if (!dynamic_cast<ABPlayerClassConfig*>(table->AlwaysDrops().front().Item.get()))
            return "In Class crate AlwaysDrops must contain only one object of type PlayerClassConfig.";
    }
    return crate->MetaUid.empty() ? "Product must have a valid Meta Uid!" : "";
}

static void CheckStage(ContentInspection& content, const LeagueConfig& ladder, const std::string& member,
                       const LeagueConfig::Stage& stage)
{
    if (stage.RewardType != Store::Model::StoreProductType::Crate)
        return;
    if (auto mistake = MistakeOf(stage.Reward.DefaultConfig()); !mistake.empty())
        content.Report(ladder, member + ".Reward", "a crate that can be given", std::string(mistake));
}

static void CheckPlaces(ContentInspection& content, const LeagueConfig& ladder, const std::string& member,
                        const LeagueConfig::PlaceInterval& interval)
{
    constexpr int places = LeagueConfig::League::NUM_PLACES;
    auto report = [&](std::string mistake) {
        content.Report(ladder, member, Format("places within 1 to {0}", places), std::move(mistake));
    };
    if (interval.To < interval.From)
        report("From cannot be greater than To.");
    else if (interval.From == 0)
        report("From cannot be less than 1.");
    else if (interval.To > places)
        report(Format("To cannot be greater than {0}", places));
}

static void CheckLadder(ContentInspection& content, const LeagueConfig& ladder)
{
    std::set<std::string_view> ids;
    for (auto [league, stage] : ladder.GetLeaguesAsLadder())
    {
        if (ids.empty() && stage->PointsRequired > 0)
            content.Report(ladder, "Leagues", "a first stage that needs no points",
                           std::to_string(stage->PointsRequired));
        if (!ids.insert(stage->MetaUid).second)
            content.Report(ladder, "Leagues", "each stage's id once", Format("\"{0}\" again", stage->MetaUid));
    }
    for (std::size_t i = 0; i < ladder.Leagues.size(); ++i)
    {
        auto& league = ladder.Leagues[i];
        for (std::size_t j = 0; j < league.Stages.size(); ++j)
            CheckStage(content, ladder, Format("Leagues[{0}].Stages[{1}]", i, j), league.Stages[j]);
        for (std::size_t j = 0; j < league.RewardPerPlaceIntervals.size(); ++j)
            CheckPlaces(content, ladder, Format("Leagues[{0}].RewardPerPlaceIntervals[{1}]", i, j),
                        league.RewardPerPlaceIntervals[j]);
    }
}

static void CheckRewards(ContentInspection& content, const MicroLeagueConfig& league)
{
    auto report = [&](std::string mistake) {
        content.Report(league, "Rewards", "ascending intervals that do not overlap", std::move(mistake));
    };
    auto& rewards = league.Rewards;
    for (auto& interval : rewards)
        if (interval.To < interval.From)
            return report(Format("Interval #{0} is wrong", interval.ToString()));
    for (std::size_t i = 1; i < rewards.size(); ++i)
        if (rewards[i - 1].To >= rewards[i].From)
            return report(Format("Intervals {0} and {1} are intersects or in wrong order", rewards[i - 1].ToString(),
                                 rewards[i].ToString()));
}

// All dictionaries together need a word of each kind.
static void CheckNames(ContentInspection& content)
{
    const NameDictionaryConfig* last = nullptr;
    bool hasAdjectives = false, hasNouns = false;
    content.ForEach<NameDictionaryConfig>([&](NameDictionaryConfig& names) {
        last = &names;
        hasAdjectives |= !names.GetAdjectives().empty();
        hasNouns |= !names.GetNouns().empty();
    });
    if (last && !hasAdjectives)
        content.Report(*last, "Adjectives", "at least one word", "none");
    if (last && !hasNouns)
        content.Report(*last, "Nouns", "at least one word", "none");
}

static void CheckFigures(ContentInspection& content)
{
    content.ForEach<GameConfig>([&](GameConfig& config) {
        auto& general = config.GeneralConfig;
        content.CheckRange(config, "GeneralConfig.MaxLODFPSDropRatio", general.MaxLODFPSDropRatio, 0, 1);
        content.CheckRange(config, "GeneralConfig.FixedTimestep", general.FixedTimestep, 0.01f, 1);
        content.CheckRange(config, "GeneralConfig.MaximumAllowedTimestep", general.MaximumAllowedTimestep, 0.01f, 1);
    });
    content.ForEach<Actor::ActorConfig>(
        [&](auto& actor) { content.CheckRange(actor, "LootDelay", actor.LootDelay, 0, 5); });
    content.ForEach<Actor::ActorCategorySpawnConfig>(
        [&](auto& category) { content.CheckRange(category, "_probability", category.Probability, 0, 1); });
    content.ForEach<FloatingTextConfig>(
        [&](auto& text) { content.CheckRange(text, "Duration", text.Duration, 0.01f, 10); });
    content.ForEach<TutorialConfig>(
        [&](auto& tutorial) { content.CheckRange(tutorial, "MinHealthValue", tutorial.MinHealthValue, 0.01f, 1); });
    content.ForEach<AbilityConfig>([&](auto& ability) {
        content.CheckRange(ability, "CastingSpoilerVisual.Edge", ability.CastingSpoilerVisual.Edge, 0, 1);
        content.CheckRange(ability, "CastingSpoilerVisual.EdgeWide", ability.CastingSpoilerVisual.EdgeWide, 0, 1);
    });
}

static void CheckRules(ContentInspection& content)
{
    content.ForEach<LeagueConfig>([&](LeagueConfig& ladder) { CheckLadder(content, ladder); });
    content.ForEach<MicroLeagueConfig>([&](MicroLeagueConfig& league) { CheckRewards(content, league); });
    CheckNames(content);
    content.ForEach<App::Settings::Resource::TeamConfig>([&](App::Settings::Resource::TeamConfig& team) {
        if (team.TeammateColors.empty())
            content.Report(team, "_teammateColors", "at least one colour", "none");
    });
    content.ForEach<BotsBankConfig>([&](BotsBankConfig& bank) {
        if (bank.BotBank.empty())
            content.Report(bank, "BotBank", "at least one bot generator", "none");
        for (std::size_t i = 0; i < bank.BotBank.size(); ++i)
            if (!bank.BotBank[i].BotGeneratorConfig)
                content.Report(bank, Format("BotBank[{0}].BotGeneratorConfig", i), "a bot generator", "none");
    });
}

void AddRuleChecks()
{
    Lib::Engine::ContentChecks::Add("battle rules and leagues", &CheckRules);
    Lib::Engine::ContentChecks::Add("figures", &CheckFigures);
}

}
