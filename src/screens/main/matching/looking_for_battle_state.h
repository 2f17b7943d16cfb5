#pragma once

#include "core/bus/reactive_property.h"

#include <cstdint>
#include <optional>
#include <string_view>

namespace App::Client::Meta::Views
{

enum class LookingForBattleState : std::int32_t
{
    Lobby = 0,
    LobbySelfReady = 1, // his squad is not queued yet
    InActiveBattle = 10,
    LookingForBattle = 20,
    FatalError = 1001,
    NoAvailableServersError = 1010,
    MatchmakingJoinError = 1020,
    MatchmakingLeaveError = 1030,
};

// What the matchmaking panel shows.
struct MatchingPanelState
{
    int Capacity = 0; // of the squad; 1 alone, and 0 before anything is known
    LookingForBattleState State = LookingForBattleState::Lobby;

    bool operator==(const MatchingPanelState&) const = default;
};

using LookingForBattleStateReactiveProperty = Lib::Basis::ReactiveProperty<MatchingPanelState>;

struct LookingForBattleStateExt
{
    struct ErrorInfo
    {
        std::string_view LocalizationKey;
        // After the others the service goes on asking, and replaces the state by itself.
        bool IsUnrecoverable;
    };

    // none for a state that is no error
    static std::optional<ErrorInfo> GetErrorInfo(LookingForBattleState state);
};

}
