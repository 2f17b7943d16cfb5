#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A kind of match, with the scenarios it is played by.
class GameModeConfig : public Lib::Engine::Asset
{
public:
    std::string MetaId;
    std::int32_t MaxPlayers = 30; // bots take the places that humans leave

    // for the meta server: own servers for single players, and when it offers the next mode
    bool IsExculsive = false;
    std::int32_t ExculsiveTimeout = 0;
    bool GoToNextMode = false;
    std::optional<std::int32_t> BattlesPlayed;
    std::optional<std::int32_t> BestPlace;
    GameModeConfig* NextMode = nullptr;

    ScenarioConfig* DefaultScenario() const;
    // the default one for a league without its own
    ScenarioConfig* GetScenarioIdByLeagueId(std::string_view leagueMetaUid) const;
    // Whether it is played by this scenario or by one that this is a variant of.
    bool HasScenario(const ScenarioConfig& scenario) const;

    // as authored, whatever the A/B flags
    std::vector<ScenarioConfig*> AuthoredScenarios() const;

    static void Describe(Lib::Engine::TypeBuilder<GameModeConfig>& type);

private:
    bool _scenarioDependsOnLeague = false;
    AB<ScenarioConfig> _defaultScenario;
    std::vector<AB<ScenarioConfig>> _scenarios;
};

}
