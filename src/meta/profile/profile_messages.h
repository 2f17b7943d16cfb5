#pragma once

#include "battle/foundation/model/battle_view_type.h"

#include <string>

namespace Mechanic::Profile::Messages
{

struct RequestPlayerProfileMessage
{};

// stores it on the meta server
struct CommitPlayerProfileMessage
{
    std::string Name;
    Battle::Model::BattleViewType::PlayerType PlayerType{};
};

// changes only what this client shows
struct SetMetaProfileGenderMessage
{
    Battle::Model::BattleViewType::PlayerType PlayerType{};
};

}
