#include "config/scenarios/game_mode_config.h"

#include "config/resources/resource_provider.h"
#include "config/scenarios/scenario_config.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

ScenarioConfig* GameModeConfig::DefaultScenario() const { return _defaultScenario.Config(); }

ScenarioConfig* GameModeConfig::GetScenarioIdByLeagueId(std::string_view leagueMetaUid) const
{
    if (_scenarioDependsOnLeague)
        for (auto& scenario : _scenarios)
            if (auto* config = scenario.Config(); config && config->LeagueMetaUid == leagueMetaUid)
                return config;
    return DefaultScenario();
}

std::vector<ScenarioConfig*> GameModeConfig::AuthoredScenarios() const
{
    std::vector<ScenarioConfig*> scenarios;
    if (_defaultScenario)
        scenarios.push_back(_defaultScenario.DefaultConfig());
    for (auto& scenario : _scenarios)
        if (scenario)
            scenarios.push_back(scenario.DefaultConfig());
    return scenarios;
}

bool GameModeConfig::HasScenario(const ScenarioConfig& scenario) const
{
    auto& variants = Lib::Engine::Resources::ResourceProvider::Instance().ABMapping();
    return std::ranges::any_of(AuthoredScenarios(), [&](ScenarioConfig* own) {
        return std::ranges::count(variants.GetVariantsAndSelf(*own), &scenario) > 0;
    });
}

void GameModeConfig::Describe(Lib::Engine::TypeBuilder<GameModeConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(MetaId),
        FIELD(IsExculsive, .Tooltip = "If set to true, player gets his own dedicated server! Be careful with this "
                                      "option."),
        FIELD(ExculsiveTimeout, .Tooltip = "The approximate number of seconds the matchmaker will make player wait "
                                           "for the exclusive match"),
        FIELD(MaxPlayers, .Tooltip = "How many players will there be in a single battle with this game mode"),
        FIELD(_scenarioDependsOnLeague, .Tooltip = "Use various scenarios for various leagues"),
        FIELD(_defaultScenario),
        FIELD(_scenarios),
        FIELD(GoToNextMode, .Tooltip = "Tell meta to switch from this mode as a default one"),
        FIELD(BattlesPlayed),
        FIELD(BestPlace),
        FIELD(NextMode),
    });
}

}
