#pragma once

#include "meta/states/orders_state.h"
#include "screens/main/matching/matching_panel_model.h"
#include "screens/main/matching/squad_mode_choose_modal_view.h"
#include "ui/navigation/i_go_back_event_target.h"
#include "ui/views/initializable_ref.h"

namespace App::Client::Meta::Views
{

class DownloadProgressPanelComponent;
class TutorialView;

// The battle button, and the panels that take its place: ready, queued, failed. The back key leaves the queue.
class MatchingPanelPresenter final : public UI::StatefulUIComponent<MatchingPanelModel>,
                                     public UI::Navigation::IGoBackEventTarget
{
public:
    struct MatchingControlsSetting
    {
        Ref<Button> BattleButton;
        Ref<Button> ReadyButton;
        Ref<Button> CancelReadinessButton;
        Ref<Button> CancelMatchingButton;
        Ref<Button> ResetErrorButton;
        Ref<Button> SquadModeButton;
        Ref<Button> LeaveSquadButton;
        Ref<Button> DownloadCoverButton; // unseen; takes the taps on the first two while the download greys them

        std::vector<UI::BoolInitializableRef> SquadModeLabelHolders; // for squads of 1, 2, ...
        UI::BoolInitializableRef BattleButtonSwitcher;
        UI::BoolInitializableRef ReadyButtonSwitcher;
        UI::BoolInitializableRef LeaveSquadButtonSwitcher;
        UI::BoolInitializableRef AddSquadMemberButtonSwitcher;
        UI::IntInitializableRef PlayersReadyControl;
        UI::IntInitializableRef SquadCapacityControl;
        UI::IntInitializableRef MatesControl;

        Ref<TextLabel> TimerMatchingText;
        Ref<TextLabel> ErrorText;

        static void Describe(TypeBuilder<MatchingControlsSetting>& type);
    };

    // Each may be none.
    struct MatchingStatesSetting
    {
        Ref<AnimatedShowing> Lobby;
        Ref<AnimatedShowing> ReadyLobby;
        Ref<AnimatedShowing> LookingForBattle;
        Ref<AnimatedShowing> MatchingError;

        static void Describe(TypeBuilder<MatchingStatesSetting>& type);
    };

    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<MatchingPanelPresenter>& type);

private:
    std::shared_ptr<MatchingPanelModel> CreateModel() override { return std::make_shared<MatchingPanelModel>(); }
    void StartImpl() override;
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;

    void OnBattleButtonClick();
    void OnDownloadCoverClick();
    void OnSquadModeButtonClick() { _squadModeChooseModalViewSetting->Show(_lastState.Capacity); }
    void OnCancelButtonClick();
    void OnLeaveSquadButtonClick();

    void OnUpdateMatchingTime(const int& seconds);
    void OnChangeState(const MatchingPanelState& state);
    void OnOrders(const std::shared_ptr<States::OrdersState>& orders);
    void OnDownloadFinished();
    void ShowCapacity(int capacity);
    Ref<AnimatedShowing> PreparePanel(LookingForBattleState state);

    MatchingControlsSetting _matchingControlsSetting;
    MatchingStatesSetting _matchingStateSetting;
    std::shared_ptr<SquadModeChooseModalView::Setting> _squadModeChooseModalViewSetting;
    Ref<DownloadProgressPanelComponent> _downloadProgressPanel;
    Ref<TutorialView> _tutorialView; // comes before the first match

    MatchingPanelState _lastState;
};

}
