#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The game modes of the battle.
class ScenarioCollectionConfig : public Lib::Engine::Asset
{
public:
    static constexpr std::string_view DEFAULT_MODE = "default";

    GameModeConfig* InitialMode() const;
    GameModeConfig* TutorialMode() const;
    std::vector<GameModeConfig*> AllMetaGameModes() const;

    // as the meta server names it; the default mode for an unknown name
    GameModeConfig* GetGameMode(std::string_view modeId) const;

    static void Describe(Lib::Engine::TypeBuilder<ScenarioCollectionConfig>& type);

private:
    AB<GameModeConfig> _initialMode;
    AB<GameModeConfig> _defaultMode;
    std::vector<AB<GameModeConfig>> _modes;
    AB<GameModeConfig> _tutorialMode;
};

}
