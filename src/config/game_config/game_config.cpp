#include "config/game_config/game_config.h"

#include "config/ab/ab_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void GameConfig::Describe(Lib::Engine::TypeBuilder<GameConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(GeneralConfig),
    });
}

}
