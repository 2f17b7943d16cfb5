#pragma once

#include "screens/store/battle_pass/reward_views.h"

namespace App::Client::Meta::Views::BattlePass
{

// The level at the end of a stage.
class ProgressBarLevelMarkView final : public SceneBehaviour
{
public:
    void Setup(bool isCompleted, int level, bool withAnimation);

    static void Describe(TypeBuilder<ProgressBarLevelMarkView>& type);

private:
    void OnDisabled() override { StopPulse(); }
    void StopPulse();

    Ref<SceneNode> _notCompleted;
    Ref<RectTransform> _completed;
    std::vector<Ref<TextLabel>> _texts;
    float _scaleSize = 1.3f;
    float _animationTime = 0.15f;

    Lib::Engine::WeakTweenPtr<> _pulse;
};

// How far the track is drawn.
struct TrackProgress
{
    float Points = 0;
    bool HasPremium = false;

    bool operator==(const TrackProgress&) const = default;
};
using DrawnProgress = Lib::Engine::ObservableValue<TrackProgress>;

// One stage of the track: its mark, its two rewards, and the bar from the middle of this stage to that of the next.
// Bar, mark and locks follow the points that are counted up.
class StageItemView final : public SceneBehaviour
{
public:
    // The cell may have shown another stage: nothing is animated.
    void Init(const BattlePassModel::Stage& stage, const DrawnProgress& drawn);

    // how full the bar is
    static float GetFillAmount(const BattlePassModel::Stage& stage, float points);

    static void Describe(TypeBuilder<StageItemView>& type);

private:
    void OnEnabled() override { Follow(); }
    void OnDisabled() override { _following.Clear(); }

    void Follow();
    BattlePassModel::RewardState StateAt(const TrackProgress& drawn, bool isPremium) const;
    void SetXp(const TrackProgress& drawn, bool withAnimation);

    Ref<RewardItemView> _freeReward;
    Ref<RewardItemView> _premiumReward;
    Ref<Image> _progressBar;
    Ref<ProgressBarLevelMarkView> _levelMark;

    BattlePassModel::Stage _stage;
    std::optional<DrawnProgress> _drawn;
    float _points = 0; // drawn last
    Lib::Engine::CompositeDisposable _following;
};

}
