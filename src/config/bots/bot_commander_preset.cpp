/*
 * Describes the commander's preset, whose one field is its list of goals, and the goals' base
 * type. That base has no fields; concrete goals bring their own.
 */
#include "config/bots/bot_commander_preset.h"

#include "config/ab/ab_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

void ABotSquadGoal::Describe(TypeBuilder<ABotSquadGoal>& type) { type.Define<Asset>({}); }

void BotCommanderPreset::Describe(TypeBuilder<BotCommanderPreset>& type)
{
    type.Define<Asset, IABConfig>({FIELD(Goals)});
}

}
