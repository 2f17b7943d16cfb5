#pragma once

#include "meta/a_meta_service.h"
#include "meta/leagues/league_messages.h"
#include "meta/states/league_state.h"
#include "net/meta/protocol/league_api.h"

namespace Mechanic::League::Client
{

// The player's ladders and their rewards. A full answer replaces the state record.
class PlayerLeagueManager final : public Meta::AMetaService
{
public:
    explicit PlayerLeagueManager(Meta::Requests& requests);

    const Meta::StateProperty<Meta::States::LeagueState>& State() const { return _state; }

    void Invalidate() override;

private:
    void OnResponse(const Meta::Response& response) override;
    void OnOrderFailed(const Meta::Response& answer) override;

    void OnLeagueRequestMessage(const Messages::RequestLeagueInfoMessage&) { Invalidate(); }
    // Exactly one message tells how it ended.
    void HandleLeagueRewardRequest(const Messages::RequestLeagueRewardMessage& message);
    void HandleLeagueResponse(const std::vector<Meta::Models::LeagueInfoResult>& records);
    void HandleRewardResponse(const Meta::Calls::LeagueRewardRequest& request, const Meta::Response& response);

    Meta::OwnedState<Meta::States::LeagueState> _state;
};

}
