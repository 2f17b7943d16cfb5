/*
 * Turns a teammate's number into a colour by asking the team config of the current game config.
 * Nothing is cached, so the object holds just the number, and a game config must be available when
 * Color() is called.
 */
#include "config/battle_rules/teammate_color.h"

#include "config/battle_rules/team_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/describe/type_builder.h"

namespace App::Settings::Resource
{

Lib::Engine::Color TeammateColor::Color() const
{
    using Mechanic::Battle::Impl::Shared::Configs::GameConfigProvider;
    return GameConfigProvider::Instance().GetGameConfig().TeamConfig->GetColorByTeammateId(_teammateId);
}

void TeammateColor::Describe(Lib::Engine::TypeBuilder<TeammateColor>& type)
{
    type.Define({FIELD(_teammateId, .Key = 0)});
}

}
