/*
 * Carries one player's public name, kind and colour as a record. BattlePlayerInfoMappingEvent
 * sends a map of these with an identity as key.
 */
#pragma once

#include "battle/foundation/model/battle_view_type.h"
#include "config/battle_rules/teammate_color.h"

#include <string>

namespace Mechanic::Battle::Impl::Server
{

// What everybody may know of a player.
struct BattlePlayerInfo
{
    std::string Name;
    Model::BattleViewType::PlayerType PlayerType{};
    App::Settings::Resource::TeammateColor TeammateColor;

    static void Describe(Lib::Engine::TypeBuilder<BattlePlayerInfo>& type);
};

}
