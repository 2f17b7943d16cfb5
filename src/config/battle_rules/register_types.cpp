#include "config/register_types.h"
#include "config/battle_rules/bots_bank_config.h"
#include "config/battle_rules/bots_config.h"
#include "config/battle_rules/casting_spoiler_visual.h"
#include "config/battle_rules/chest_spawn_config.h"
#include "config/battle_rules/floating_text_colors_config.h"
#include "config/battle_rules/floating_text_config.h"
#include "config/battle_rules/floating_text_config_bundle.h"
#include "config/battle_rules/loot_spawn_config.h"
#include "config/battle_rules/matchmaking_config.h"
#include "config/battle_rules/mob_spawn_config.h"
#include "config/battle_rules/name_dictionary_config.h"
#include "config/battle_rules/team_config.h"
#include "config/battle_rules/teammate_knock_down_config.h"
#include "config/battle_rules/tutorial_config.h"
#include "config/battle_rules/visibility_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic
{

void RegisterBattleRulesConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<CastingSpoilerVisual>();
    types.Add<Visibility::VisibilityConfig>();
    types.Add<FloatingTextConfig>();
    types.Add<FloatingTextConfigBundle>();
    types.Add<FloatingTextColorsConfig>();
    types.Add<BotBankElement>();
    types.Add<BotsBankConfig>();
    types.Add<NotificationSettings>();
    types.Add<SpawnCondition>();
    types.Add<ISpawnConfig>();
    types.Add<MobSpawnConfig>();
    types.Add<LootSpawnConfig>();
    types.Add<ChestSpawnConfig>();
    types.Add<TutorialConfig>();
    types.Add<TeammateKnockDownConfig>();
    types.Add<TeamMatchmakingStageData>();
    types.Add<TeamMatchmakingModeData>();
    types.Add<MatchmakingConfig>();
    types.Add<NameDictionaryConfig>();
    types.Add<App::Settings::Resource::BotsConfig::CommanderPresetWithWeight>();
    types.Add<App::Settings::Resource::BotsConfig>();
    types.Add<App::Settings::Resource::TeamConfig>();
}

}
