/*
 * Gives out game modes as plain config pointers, resolving the A/B wrapper around each one when it
 * is asked for. A lookup by id goes through the listed modes and falls back to the default mode.
 */
#include "config/scenarios/scenario_collection_config.h"

#include "config/ab/ab_list.h"
#include "config/scenarios/game_mode_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

GameModeConfig* ScenarioCollectionConfig::InitialMode() const { return _initialMode.Config(); }
GameModeConfig* ScenarioCollectionConfig::TutorialMode() const { return _tutorialMode.Config(); }

std::vector<GameModeConfig*> ScenarioCollectionConfig::AllMetaGameModes() const
{
    auto modes = ToConfigList(_modes);
    return {modes.begin(), modes.end()};
}

GameModeConfig* ScenarioCollectionConfig::GetGameMode(std::string_view modeId) const
{
    // An empty id and the literal "default" skip the search, so a listed mode can't be reached
    // under that id. Null entries are passed over, and of two modes with the same MetaId the first
    // wins.
    if (!modeId.empty() && modeId != DEFAULT_MODE)
        for (auto* mode : ToConfigList(_modes))
            if (mode && mode->MetaId == modeId)
                return mode;
    return _defaultMode.Config();
}

void ScenarioCollectionConfig::Describe(Lib::Engine::TypeBuilder<ScenarioCollectionConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(_initialMode, .Tooltip = "The initial game mode, that is assigned to the player at start"),
        FIELD(_defaultMode,
              .Tooltip = "Game mode, which is selected when no specific mode was selected by meta-server"),
        FIELD(_modes),
        FIELD(_tutorialMode),
    });
}

}
