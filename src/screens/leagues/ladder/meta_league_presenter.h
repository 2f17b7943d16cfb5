#pragma once

#include "app/meta/meta_routes.h"
#include "screens/leagues/ladder/button_scroll_reward.h"
#include "screens/leagues/ladder/league_gift_view.h"
#include "ui/loop_scroll/loop_scroll_rect.h"
#include "ui/loop_scroll/loop_scroll_sources.h"

namespace App::Client::Meta::Views
{

// The league screen: one ladder as a strip of gifts, which fills from the points that the player saw last.
//
// - Its selector says which ladder. A swap is done when the message's publish returns.
// - One fiber drives the strip. A swap, a rebuild and leaving stop it, and a stage that it had not finished is not
//   stored as seen.
class MetaLeaguePresenter final : public SceneBehaviour, public UI::Routing::IUIRouteView<Routes::MetaLeagueRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaLeagueRoute>& route) override;

    static void Describe(TypeBuilder<MetaLeaguePresenter>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    void HandleCurrentRoute(const UI::Routing::RoutePtr& route);
    void SwapModel(const std::string& playerClass);
    void LeaveModel();
    void DropModel();
    void ClearItems();
    void OnLeaguesAddRange(const std::vector<LeagueStageData>& stages);

    Fiber ProgressAnimation();
    Fiber ProgressAnimation(int stageIndex);
    void CancelAnimation();
    void UpdateBlocker();

    Lib::Engine::Tween ScrollToIndex(int index, float timeFactor = 1);
    void KillScrollTween();
    void ScrollToStage(int index);
    void ChangeScrollButtonsState();
    void ChangeScrollButtonState(int index, ButtonScrollReward& button) const;
    void HideScrollButtons();

    Ref<SceneNode> _fullScreenBlocker;
    Ref<ButtonScrollReward> _buttonScrollReward;
    Ref<ButtonScrollAnchor> _buttonScrollAnchor;
    Ref<UI::LoopScroll::LoopHorizontalScrollRect> _scroll;
    Ref<LeagueGiftView> _leagueGiftBlueprint;

    std::optional<MetaLeagueLastSeenPointsHolder> _lastSeenPointsHolder;
    std::optional<MetaLeagueModel> _model;
    const std::shared_ptr<UI::LoopScroll::LoopScrollListSource<LeagueStageData>> _leagueDataSource =
        std::make_shared<UI::LoopScroll::LoopScrollListSource<LeagueStageData>>();
    FiberHandle _animation;
    bool _isFilling = false;
    bool _isScrollButtonHidden = false;
    Unsubscriber _unsubscriber; // of the model
    Unsubscriber _onDestroyUnsubscriber;
};

}
