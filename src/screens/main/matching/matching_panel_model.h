#pragma once

#include "engine_support/timing/weak_tween_ptr.h"
#include "meta/states/matching_info_state.h"
#include "screens/main/matching/looking_for_battle_state.h"
#include "screens/names.h"
#include "ui/views/stateful_ui_component.h"

namespace App::Client::Meta::States
{
struct SquadEvent;
struct SquadState;
}

namespace App::Client::Meta::Views
{

// Makes one state of those of the matchmaking and of the squad; in a squad the squad's wins. Requests change nothing
// here: their answers do.
class MatchingPanelModel final : public UI::IUIComponentModel, public Lib::Engine::Receiver
{
public:
    static constexpr int LARGEST_SQUAD = 3;
    static constexpr int LONGEST_TIME = 1000;

    LookingForBattleStateReactiveProperty State;
    Lib::Basis::IntReactiveProperty CountPlayersReady;
    Lib::Basis::IntReactiveProperty CountMates;
    Lib::Basis::IntReactiveProperty MatchingTime; // whole seconds
    Lib::Basis::BoolReactiveProperty AddSquadButtonVisible;

    void EnqueueUserToMatch();
    void CancelMatching();
    void SendReadinessToSquadLobby();
    void SendUnReadinessToSquadLobby();
    void ResetError() { State.SetValue({State.Value().Capacity, LookingForBattleState::Lobby}); }

    void OnEnabled() override;
    void OnDisabled() override { _disposeOnDisable.Clear(); }
    void Dispose() override { _timerTween.Kill(); }

private:
    using MatchingState = Mechanic::Matching::Model::MatchingState;
    using Squad = std::shared_ptr<States::SquadState>;

    void HandleStatesChanged(const MatchingState& matchingState, const Squad& squad);
    void HandleSquadEvents(const std::shared_ptr<const States::SquadEvent>& event);
    void HandleSquadSize(const Squad& squad);
    void OnMatchingRefresh(int capacity, LookingForBattleState state);
    void StartMatchingTimer();
    void SetMatchingTime(float seconds) { MatchingTime.SetToggleValue(Lib::Engine::TruncTo<int>(seconds)); }

    Lib::Engine::WeakTweenPtr<> _timerTween;
    Lib::Engine::CompositeDisposable _disposeOnDisable;
};

}
