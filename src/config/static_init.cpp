/*
 * Resets the static state of settings, flags and configs by calling one hook after another on the
 * classes that own it. A class that caches something taken from a config needs its hook in this
 * list.
 */
#include "config/static_init.h"

#include "battle/foundation/audio/audio_database.h"
#include "config/ab/ab_config_context.h"
#include "config/ab/flag_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "config/app_settings/app_settings.h"
#include "config/app_settings/build_tag.h"
#include "config/battle_rules/name_dictionary_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_color_config.h"
#include "config/items/items_config.h"
#include "config/stats/base_stats.h"

namespace Mechanic
{

void StaticInitConfigs()
{
    App::Settings::AppSettings::StaticInit();
    App::Settings::BuildTag::ResetInstance();
    ABConfigContext::StaticInit();
    FlagConfigsProvider::StaticInit();

    using namespace Battle::Impl::Shared::Configs;
    GameConfigProvider::StaticInit();
    // Base stats cache a pointer into the game config. Without this call they would go on reading
    // the player limits of the config that was in use before the restart.
    PlayerBaseStats::StaticInit();
    ItemsConfig::ResetStatic();
    ItemColorConfig::StaticInit();
    WeaponConfig::StaticInit();
    CardConfig::StaticInit();
    RandomNameProvider::StaticInit();
    App::Client::Battle::Audio::AudioDatabase::StaticInit();
}

}
