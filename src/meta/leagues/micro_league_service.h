#pragma once

#include "engine/loop/delayed_call.h"
#include "meta/a_meta_service.h"
#include "meta/leagues/micro_league_models.h"
#include "meta/leagues/micro_league_notifications.h"

namespace Mechanic::MicroLeague
{

// The player's micro-league. Every change replaces the state record.
//
// - The first update of the A/B flags chooses the kind for good. Until then answers are ignored and Invalidate waits.
// - A plain one is created when the player queues, or is ready in his squad, while none runs and no prize waits. It
//   shows with the next view.
// - A staged one is asked for again when the server says so.
class MicroLeagueService final : public Meta::AMetaService
{
public:
    // between two views in a row that both name a next update in the past
    static constexpr double OVERDUE_UPDATE_PAUSE = 5;

    explicit MicroLeagueService(Meta::Requests& requests);

    const Meta::StateProperty<Meta::States::MicroLeagueState>& State() const { return _state; }
    bool Initialized() const { return _microLeagueModel != nullptr; }

    void Invalidate() override;

    // In a staged one the server picks the crate.
    void Reward(const std::string& crate);

    void Dispose() override;

private:
    using StateRecord = Meta::States::MicroLeagueState;

    void OnResponse(const Meta::Response& response) override;

    void OnFeaturesUpdated();
    void OnAccountInfoReceived(const Meta::Response& response);
    void OnPlainResponse(const Meta::Response& response);
    void OnStagedResponse(const Meta::Response& response);
    void DelayedInvalidate(Lib::Engine::DateTime nextUpdateTime);
    void UpdatePartialState(StateRecord newState);
    void MaybeStartNewStage();

    template <class TData>
    StateRecord DataToState(const TData& data);
    template <class TData>
    void OnStateReceived(const TData& data);
    template <class TData>
    void OnRewardReceived(const std::string& crateId, const TData& data);

    Meta::OwnedState<StateRecord> _state;
    std::unique_ptr<IMicroLeagueModel> _microLeagueModel;
    const MicroLeagueNotifications _notifications{Host()};
    bool _microLeaguesWithStages = false;
    bool _isInvalidateRequired = false;
    bool _isLadderKnown = false;
    bool _wasUpdateOverdue = false;
    Lib::Engine::DelayedCall _repeatedStateUpdate;
};

}
