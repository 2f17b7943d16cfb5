#pragma once

#include "app/views/player_class_info_view.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/leagues/ladder/meta_league_model.h"
#include "ui/flying/flying_points.h"
#include "ui/loop_scroll/i_loop_scroll_data_source.h"

namespace Lib::Engine
{
class Slider;
}

namespace App::Client::Meta::Views
{

// One stage of the strip: its reward, and the piece of the bar that leads to the next.
class LeagueGiftView final : public SceneBehaviour, public UI::LoopScroll::ILoopScrollItem<LeagueStageData>
{
public:
    static std::string GetTutorialName(const std::string& playerClassMetaUid, const std::string& stageMetaUid)
    {
        return "LeagueGift_" + playerClassMetaUid + "_" + stageMetaUid;
    }

    void Init(const LeagueStageData& setting) override;

    // Opens the stage and runs its bar, with a factor below 1 in less time; Setting() has the outcome. Stopping the
    // fiber stops the bar.
    Fiber PlayFillAnimation(int currentAmountPoints, int lastAmountPoints, float timeFactor);
    const LeagueStageData& Setting() const { return _setting; }

    static void Describe(TypeBuilder<LeagueGiftView>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _onDisable.UnsubscribeAll(); }
    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    void SwitchPrizeState(PrizeState state);
    void RefreshClaim();
    void SetupReward();
    void SetupCrate(const Mechanic::Meta::Configs::CrateConfig& crate);
    void SetupSlider();
    void ShowMarker(bool isShown);
    float GetFractionAndSetupPlaceColor(int points);
    bool IsLastStage() const { return _setting.MaxPoints == _setting.MinPoints; }

    void CollectReward();
    void TakeAnswer(const std::string& stageId, PrizeState state);

    float _sliderAnimationTime = 2;
    Ref<Image> _leagueIcon;
    Ref<TextLabel> _chestNameOrCurrencyText;
    Ref<UI::FlyingItems::FlyingOriginComponent> _flyingOrigin;
    std::vector<Ref<SceneNode>> _card; // not for a stage without reward
    Ref<SceneNode> _getRewardGo;
    Ref<SceneNode> _spinner;
    Ref<SceneNode> _shiningGo;
    Ref<Image> _chestGo;
    Ref<SceneNode> _crystalsGo;
    Ref<SceneNode> _coinsGo;
    Ref<PlayerClassInfoView> _playerClassCard;
    Ref<SceneNode> _dotLockedGo;
    Ref<SceneNode> _dotAvailableGo;
    Ref<SceneNode> _dotGotGo;
    Ref<TextLabel> _placeText;
    Lib::Engine::Color _placePassedColor = Lib::Engine::Color::White();
    Ref<TextLabel> _leaguePointsText;
    Ref<Lib::Engine::Slider> _progressSlider;
    Ref<Image> _progressLeagueIcon;
    Ref<Button> _button;
    AudioKey* _openSound = nullptr;
    AudioKey* _claimSound = nullptr;

    LeagueStageData _setting;
    PrizeState _shownState{};
    Lib::Engine::WeakSequencePtr _fill;
    Unsubscriber _unsubscriber, _onDisable;
};

}
