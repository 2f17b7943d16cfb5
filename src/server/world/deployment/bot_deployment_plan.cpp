/*
 * Decides in one go which bots a battle gets, before any of them is spawned. PlanBotDeployments
 * walks the scenario's strategies, draws an offer from the bank for each bot, and has PlanBot turn
 * it into a complete record with equipment, profile, team and time. The bots are registered with
 * the team provider along the way, so planning changes the teams and must not be repeated for the
 * same battle. The finished list is ordered by time.
 */
#include "server/world/deployment/bot_deployment_plan.h"

#include "battle/foundation/factory/inventory_helper.h"
#include "config/app_settings/app_settings.h"
#include "config/battle_rules/bots_bank_config.h"
#include "config/battle_rules/name_dictionary_config.h"
#include "config/bots/bot_config.h"
#include "config/bots/bot_generator_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_drop_table.h"
#include "config/scenarios/scenario_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "server/world/team_id_provider.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Mechanic::Battle::Impl::Server
{

using namespace Shared::Configs;
using Lib::Engine::Deref;
using Lib::Engine::Random;
using Shared::InventoryHelper;

static const GameConfig& Game() { return GameConfigProvider::Instance().GetGameConfig(); }

BotGenerator::BotGenerator(double averagePlayerMmr, const BotsBankConfig& bank)
    : _averagePlayerMmr(averagePlayerMmr),
      _botsBankConfig(bank),
      _random(Random::Int(0, std::numeric_limits<std::int32_t>::max()))
{}

double BotGenerator::GetTargetPoints()
{
    double side = _random.Next(0, 2) == 0 ? -1 : 1;
    // The draw lies between 0 and 1, so a factor above 1 pulls it towards 0 and the result towards
    // the average. With an average of 1000, a variation of 0.2, a factor of 2 and a draw of 0.5,
    // the distance is 0.25 and the result 950 or 1050.
    double distance = std::pow(_random.NextDouble(), double(_botsBankConfig.BotHonorCurveFactor()));
    return _averagePlayerMmr * (1 + side * distance * _botsBankConfig.BotHonorVariation());
}

const BotBankElement& BotGenerator::GetNearestBotGenerator()
{
    return _botsBankConfig.GetNearestBotGenerator(GetTargetPoints());
}

const IBaseStats& BotDeploymentRecord::BaseStats() const
{
    // A class without a config has no stats by level, so the general player stats stand in.
    if (auto* playerClass = Class.Config())
        return playerClass->GetStatsForLevel(Class.Level);
    return Game().PlayerConfig.Stats;
}

static Profile::Model::CharacterProfile CreateRandomCharacterProfile()
{
    using enum Model::BattleViewType::PlayerType;
    return {RandomNameProvider::Instance().GetRandomName(), Random::Float() > 0.5f ? PlayerMale : PlayerFemale};
}

static void Equip(BotDeploymentRecord& bot, const BotGeneratorConfig& generator)
{
    auto& config = *generator.BotConfig;
    // The class comes first, because both the items and the skills are chosen for it.
    bot.Class = InventoryHelper::GetRandomClass(*config.PlayerClass);

    auto& playerClass = Deref(bot.Class.Config());
    // Items are random if the bot's config names an armor or the app setting asks for it;
    // otherwise the class's defaults are used.
    bot.EquippedItems = config.Armor || App::Settings::AppSettings::IsRandomArmorInventory()
                            ? InventoryHelper::GetRandomEquippedItems(playerClass, generator.EquipmentLevels,
                                                                      config.Armor.Config(), nullptr)
                            : InventoryHelper::GetDefaultEquippedItems(playerClass);
    bot.Skills = InventoryHelper::GetAlbumByClass(playerClass);
}

static BotDeploymentRecord PlanBot(const BotSpawnStrategy& entry, const BotBankElement& offer,
                                   Teams::TeamIdProvider& teams)
{
    auto& generator = Deref(entry.IgnoreBotBankConfig ? entry.BotGeneratorConfig : offer.BotGeneratorConfig);

    BotDeploymentRecord bot;
    bot.Strategy = entry.DeploymentStrategy;
    bot.BotGeneratorConfig = &generator;
    bot.FamePoints = offer.FamePoint;
    bot.BotGuid = Lib::Engine::Guid::New();
    Equip(bot, generator);
    bot.Profile = CreateRandomCharacterProfile();

    // Registration must precede the team queries below, and it needs the guid, name and class,
    // which is why the bot is equipped and named before.
    teams.RegisterBot(bot.BotGuid, bot.Profile.Name, *bot.Class.Config());
    bot.TeamId = teams.GetTeamId(bot.BotGuid);
    bot.BotInHumanTeam = teams.DoesTeamContainHuman(bot.TeamId);

    // A follower uses the teammates' range even if its generator overrides the time; the override
    // counts for leaders alone.
    auto& times = teams.GetBotsTeamLeader(bot.TeamId) != bot.BotGuid ? entry.SpawnTimeRangeTeammatesAfterLeader
                  : generator.OverrideTimeToExitAstral               ? generator.SpawnTimeRange
                                                                     : entry.SpawnTimeRange;
    bot.Time = times.RandomInRange();
    return bot;
}

// The amount caps the sum over all strategies, in their order: strategies of 3 and 4 bots with an
// amount of 5 give 3 and 2, with an amount of 10 they give 7. The closing loop is an insertion
// sort, where upper_bound places a bot behind those of equal time. A follower's time is relative
// to his leader, so in teams this order is not the order of arrival.
std::vector<BotDeploymentRecord> PlanBotDeployments(const ScenarioConfig& scenario, Teams::TeamIdProvider& teams,
                                                    std::int32_t botAmount, float averagePlayerMmr,
                                                    const App::Client::Shared::ABTesting::FeatureSwitcher& features)
{
    auto& bank = *Game().BotsBankConfig;
    // An empty bank matters only if bots are wanted; with an amount of 0 the plan comes out empty
    // without an error.
    if (botAmount > 0 && bank.BotBank.empty())
    {
        Lib::Engine::Logging::DebugLogger::LogError("BotDeploymentProvider", "The bots bank is empty: no bots come.");
        return {};
    }

    BotGenerator generator(averagePlayerMmr, bank);
    std::vector<BotDeploymentRecord> plan;
    for (auto* entry : scenario.BotSpawnStrategies)
        for (std::uint32_t i = 0; i < Deref(entry).Amount && std::ssize(plan) < botAmount; ++i)
            plan.push_back(PlanBot(*entry, generator.GetNearestBotGenerator(), teams));

    // Overrides the strategy of every planned bot, whatever its entry in the scenario says.
    if (features.SlowerGameplayEnabled())
        for (auto& bot : plan)
            bot.Strategy = DeploymentStrategy::RoundRobin;

    // by time; equal ones keep their order
    for (auto bot = plan.begin(); bot != plan.end(); ++bot)
        std::rotate(std::ranges::upper_bound(plan.begin(), bot, bot->Time, {}, &BotDeploymentRecord::Time), bot,
                    bot + 1);
    return plan;
}

}
