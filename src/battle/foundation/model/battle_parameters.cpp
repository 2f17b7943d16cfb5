/*
 * Answers what a battle needs to know about its mode, scenario, death zone and bots, from the game
 * config and the players added so far. Players come in through AddPlayerData, and the averages are
 * worked out anew at each call, so the scenario can still change until the last player is in. The
 * config reference taken in the constructor serves every lookup here but the one for the death
 * zone.
 */
#include "battle/foundation/model/battle_parameters.h"

#include "battle/foundation/model/player_data.h"
#include "config/app_settings/app_settings.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/meta/league_config.h"
#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/checked.h"
#include "engine/base/numbers.h"

namespace Mechanic::Battle::Model
{

using Impl::Shared::Configs::GameConfigProvider;
using Lib::Engine::Deref;

BattleParameters::BattleParameters(std::string id, std::string scenarioId, std::int32_t squadCapacity,
                                   std::vector<std::string> flags)
    : IBattleParams(std::move(id), std::move(flags)),
      _gameConfig(GameConfigProvider::Instance().GetGameConfig()),
      _scenarioId(std::move(scenarioId)),
      _squadCapacity(squadCapacity)
{}

float BattleParameters::TimeToAutoDeploy() const { return _gameConfig.GeneralConfig.AutoDeployTime; }

const Impl::Shared::Configs::GameModeConfig& BattleParameters::GetGameMode() const
{
    return Deref(_gameConfig.ScenarioCollectionConfig->GetGameMode(_scenarioId));
}

const Impl::Shared::Configs::ScenarioConfig& BattleParameters::GetScenario() const
{
    auto& mode = GetGameMode();

    // nobody below the first stage has a league, and the class may have no ladder at all
    auto* ladder = _gameConfig.Classes->DefaultClass->LeagueConfig.Config();
    // The ladder is asked with the average of all players, so one scenario is chosen for the whole
    // battle.
    auto* league = ladder ? ladder->GetPositionInLadder(GetAverageLeaguePoints()).CurrentLeague : nullptr;
    return Deref(league ? mode.GetScenarioIdByLeagueId(league->MetaUid) : mode.DefaultScenario());
}

const Impl::Shared::Configs::DeathZoneConfig& BattleParameters::GetDeathZoneConfig() const
{
    // of the flags of now, not of those at the start
    return *GameConfigProvider::Instance().GetGameConfig().DeathZone;
}

// 0 over nobody
template <class T>
static double AverageOf(const auto& players, T PlayerBattleParams::* value)
{
    // A double keeps the fraction and can't overflow as an integer sum could: 3 and 4 give 3.5.
    double sum = 0;
    for (auto& [id, player] : players)
        sum += player.*value;
    return players.IsEmpty() ? 0 : sum / double(players.Count());
}

std::int32_t BattleParameters::GetAverageLeaguePoints() const
{
    // The fraction is dropped: players with 100 and 101 points average 100.5, which counts as 100.
    return Lib::Engine::TruncTo<std::int32_t>(AverageOf(Players, &PlayerBattleParams::LeaguePoints));
}

float BattleParameters::GetAverageMmr() const { return float(AverageOf(Players, &PlayerBattleParams::Mmr)); }

void BattleParameters::AddPlayerData(const Lib::Engine::Guid& playerId,
                                     const Api::Protocol::Message::HttpResponse::Models::PlayerData& player)
{
    // From the first player on, IsValid holds.
    Players.Set(playerId, PlayerBattleParams::FromPlayerData(player));
}

std::int32_t BattleParameters::GetBotsAmount() const
{
    // Counts the players of this moment, so ask only after all of them were added.
    return std::int32_t(App::Settings::AppSettings::GetBotsAmount(std::int32_t(Players.Count()), GetGameMode()));
}

}
