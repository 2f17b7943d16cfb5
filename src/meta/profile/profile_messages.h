#pragma once

#include "battle/foundation/model/battle_view_type.h"

#include <optional>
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

// Only this client shows it, until the profile is committed. None brings the own one back.
struct SetMetaProfileGenderMessage
{
    std::optional<Battle::Model::BattleViewType::PlayerType> PlayerType;
};

}
