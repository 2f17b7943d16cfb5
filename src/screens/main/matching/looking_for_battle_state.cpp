#include "screens/main/matching/looking_for_battle_state.h"

#include "engine/base/error.h"

namespace App::Client::Meta::Views
{

auto LookingForBattleStateExt::GetErrorInfo(LookingForBattleState state) -> std::optional<ErrorInfo>
{
    using enum LookingForBattleState;
    switch (state)
    {
    case FatalError:
        return ErrorInfo{"main_screen.matching.error.server", true};
    case NoAvailableServersError:
        return ErrorInfo{"main_screen.matching.error.no_available", true};
    case MatchmakingJoinError:
        return ErrorInfo{"main_screen.matching.error.join", false};
    case MatchmakingLeaveError:
        return ErrorInfo{"main_screen.matching.error.leave", false};
    case Lobby:
    case LobbySelfReady:
    case InActiveBattle:
    case LookingForBattle:
        return std::nullopt;
    }
    throw Lib::Engine::OutOfRangeError("Unknown state found!", "state");
}

}
