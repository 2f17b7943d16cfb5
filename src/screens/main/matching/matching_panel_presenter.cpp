#include "screens/main/matching/matching_panel_presenter.h"

#include "app/client/client_app.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "meta/squads/squad_messages.h"
#include "net/meta/protocol/matchmaking_api.h"
#include "screens/main/matching/download_progress_panel_component.h"
#include "screens/meta_access.h"
#include "screens/social/guide/tutorial_view.h"
#include "ui/navigation/go_back_event_trigger.h"
#include "ui/views/observable_extensions.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace UI::Navigation;
using Self = MatchingPanelPresenter;

void MatchingPanelPresenter::StartImpl()
{
    const auto listen = [&](const Ref<Button>& button, const Delegate<void()>& onClick) {
        AddListenerWith(button->OnClick(), onClick, DisposeOnDestroy);
    };
    auto& controls = _matchingControlsSetting;
    listen(controls.BattleButton, {this, &Self::OnBattleButtonClick});
    listen(controls.DownloadCoverButton, {this, &Self::OnDownloadCoverClick});
    listen(controls.CancelMatchingButton, {this, &Self::OnCancelButtonClick});
    listen(controls.ResetErrorButton, {&Model(), &MatchingPanelModel::ResetError});

    // who tests other battle rules fights alone
    if (ClientApp::Instance().ABTestingFlags().HasAnyHardBattleFlag())
        return;

    listen(controls.ReadyButton, {&Model(), &MatchingPanelModel::SendReadinessToSquadLobby});
    listen(controls.CancelReadinessButton, {&Model(), &MatchingPanelModel::SendUnReadinessToSquadLobby});
    listen(controls.SquadModeButton, {this, &Self::OnSquadModeButtonClick});
    listen(controls.LeaveSquadButton, {this, &Self::OnLeaveSquadButtonClick});
}

void MatchingPanelPresenter::SubscribeToState(CompositeDisposable& disposables)
{
    using UI::ObservableExtensions::SubscribeTo;
    auto& model = Model();
    auto& controls = _matchingControlsSetting;
    const Delegate<void(const int&)> onTime(this, &Self::OnUpdateMatchingTime);
    const Delegate<void(const MatchingPanelState&)> onState(this, &Self::OnChangeState);
    const Delegate<void(const std::shared_ptr<States::OrdersState>&)> onOrders(this, &Self::OnOrders);

    disposables.Add(ToObservable(model.MatchingTime).Subscribe(onTime));
    disposables.Add(ToObservable(model.State).Subscribe(onState));
    disposables.Add(ToObservable(StateOf<States::OrdersState>()).Subscribe(onOrders));
    disposables.Add(SubscribeTo(ToObservable(model.CountPlayersReady), controls.PlayersReadyControl));
    disposables.Add(SubscribeTo(ToObservable(model.CountMates), controls.MatesControl));
    disposables.Add(SubscribeTo(ToObservable(model.AddSquadButtonVisible), controls.AddSquadMemberButtonSwitcher));
    disposables.Add(GoBackEventTrigger::Instance().Register(UILayerEnum::Screen, *this));
    AddListenerWith(_downloadProgressPanel->OnDownloadComplete, {this, &Self::OnDownloadFinished}, disposables);
}

// -- what the player does

void MatchingPanelPresenter::OnBattleButtonClick()
{
    if (!DownloadProgressPanelComponent::BattleLoadHandle().IsDone())
        return _downloadProgressPanel->ShowDownloadingPopup();

    if (_tutorialView && TutorialView::ShouldStart())
        return _tutorialView->Show({&Model(), &MatchingPanelModel::EnqueueUserToMatch});
    Model().EnqueueUserToMatch();
}

void MatchingPanelPresenter::OnDownloadCoverClick()
{
    // a finished download is still shown for a moment
    if (!DownloadProgressPanelComponent::BattleLoadHandle().HasSucceeded())
        _downloadProgressPanel->ShowDownloadingPopup();
}

// the back key's too
void MatchingPanelPresenter::OnCancelButtonClick()
{
    if (_matchingControlsSetting.CancelMatchingButton->IsInteractable())
        Model().CancelMatching();
}

void MatchingPanelPresenter::OnLeaveSquadButtonClick()
{
    PublishMessage<Mechanic::Squads::Impl::Messages::LeaveSquadCommand>();
}

void MatchingPanelPresenter::GoBack(GoBackEventData& eventData)
{
    if (_lastState.State != LookingForBattleState::LookingForBattle)
        return;

    eventData.StopPropogation();
    OnCancelButtonClick();
}

