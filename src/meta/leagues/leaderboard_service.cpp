#include "meta/leagues/leaderboard_service.h"

#include "net/meta/protocol/league_api.h"

namespace Mechanic::Leaderboard
{

using namespace Meta;
using Row = States::LeaderboardState::LeaderboardCharacter;

static Row CreateLeaderboardCharacter(const Models::LeaderboardUser& user)
{
    Row row;
    row.Profile = user.Profile.value_or(row.Profile);
    row.Place = user.Place;
    row.LeaguePoints = user.Points;
    row.FillFromEquipmentData(user.Equipment.value_or(Models::EquipmentData()));
    return row;
}

LeaderboardService::LeaderboardService(Meta::Requests& requests) : AMetaService(requests)
{
    Hear(&LeaderboardService::OnLeaderboardInfoRequest);
}

void LeaderboardService::RequestStateUpdate(const std::string& selectedClass)
{
    _selectedClass = selectedClass;
    Ask<Calls::LeaderboardInfoRequest>(selectedClass);
}

void LeaderboardService::OnResponse(const Response& response)
{
    auto* answer = As<Responses::LeaderboardInfoResponse>(response);
    if (!answer)
        return;

    auto& board = answer->GetResult();
    _state->Characters.clear();
    std::ranges::transform(board.Users, std::back_inserter(_state->Characters), CreateLeaderboardCharacter);
    _state->Player = board.CurrentUser ? CreateLeaderboardCharacter(*board.CurrentUser) : Row();
    _state.Fire();
}

}
