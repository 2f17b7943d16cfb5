#include "config/static_init.h"

#include "config/ab/ab_config_context.h"
#include "config/ab/flag_config.h"
#include "config/app_settings/app_settings.h"
#include "config/app_settings/build_tag.h"
#include "config/game_config/game_config_provider.h"
#include "config/stats/base_stats.h"

namespace Mechanic
{

void StaticInitConfigs()
{
    App::Settings::AppSettings::StaticInit();
    App::Settings::BuildTag::ResetInstance();
    ABConfigContext::StaticInit();
    FlagConfigsProvider::StaticInit();
    Battle::Impl::Shared::Configs::GameConfigProvider::StaticInit();
    Battle::Impl::Shared::Configs::PlayerBaseStats::StaticInit();
}

}