// -- what he sees

void MatchingPanelPresenter::OnUpdateMatchingTime(const int& seconds)
{
    _matchingControlsSetting.TimerMatchingText->SetCaption(Format("{0:D2} : {1:D2}", seconds / 60, seconds % 60));
}

void MatchingPanelPresenter::OnChangeState(const MatchingPanelState& state)
{
    _lastState = state;
    ShowCapacity(state.Capacity);

    const auto target = PreparePanel(state.State);
    auto& panels = _matchingStateSetting;
    for (auto& panel : {panels.Lobby, panels.ReadyLobby, panels.LookingForBattle, panels.MatchingError})
        if (panel)
            panel->AnimateIsShown(panel == target);
}

void MatchingPanelPresenter::OnOrders(const std::shared_ptr<States::OrdersState>& orders)
{
    _matchingControlsSetting.CancelMatchingButton->SetInteractable(!orders->Has<Calls::MatchmakingLeaveRequest>());
}

void MatchingPanelPresenter::OnDownloadFinished()
{
    if (_lastState != MatchingPanelState())
        OnChangeState(_lastState);
}

void MatchingPanelPresenter::ShowCapacity(int capacity)
{
    auto& controls = _matchingControlsSetting;
    for (int size = 1; auto& holder : controls.SquadModeLabelHolders)
        holder.Init(size++ == capacity);
    controls.SquadCapacityControl.Init(capacity);
    controls.BattleButtonSwitcher.Init(capacity == 1);
    controls.ReadyButtonSwitcher.Init(capacity != 1);
    controls.LeaveSquadButtonSwitcher.Init(capacity != 1);
}

Ref<AnimatedShowing> MatchingPanelPresenter::PreparePanel(LookingForBattleState state)
{
    auto& controls = _matchingControlsSetting;
    if (const auto error = LookingForBattleStateExt::GetErrorInfo(state))
    {
        Lib::Localization::SetLocalizedKey(*controls.ErrorText, std::string(error->LocalizationKey));
        controls.ResetErrorButton->SetInteractable(error->IsUnrecoverable);
        return _matchingStateSetting.MatchingError;
    }
    if (state == LookingForBattleState::LobbySelfReady)
    {
        controls.CancelReadinessButton->SetInteractable(true);
        return _matchingStateSetting.ReadyLobby;
    }
    if (state == LookingForBattleState::LookingForBattle)
        return _matchingStateSetting.LookingForBattle;

    const bool isDownloading = _downloadProgressPanel->IsInProgress();
    const bool mayStart = state == LookingForBattleState::Lobby && !isDownloading;
    controls.BattleButton->SetInteractable(mayStart);
    controls.ReadyButton->SetInteractable(mayStart);
    controls.DownloadCoverButton->Node().SetActive(isDownloading);
    return _matchingStateSetting.Lobby;
}

void MatchingPanelPresenter::MatchingControlsSetting::Describe(TypeBuilder<MatchingControlsSetting>& type)
{
    type.Define({
        FIELD(BattleButton, .Required = true),
        FIELD(ReadyButton, .Required = true),
        FIELD(CancelReadinessButton, .Required = true),
        FIELD(CancelMatchingButton, .Required = true),
        FIELD(ResetErrorButton, .Required = true),
        FIELD(SquadModeButton, .Required = true),
        FIELD(LeaveSquadButton, .Required = true),
        FIELD(DownloadCoverButton, .Required = true),
        FIELD(SquadModeLabelHolders),
        FIELD(BattleButtonSwitcher),
        FIELD(ReadyButtonSwitcher),
        FIELD(LeaveSquadButtonSwitcher),
        FIELD(AddSquadMemberButtonSwitcher),
        FIELD(PlayersReadyControl),
        FIELD(SquadCapacityControl),
        FIELD(MatesControl),
        FIELD(TimerMatchingText, .Required = true),
        FIELD(ErrorText, .Required = true),
    });
}

void MatchingPanelPresenter::MatchingStatesSetting::Describe(TypeBuilder<MatchingStatesSetting>& type)
{
    type.Define({FIELD(Lobby), FIELD(ReadyLobby), FIELD(LookingForBattle), FIELD(MatchingError)});
}

void MatchingPanelPresenter::Describe(TypeBuilder<MatchingPanelPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_matchingControlsSetting),
        FIELD(_matchingStateSetting),
        FIELD(_squadModeChooseModalViewSetting, .Required = true),
        FIELD(_downloadProgressPanel, .Required = true),
        FIELD(_tutorialView),
    });
}

}
