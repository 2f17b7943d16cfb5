#pragma once

#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/replication/player_battle_handler.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Model
{

// How far one player is in his battle, as the server's battle manager keeps it.
struct BattleManagerPlayerState
{
    PlayerBattleState BattleState = PlayerBattleState::Deployment;
    std::optional<BattlePlayerFinishData> FinishData;
    std::vector<std::int32_t> StartPositions; // ids of those that he may choose from
    bool IsBotPlayer = false;
    bool IsDeveloper = false;
    std::string Flags; // the player's A/B flags, joined with commas

    // for telemetry
    std::string_view PlayerType() const { return IsDeveloper ? "developer" : IsBotPlayer ? "bot" : "human"; }
};

}
