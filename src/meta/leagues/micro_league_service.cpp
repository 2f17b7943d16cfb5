#include "meta/leagues/micro_league_service.h"

#include "config/game_config/game_config.h"
#include "config/meta/micro_league_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/text.h"
#include "meta/leagues/league_messages.h"
#include "meta/squads/squad_messages.h"
#include "meta/states/league_state.h"
#include "meta/states/micro_league_result.h"
#include "meta/states/player_profile_state.h"
#include "meta/store/store_messages.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/league_api.h"
#include "net/meta/protocol/matchmaking_api.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace Mechanic::MicroLeague
{

using namespace Meta;
using namespace Meta::Responses;
using Lib::Engine::DateTime;
using Lib::Engine::Deref;

MicroLeagueService::MicroLeagueService(Meta::Requests& requests) : AMetaService(requests)
{
    AddTo(Host().Features().FeaturesUpdated().Add({this, &MicroLeagueService::OnFeaturesUpdated}), _unsubscriber);
    Hear<Squads::Impl::Messages::UpdateSquadPlayerStatusCommand>([this](auto& wish) {
        if (wish.PlayerStatus == Friends::Model::SquadStatus::Ready)
            MaybeStartNewStage();
    });
}

void MicroLeagueService::Dispose()
{
    AMetaService::Dispose();
    _repeatedStateUpdate.Cancel();
}

void MicroLeagueService::OnFeaturesUpdated()
{
    if (Initialized())
        return;

    _microLeaguesWithStages = Host().Features().MicroLeagueWithStagesEnabled();
    if (_microLeaguesWithStages)
    {
        _microLeagueModel = std::make_unique<MicroLeagueWithStagesModel>();
        States::MicroLeagueResultLastTimeShownHolder::Reset();
    }
    else
        _microLeagueModel = std::make_unique<MicroLeagueModel>();

    _unsubscriber.Add(_state.Follow([this](auto& state) { _notifications.OnStateChanged(*state); }));
    if (_isInvalidateRequired)
        Invalidate();
}

void MicroLeagueService::Invalidate()
{
    _isInvalidateRequired = !Initialized();
    if (_isInvalidateRequired)
        return;

    if (_microLeaguesWithStages)
        Ask<Calls::MicroLeagueWithStagesViewRequest>();
    else
        Ask<Calls::MicroLeagueViewRequest>();
}

void MicroLeagueService::Reward(const std::string& crate)
{
    if (_microLeaguesWithStages)
        Order<Calls::MicroLeagueWithStagesRewardRequest>();
    else
        Order<Calls::MicroLeagueRewardRequest>(crate, CurrentConfig().MicroLeagueConfig->DurationHours);
}

template <class TData>
auto MicroLeagueService::DataToState(const TData& data) -> StateRecord
{
    if (data.Exists)
    {
        _microLeagueModel->SetData(data);
        return _microLeagueModel->UpdateCurrentState(*_state);
    }

    auto state = *_state;
    state.IsInitiated = true;
    state.Exists = false;
    return state;
}

template <class TData>
void MicroLeagueService::OnStateReceived(const TData& data)
{
    _state.SetValue(std::make_shared<StateRecord>(DataToState(data)));
}

template <class TData>
void MicroLeagueService::OnRewardReceived(const std::string& crateId, const TData& data)
{
    Publish(Store::Impl::Client::OpenCrateMessage{crateId});
    OnStateReceived(data);
}

void MicroLeagueService::UpdatePartialState(StateRecord newState)
{
    // the first view builds on it
    if (!_state->IsInitiated)
        return _state.SetSilentValue(std::make_shared<StateRecord>(std::move(newState)));

    if (newState.Exists)
        newState = _microLeagueModel->UpdateCurrentState(std::move(newState));
    _state.SetValue(std::make_shared<StateRecord>(std::move(newState)));
}

void MicroLeagueService::OnResponse(const Response& response)
{
    if (!Initialized())
        return;

    if (As<AccountInfoResponse>(response))
        OnAccountInfoReceived(response);
    else if (_microLeaguesWithStages)
        OnStagedResponse(response);
    else
        OnPlainResponse(response);
}

void MicroLeagueService::OnAccountInfoReceived(const Response& response)
{
    auto& profile = As<AccountInfoResponse>(response)->GetResult().MetaData;
    auto state = *_state;
    state.Name = profile ? profile->Name : "";
    UpdatePartialState(std::move(state));
}

void MicroLeagueService::OnPlainResponse(const Response& response)
{
    if (auto* leagues = As<LeagueInfoResponse>(response))
    {
        _isLadderKnown = true;
        if (_isInvalidateRequired)
            Invalidate();

        auto& ladders = leagues->GetResult();
        auto overall =
            std::ranges::find_if(ladders, [](auto& ladder) { return Lib::Engine::Trim(ladder.PlayerClass).empty(); });
        if (overall == ladders.end())
            return;

        auto state = *_state;
        state.CurrentPoints = overall->Points;
        UpdatePartialState(std::move(state));
    }
    else if (auto* start = As<MicroLeagueStartResponse>(response))
    {
        using namespace App::Statistics::Client;
        const auto created = DataToState(start->GetResult());
        if (auto* statistics = ClientStatisticsInitializer::FindFacade(); statistics && created.Exists)
            statistics->MicroLeagueEvent(Events::Meta::MicroLeagueEvent::EventType::Start, created);
    }
    else if (auto* view = As<MicroLeagueViewResponse>(response))
    {
        if (_isLadderKnown)
            return OnStateReceived(view->GetResult());

        // the rivals would fight on as if he had no points
        _isInvalidateRequired = true;
        Publish(League::Messages::RequestLeagueInfoMessage());
    }
    else if (auto* reward = As<MicroLeagueRewardResponse>(response))
        OnRewardReceived(reward->GetResult().CrateId, reward->GetResult().State);
    else if (As<MatchmakingJoinResponse>(response))
        MaybeStartNewStage();
}

void MicroLeagueService::OnStagedResponse(const Response& response)
{
    if (auto* view = As<MicroLeagueWithStagesViewResponse>(response))
    {
        auto& data = view->GetResult();
        OnStateReceived(data);
        if (data.Exists && data.EndTimeUtc.ToUtc() > DateTime::UtcNow())
            DelayedInvalidate(data.NextUpdateTimeUtc.ToUtc());
    }
    else if (auto* reward = As<MicroLeagueWithStagesRewardResponse>(response))
    {
        if (auto& data = reward->GetResult(); data.HasReward)
            OnRewardReceived(data.CrateName, data);
        else
            OnStateReceived(data);
    }
}

void MicroLeagueService::DelayedInvalidate(DateTime nextUpdateTime)
{
    const Lib::Engine::Delegate<void()> ask(this, &MicroLeagueService::Invalidate);

    // a device whose clock is ahead would ask without pause
    const bool isOverdue = nextUpdateTime <= DateTime::UtcNow();
    if (std::exchange(_wasUpdateOverdue, isOverdue) && isOverdue)
        _repeatedStateUpdate.After(OVERDUE_UPDATE_PAUSE, ask);
    else
        _repeatedStateUpdate.At(nextUpdateTime, ask);
}

void MicroLeagueService::MaybeStartNewStage()
{
    if (!_state->IsInitiated || _state->IsActive() || _microLeaguesWithStages)
        return;

    // It may have ended since the last answer. A new one would take the place of the prize.
    UpdatePartialState(*_state);
    if (States::HasReward(*_state))
        return;

    const auto profile = Host().FindProfileState();
    const auto leagues = Host().FindLeagueState();
    if (!profile || !leagues)
        return;

    auto& config = CurrentConfig();
    auto& mode = Deref(config.ScenarioCollectionConfig->GetGameMode(profile->CurrentBattleScenario));
    auto& league = Deref(leagues->GlobalState().CurrentLeague);
    if (!Deref(mode.GetScenarioIdByLeagueId(league.MetaUid)).NoMicroLeagues)
        OrderSilently<Calls::MicroLeagueStartRequest>(config.MicroLeagueConfig->PlayerCount);
}

}
