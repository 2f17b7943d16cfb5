#pragma once

#include "battle/foundation/model/battle_view_type.h"

#include <string>

namespace Mechanic::Profile::Model
{

// How a player shows himself to others.
struct CharacterProfile
{
    std::string Name;
    Battle::Model::BattleViewType::PlayerType PlayerType{};

    static CharacterProfile Empty() { return {{}, Battle::Model::BattleViewType::PlayerType::PlayerFemale}; }

    bool IsValidPlayerType() const;
    // with a name that can be seen, and stays in one line
    bool IsValid() const;

    static void Describe(Lib::Engine::TypeBuilder<CharacterProfile>& type);
};

}
