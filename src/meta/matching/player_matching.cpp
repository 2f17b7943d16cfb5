#include "meta/matching/player_matching.h"

#include "config/app_settings/ip_endpoint.h"
#include "core/logging/debug_logger.h"
#include "meta/matching/best_server_region_detector.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/squad_records.h"

namespace Mechanic::Matching::Impl::Client
{

using namespace Meta;
using namespace Responses;

PlayerMatching::PlayerMatching(Meta::Requests& requests) : AMetaService(requests)
{
    Hear<Messages::EnqueueUserToMatchMessage>([this](auto&) { EnqueueToBattle(); });
    Hear<Messages::DequeueUserFromMatchingMessage>([this](auto&) { DequeueFromBattle(); });
    Hear<Messages::TransitionMessage>([this](auto& battle) { Host().LastBattle = battle.BattleId; });
}

void PlayerMatching::Init()
{
    if (_pingResultsSub)
        return;
    _pingResultsSub = BestServerRegionDetector::Instance().PingResults().Subscribe(
        Lib::Engine::Delegate<void(const RegionPings&)>(this, &PlayerMatching::HandlePingResults));
    _unsubscriber.Add(_pingResultsSub);
}

void PlayerMatching::OnConnectionUpdate()
{
    Init();
    _statusRequestInProgress = false;

    // the server may have forgotten the queue together with the old login
    if (_pollingForStatus)
        StartStatusChecks();
}

void PlayerMatching::Dispose()
{
    AbortStatusChecks();
    AMetaService::Dispose();
}

void PlayerMatching::EnqueueToBattle()
{
    AbortStatusChecks();
    _wishesBattle = _mayRepeat = true;
    _joinBattleQueued = !_serverPingResults;
    if (std::exchange(_hasLeftBattle, false))
    {
        _pollingForStatus = true;
        RequestMatchmakingStatus();
    }
    else if (_serverPingResults)
        OrderSilently<Calls::MatchmakingJoinRequest>(*_serverPingResults);
    BroadcastState(MatchingState::RequestedMatching);
}

void PlayerMatching::DequeueFromBattle()
{
    _wishesBattle = false;
    if (std::exchange(_joinBattleQueued, false))
        return BroadcastState(MatchingState::ReadyToMatching);

    AbortStatusChecks();
    _mayRepeat = true;
    OrderSilently<Calls::MatchmakingLeaveRequest>();
}

void PlayerMatching::ForgetQueue()
{
    _mayRepeat = false; // from now on he waits with his squad
    if (!_pollingForStatus || State() == MatchingState::InActiveBattle)
        return;
    AbortStatusChecks();
    BroadcastState(MatchingState::ReadyToMatching);
}

void PlayerMatching::HandlePingResults(const RegionPings& pings)
{
    _serverPingResults = pings;
    if (_joinBattleQueued)
        EnqueueToBattle();
}

void PlayerMatching::OnResponse(const Response& response)
{
    if (auto* account = As<AccountInfoResponse>(response))
        Resume(account->GetResult().Status);
    else if (auto* status = ResultOf<MatchmakingStatusResponse>(response))
        HandleStatus(*status);
    else if (RequestOf<Calls::MatchmakingStatusRequest>(response))
        HandleStatusFailure(response.WasSilent() ? STATUS_ERROR_LIMIT / 2 : 1); // two silences last long enough
    else if (As<MatchmakingJoinResponse>(response))
    {
        // else he has thought better of it, and a leave follows
        if (!_wishesBattle)
            return;
        BroadcastState(MatchingState::WaitingForBattle);
        StartStatusChecks();
    }
    else if (As<MatchmakingLeaveResponse>(response))
    {
        // else he has thought better of it, and a join follows
        if (_wishesBattle)
            return;
        BroadcastState(MatchingState::ReadyToMatching);
        StartStatusChecks();
    }
}

void PlayerMatching::OnOrderFailed(const Response& response)
{
    const bool isJoin = RequestOf<Calls::MatchmakingJoinRequest>(response);
    _mayRepeat = isJoin && response.ErrorCode == Models::InAnotherSquad; // the server hasn't heard yet that he left it
    if (!_mayRepeat)
        HandleErrorBehaviour(isJoin ? "Received failed response on join" : "Received failed response on leave",
                             isJoin ? MatchingState::JoinFailed : MatchingState::LeaveFailed);
    StartStatusChecks();
}

// who logs in while he is queued, or while his battle runs, is sent there
void PlayerMatching::Resume(Model::MetaMatchingState status)
{
    using enum Model::MetaMatchingState;
    if (status != InQueue && status != InBattle)
        return;

    StartStatusChecks();
    // The status will tell whether it is the one that he has left. Until then he may ask for it.
    _hasLeftBattle = status == InBattle && !_wishesBattle && !Host().LastBattle.empty();
    if (!_hasLeftBattle)
        BroadcastState(status == InQueue ? MatchingState::WaitingForBattle : MatchingState::InActiveBattle);
}

void PlayerMatching::HandleStatus(const Models::MatchmakingStatusData& status)
{
    _statusRequestInProgress = false;

    // also after a leave: that came too late
    if (!status.Address.empty())
        return GoToBattle(status);

    if (!_pollingForStatus)
        return;

    const bool isQueued = status.Status == Model::MetaMatchingQueueState::InQueue;
    if (std::exchange(_mayRepeat, false) && isQueued != _wishesBattle)
    {
        // the battle that he had left is over, or somebody else answered for the server, as a hotspot
        _wishesBattle ? EnqueueToBattle() : DequeueFromBattle();
        _mayRepeat = false;
    }
    else if (isQueued)
    {
        // after a failed leave he may try again
        if (State() != MatchingState::WaitingForBattle)
            BroadcastState(MatchingState::WaitingForBattle);
        CheckMatchmakingStatusAfterDelay();
    }
    else if (State() == MatchingState::WaitingForBattle)
        BroadcastState(MatchingState::NoAvailableServers);
    else
        BroadcastState(MatchingState::ReadyToMatching);
}

void PlayerMatching::HandleStatusFailure(std::uint32_t weight)
{
    _statusRequestInProgress = false;

    if (!_pollingForStatus)
        return;

    _statusErrorCount += weight;
    if (_statusErrorCount < STATUS_ERROR_LIMIT)
        CheckMatchmakingStatusAfterDelay();
    else if (State() != MatchingState::ReadyToMatching) // who has left the queue need not hear of it
        HandleErrorBehaviour("Error limit reached, aborting!", MatchingState::FatalError);
}

void PlayerMatching::GoToBattle(const Models::MatchmakingStatusData& status)
{
    _hasLeftBattle = !status.Uuid.empty() && status.Uuid == Host().LastBattle && !_wishesBattle;
    if (_hasLeftBattle)
        return BroadcastState(MatchingState::ReadyToMatching);

    // a listener may end this service
    const auto self = Handle();
    try
    {
        const auto server = App::Settings::IPEndpointHelper::CreateIpEndpoint(status.Address);
        BroadcastState(MatchingState::InActiveBattle);
        Publish(Messages::TransitionMessage{server.Address, server.Port, status.Uuid, status.SquadCapacity});
    }
    catch (const std::exception& error)
    {
        Lib::Engine::Logging::DebugLogger::LogError(std::string(error.what()));
        if (self.Find())
            BroadcastState(MatchingState::ReadyToMatching);
    }
}

void PlayerMatching::StartStatusChecks()
{
    _statusErrorCount = 0;
    _pollingForStatus = true;
    CheckMatchmakingStatusAfterDelay();
}

void PlayerMatching::AbortStatusChecks()
{
    _pollingForStatus = false;
    _statusFiber.Cancel();
}

void PlayerMatching::CheckMatchmakingStatusAfterDelay()
{
    _statusFiber.After(TASK_INTERVAL, {this, &PlayerMatching::RequestMatchmakingStatus});
}

void PlayerMatching::RequestMatchmakingStatus()
{
    if (std::exchange(_statusRequestInProgress, true))
        return;

    if (!Call<Calls::MatchmakingStatusRequest>())
        HandleStatusFailure();
}

void PlayerMatching::BroadcastState(MatchingState state)
{
    Lib::Engine::EngineLog::Info("Meta applying state: {0}", state);
    _stateProperty->State = state;
    _stateProperty.Fire();
}

void PlayerMatching::HandleErrorBehaviour(const std::string& text, MatchingState state)
{
    Lib::Engine::Logging::DebugLogger::LogError(text);
    BroadcastState(state);
}

}
