/*
 * Enters the battle rules configs into the type table, which is how the engine gets to know them.
 * The function only lists types; what each one consists of stands in its own Describe. A new
 * config of this group needs both, a Describe and a line here.
 */
#include "config/register_types.h"
#include "config/battle_rules/bots_bank_config.h"
#include "config/battle_rules/bots_config.h"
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
#include "engine/describe/type_builder.h"

namespace Mechanic
{

void RegisterBattleRulesConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<Visibility::VisibilityConfig>();
    types.Add<FloatingTextConfig>();
    types.Add<FloatingTextConfigBundle>();
    types.Add<FloatingTextColorsConfig>();
    types.Add<BotsBankConfig>();
    // The common base goes in ahead of the mob, loot and chest configs, whose descriptions name it
    // as their base.
    types.Add<ISpawnConfig>();
    types.Add<MobSpawnConfig>();
    types.Add<LootSpawnConfig>();
    types.Add<ChestSpawnConfig>();
    types.Add<TutorialConfig>();
    types.Add<TeammateKnockDownConfig>();
    types.Add<MatchmakingConfig>();
    types.Add<NameDictionaryConfig>();
    // These two live in App::Settings::Resource, outside the namespace opened above, so they are
    // written out in full.
    types.Add<App::Settings::Resource::BotsConfig>();
    types.Add<App::Settings::Resource::TeamConfig>();
}

}
