#pragma once

#include "app/meta/meta_routes.h"
#include "engine_support/prefs/player_preference.h"
#include "screens/store/battle_pass/scroll_animator.h"
#include "screens/store/battle_pass/stage_item_view.h"
#include "ui/loop_scroll/i_loop_scroll_data_source.h"

namespace App::Client::Meta::Views::BattlePass
{

// The tab with the season's track.
//
// - Points that came since it was last drawn are counted up: this one tween moves text, bars, marks and locks, and the
//   track scrolls along.
// - A season's first opening sweeps over the whole track; later ones begin at the current level, or where the player
//   has left it by a tap on a reward.
// - A fresh state is drawn in place.
class BattlePassRewardsPresenter final : public SceneBehaviour,
                                         public UI::Routing::IUIRouteView<Routes::MetaBattlePassRoute::Rewards>
{
public:
    void Init(const std::shared_ptr<Routes::MetaBattlePassRoute::Rewards>& route) override;

    static void Describe(TypeBuilder<BattlePassRewardsPresenter>& type);

private:
    using XpData = BattlePassModel::XpData;

    struct Track final : UI::LoopScroll::ILoopScrollDataSource
    {
        std::vector<BattlePassModel::Stage> Stages;
        DrawnProgress Drawn;

        void ProvideData(SceneNode& cell, int index) override;
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnDestroyed() override { _disposeOnDestroy.Dispose(); }

    void SetStages(const std::vector<BattlePassModel::Stage>& stages);
    void DrawStages();
    void SetXp(const XpData& xp);
    void SetDrawnPoints(float points);
    void WriteXp(const XpData& xp);
    void AnimateXpChange(const XpData& from, const XpData& to);
    void SetSeason(const BattlePassSeasonModel::SeasonDescription& season);
    void OnHasPremiumChanged(bool hasPremium);

    Fiber OnOpen();
    void SignalVisibleItems();
    void OnRewardSelected(const RewardData& reward);
    void OnBuyLevelButton();

    Ref<TextLabel> _levelText;
    Ref<TextLabel> _xpText;
    Ref<Image> _xpBar;
    Ref<RewardInfoView> _selectedReward;
    Ref<SpecialRewardView> _specialRewardView;
    Ref<Image> _freePassImage;
    Ref<Image> _elitePassImage;
    float _xpAddAnimationTime = 1.5f;
    AnimationSettings FirstShow{3, Lib::Engine::Ease::InOutQuad};
    Ref<UI::LoopScroll::LoopScrollRect> _scroll;
    Ref<Button> _buyLevels;
    Ref<TextLabel> _buyLevelButtonText;
    Ref<SceneNode> _buyPremiumButton;

    BattlePassUiModel _uiModel;
    BattlePassModel _model;
    BattlePassSeasonModel _seasonModel;

    const Lib::Engine::Prefs::PlayerPreference<std::int32_t> _lastXpStorage{"BattlePassPresenter#LastXp", 0};
    const Lib::Engine::Prefs::PlayerPreference<std::string> _lastOpenedSeason{"MetaBattlePass#LastOpenedSeason", ""};

    const std::shared_ptr<Track> _track = std::make_shared<Track>();
    std::optional<ScrollAnimator> _scrollAnimator;
    Lib::Engine::WeakTweenPtr<> _xpAddAnimation;
    XpData _written;
    int _lastVisibleItem = -1;
    bool _keepsPosition = false;
    Lib::Engine::CompositeDisposable _disposeOnDestroy;
};

}
