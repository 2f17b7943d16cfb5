#pragma once

#include "engine/loop/delayed_call.h"
#include "meta/a_meta_service.h"
#include "meta/matching/matching_messages.h"
#include "meta/matching/server_pinger.h"
#include "meta/states/matching_info_state.h"
#include "net/meta/protocol/matchmaking_api.h"

namespace Mechanic::Matching::Impl::Client
{

// A single player's way into battle: joins the queue with his pings, asks for its status until it names a server, and
// publishes the TransitionMessage.
//
// - Only an answer schedules the next question, so one status request is out at most.
// - After a join or leave it asks too, also a failed one: the server's view of the queue decides. Where that denies a
//   success, somebody else has answered, as a hotspot, and the order leaves once more.
// - Into a battle that he has left, also one of a squad, the player goes only when he asks for one.
class PlayerMatching final : public Meta::AMetaService
{
public:
    // failed status answers since the polling began, in a row or not
    static constexpr std::uint32_t STATUS_ERROR_LIMIT = 10;
    static constexpr double TASK_INTERVAL = 3;

    explicit PlayerMatching(Meta::Requests& requests);

    const Meta::StateProperty<Meta::States::MatchingInfoState>& StateProperty() const { return _stateProperty; }

    // Follows the regions' pings; only the first call counts. With a login it does so by itself.
    void Init();

    // He has entered a squad, which queues on its own.
    void ForgetQueue();
    void Dispose() override;

private:
    using MatchingState = Model::MatchingState;

    void OnResponse(const Meta::Response& response) override;
    void OnOrderFailed(const Meta::Response& response) override;
    void OnConnectionUpdate() override;

    // Before the regions are measured a join is held, and a leave only takes that back.
    void EnqueueToBattle();
    void DequeueFromBattle();

    void HandlePingResults(const RegionPings& pings);
    void Resume(Model::MetaMatchingState status);
    void HandleStatus(const Meta::Models::MatchmakingStatusData& status);
    void HandleStatusFailure(std::uint32_t weight = 1);
    void GoToBattle(const Meta::Models::MatchmakingStatusData& status);

    void StartStatusChecks();
    void AbortStatusChecks();
    void CheckMatchmakingStatusAfterDelay();
    void RequestMatchmakingStatus();

    MatchingState State() const { return _stateProperty->State; }
    void BroadcastState(MatchingState state);
    void HandleErrorBehaviour(const std::string& text, MatchingState state);

    Meta::OwnedState<Meta::States::MatchingInfoState> _stateProperty;
    std::uint32_t _statusErrorCount = 0;
    bool _pollingForStatus = false;
    bool _statusRequestInProgress = false;
    bool _joinBattleQueued = false;
    bool _wishesBattle = false;
    bool _mayRepeat = false;     // the last order, until the first status after it
    bool _hasLeftBattle = false; // which goes on without him, as far as is known
    Lib::Engine::DelayedCall _statusFiber;
    std::optional<RegionPings> _serverPingResults;
    std::shared_ptr<Lib::Engine::Disposable> _pingResultsSub; // none before Init
};

}
