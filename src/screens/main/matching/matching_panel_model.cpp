#include "screens/main/matching/matching_panel_model.h"

#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/loop/streams/combine.h"
#include "meta/matching/matching_messages.h"
#include "meta/squads/squad_messages.h"
#include "meta/states/squad_event.h"
#include "meta/states/squad_state.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace Mechanic::Matching::Messages;
using namespace States;
using Mechanic::Friends::Model::SquadStatus;
using Mechanic::Matching::Model::MatchingState;
using Mechanic::Squads::Impl::Messages::UpdateSquadPlayerStatusCommand;

static LookingForBattleState StateFromMatchingState(MatchingState state)
{
    switch (state)
    {
    case MatchingState::RequestedMatching:
    case MatchingState::WaitingForBattle:
        return LookingForBattleState::LookingForBattle;
    case MatchingState::InActiveBattle:
        return LookingForBattleState::InActiveBattle;
    case MatchingState::NoAvailableServers:
        return LookingForBattleState::NoAvailableServersError;
    case MatchingState::JoinFailed:
        return LookingForBattleState::MatchmakingJoinError;
    case MatchingState::LeaveFailed:
        return LookingForBattleState::MatchmakingLeaveError;
    case MatchingState::FatalError:
        return LookingForBattleState::FatalError;
    default:
        return LookingForBattleState::Lobby;
    }
}

static LookingForBattleState GetNewLookingForBattleState(SquadStatus playerSquadStatus, SquadStatus squadStatus)
{
    if (squadStatus == SquadStatus::InQueue)
        return LookingForBattleState::LookingForBattle;
    return playerSquadStatus == SquadStatus::Ready ? LookingForBattleState::LobbySelfReady
                                                   : LookingForBattleState::Lobby;
}

void MatchingPanelModel::OnEnabled()
{
    using Self = MatchingPanelModel;
    auto& facade = MetaFacade::Current();
    const auto squad = ToObservable(facade.GetStateProperty<SquadState>());
    const auto matching = ToObservable(facade.GetStateProperty<MatchingInfoState>())
                              .Map([](const std::shared_ptr<MatchingInfoState>& info) { return info->State; })
                              .Changed();

    const Delegate<void(const MatchingState&, const Squad&)> onStates(this, &Self::HandleStatesChanged);
    const Delegate<void(const std::shared_ptr<const SquadEvent>&)> onEvent(this, &Self::HandleSquadEvents);
    _disposeOnDisable.Add(CombineLatest(matching, squad).Subscribe(onStates));
    _disposeOnDisable.Add(facade.GetObservable<SquadEvent>().Subscribe(onEvent));
    _disposeOnDisable.Add(squad.Subscribe(Delegate<void(const Squad&)>(this, &Self::HandleSquadSize)));
}

void MatchingPanelModel::HandleStatesChanged(const MatchingState& matchingState, const Squad& squad)
{
    if (!squad)
        return OnMatchingRefresh(1, StateFromMatchingState(matchingState));

    if (matchingState == MatchingState::InActiveBattle)
        OnMatchingRefresh(squad->Capacity, LookingForBattleState::InActiveBattle);

    auto& members = squad->Members;
    CountPlayersReady.SetToggleValue(
        static_cast<int>(std::ranges::count(members, SquadStatus::Ready, &SquadMemberState::StatusInSquad)));

    const auto self = std::ranges::find(members, ClientApp::Instance().ProfileGuid(), &SquadMemberState::Uuid);
    if (self == members.end())
        OnMatchingRefresh(1, StateFromMatchingState(matchingState));
    else
        OnMatchingRefresh(squad->Capacity, GetNewLookingForBattleState(self->StatusInSquad, squad->SquadStatus));
}

void MatchingPanelModel::HandleSquadEvents(const std::shared_ptr<const SquadEvent>& event)
{
    if (dynamic_cast<const SquadEvent::Matchmaking::Finished*>(event.get()))
        State.SetToggleValue({State.Value().Capacity, LookingForBattleState::InActiveBattle});
}

void MatchingPanelModel::HandleSquadSize(const Squad& squad)
{
    const int members = squad ? static_cast<int>(squad->Members.size()) : 1;
    CountMates.SetToggleValue(members - 1);
    AddSquadButtonVisible.SetToggleValue(members < LARGEST_SQUAD &&
                                         !ClientApp::Instance().ABTestingFlags().HasAnyHardBattleFlag());
}

void MatchingPanelModel::OnMatchingRefresh(int capacity, LookingForBattleState state)
{
    if (state == LookingForBattleState::LookingForBattle)
        StartMatchingTimer();
    State.SetToggleValue({capacity, state});
}

void MatchingPanelModel::StartMatchingTimer()
{
    _timerTween.Kill();
    MatchingTime.SetValue(0);
    const Delegate<void(float)> set(this, &MatchingPanelModel::SetMatchingTime);
    _timerTween.SetTween(TweenTo([] { return 0.0f; }, set, LONGEST_TIME, LONGEST_TIME).SetEase(Ease::Linear));
}

void MatchingPanelModel::EnqueueUserToMatch() { PublishMessage<EnqueueUserToMatchMessage>(); }

void MatchingPanelModel::CancelMatching()
{
    _timerTween.Kill();
    if (State.Value().Capacity > 1)
        SendUnReadinessToSquadLobby();
    else
        PublishMessage<DequeueUserFromMatchingMessage>();
}

void MatchingPanelModel::SendReadinessToSquadLobby()
{
    PublishMessage<UpdateSquadPlayerStatusCommand>({SquadStatus::Ready});
}

void MatchingPanelModel::SendUnReadinessToSquadLobby()
{
    PublishMessage<UpdateSquadPlayerStatusCommand>({SquadStatus::NotReady});
}

}
