#include "battle/foundation/components/stat_components.h"

#include "config/battle_rules/visibility_config.h"
#include "config/game_config/game_config_provider.h"

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

float VisibilityRadius::GetValue() const
{
    if (!InvisibleInBushes())
        return Value;
    return Configs::GameConfigProvider::Instance().GetGameConfig().VisibilityConfig->BushesVisibleRadius();
}

}
