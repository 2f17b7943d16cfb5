#pragma once

#include "meta/a_meta_service.h"
#include "meta/leagues/league_messages.h"
#include "meta/states/league_state.h"

namespace Mechanic::Leaderboard
{

// The best players of the ladder that was asked for last. Its one state record changes in place.
class LeaderboardService final : public Meta::AMetaService
{
public:
    explicit LeaderboardService(Meta::Requests& requests);

    const Meta::StateProperty<Meta::States::LeaderboardState>& State() const { return _state; }

    void Invalidate() override { RequestStateUpdate(_selectedClass); }
    void RequestStateUpdate(const std::string& selectedClass);

private:
    void OnResponse(const Meta::Response& response) override;

    void OnLeaderboardInfoRequest(const League::Messages::RequestLeaderboardInfoMessage& message)
    {
        RequestStateUpdate(message.SelectedClass);
    }

    std::string _selectedClass; // none for the overall ladder
    Meta::OwnedState<Meta::States::LeaderboardState> _state;
};

}
