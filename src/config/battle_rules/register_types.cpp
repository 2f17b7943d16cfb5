#include "config/register_types.h"
#include "config/ab/ab_config.h"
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
#include "config/battle_rules/team_config.h"
#include "config/battle_rules/teammate_knock_down_config.h"
#include "config/battle_rules/tutorial_config.h"
#include "config/battle_rules/visibility_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

// their members are still to come
void FloatingTextConfig::Describe(TypeBuilder<FloatingTextConfig>& type) { type.Define<Asset, IABConfig>({}); }
void FloatingTextConfigBundle::Describe(TypeBuilder<FloatingTextConfigBundle>& type) { type.Define<Asset>({}); }
void FloatingTextColorsConfig::Describe(TypeBuilder<FloatingTextColorsConfig>& type) { type.Define<Asset>({}); }
void BotsBankConfig::Describe(TypeBuilder<BotsBankConfig>& type) { type.Define<Asset, IABConfig>({}); }
void MobSpawnConfig::Describe(TypeBuilder<MobSpawnConfig>& type) { type.Define<Asset, IABConfig>({}); }
void LootSpawnConfig::Describe(TypeBuilder<LootSpawnConfig>& type) { type.Define<Asset, IABConfig>({}); }
void ChestSpawnConfig::Describe(TypeBuilder<ChestSpawnConfig>& type) { type.Define<Asset, IABConfig>({}); }
void TutorialConfig::Describe(TypeBuilder<TutorialConfig>& type) { type.Define<Asset, IABConfig>({}); }
void TeammateKnockDownConfig::Describe(TypeBuilder<TeammateKnockDownConfig>& type)
{
    type.Define<Asset, IABConfig>({});
}
void MatchmakingConfig::Describe(TypeBuilder<MatchmakingConfig>& type) { type.Define<Asset, IABConfig>({}); }

}

namespace App::Settings::Resource
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;
using Mechanic::IABConfig;

// their members are still to come
void BotsConfig::Describe(TypeBuilder<BotsConfig>& type) { type.Define<Asset, IABConfig>({}); }
void TeamConfig::Describe(TypeBuilder<TeamConfig>& type) { type.Define<Asset, IABConfig>({}); }

}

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
    types.Add<BotsBankConfig>();
    types.Add<MobSpawnConfig>();
    types.Add<LootSpawnConfig>();
    types.Add<ChestSpawnConfig>();
    types.Add<TutorialConfig>();
    types.Add<TeammateKnockDownConfig>();
    types.Add<MatchmakingConfig>();
    types.Add<App::Settings::Resource::BotsConfig>();
    types.Add<App::Settings::Resource::TeamConfig>();
}

}
