#include "config/scenarios/astral_world_config.h"

#include "battle/actors/player_portal_config.h"
#include "battle/stats/status/status_configs.h"
#include "config/ab/ab_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void AstralWorldConfig::Describe(Lib::Engine::TypeBuilder<AstralWorldConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(AutoExitTime, .Tooltip = "Max time in astral world, after which player for forcibly starts exiting to "
                                       "real world."),
        FIELD(ExitDuration, .Tooltip = "Exit astral world duration, in this state player still in astral world, but "
                                       "visible to everyone."),
        FIELD(LightColor, .Tooltip = "Different settings for astral world light."),
        FIELD(LightIntensity),
        FIELD(LightBlendDuration),
        FIELD(SpeedUpStatusConfig, .Tooltip = "Status applied while player in astral world."),
        FIELD(PlayerPortalConfig, .Tooltip = "Real portal object config."),
    });
}

}
