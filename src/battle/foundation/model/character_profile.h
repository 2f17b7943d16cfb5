#pragma once

#include "battle/foundation/model/battle_view_type.h"

#include <string>

namespace Mechanic::Profile::Model
{

struct CharacterProfile
{
    std::string Name;
    Battle::Model::BattleViewType::PlayerType PlayerType{};

    static void Describe(Lib::Engine::TypeBuilder<CharacterProfile>& type);
};

}
