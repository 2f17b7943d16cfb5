#include "meta/names.h"

#include "config/game_config/game_config_provider.h"

namespace Mechanic::Meta
{

const Configs::GameConfig& CurrentConfig() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

}
