#include "screens/store/battle_pass/stage_item_view.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;

// -- the mark

void ProgressBarLevelMarkView::Setup(bool isCompleted, int level, bool withAnimation)
{
    if (!withAnimation || !isCompleted)
        StopPulse();
    else if (!_completed->Node().IsActive())
        _pulse.SetTween(
            TweenTo(*_completed, &Transform::LocalScale, &Transform::SetLocalScale, Vector3(_scaleSize), _animationTime)
                .SetLoops(2, TweenLoops::BackAndForth));

    ShowPart(_notCompleted, !isCompleted);
    ShowPart(_completed, isCompleted);
    for (auto& text : _texts)
        WriteNumber(text, level);
}

void ProgressBarLevelMarkView::StopPulse()
{
    _pulse.Kill();
    if (_completed)
        _completed->SetLocalScale(Vector3(1));
}

// -- the stage

void StageItemView::Init(const BattlePassModel::Stage& stage, const DrawnProgress& drawn)
{
    _following.Clear();
    _stage = stage;
    _drawn = drawn;
    for (bool isPremium : {false, true})
        (isPremium ? _premiumReward : _freeReward)
            ->Init(isPremium ? stage.PremiumReward : stage.FreeReward, StateAt(drawn.Value(), isPremium));
    SetXp(drawn.Value(), false);
    if (IsOn())
        Follow();
}

void StageItemView::Follow()
{
    _following.Clear();
    if (_drawn)
        _following.Add(_drawn->Subscribe([this](const TrackProgress& drawn) { SetXp(drawn, true); }));
}

BattlePassModel::RewardState StageItemView::StateAt(const TrackProgress& drawn, bool isPremium) const
{
    auto& reward = isPremium ? _stage.PremiumReward : _stage.FreeReward;
    return BattlePassSeasonConfigExtensions::GetRewardState(reward.State == BattlePassModel::RewardState::Received,
                                                            drawn.HasPremium, isPremium, _stage.EndPoints,
                                                            static_cast<int>(drawn.Points));
}

void StageItemView::SetXp(const TrackProgress& drawn, bool withAnimation)
{
    // nobody sees effects of what rushes by
    constexpr int stagesPerStep = 4;
    const float step = drawn.Points - std::exchange(_points, drawn.Points);
    withAnimation &= step < static_cast<float>(stagesPerStep * (_stage.EndPoints - _stage.StartPoints));

    // whoever has N levels has the first N tiles
    _levelMark->Setup(drawn.Points >= static_cast<float>(_stage.EndPoints), _stage.Level + 1, withAnimation);
    _progressBar->SetFillAmount(GetFillAmount(_stage, drawn.Points));
    _freeReward->FollowState(StateAt(drawn, false), withAnimation);
    _premiumReward->FollowState(StateAt(drawn, true), withAnimation);
}

// 0 where the two are equal
static float PartBetween(int from, int to, float points)
{
    return to > from ? std::clamp((points - static_cast<float>(from)) / static_cast<float>(to - from), 0.f, 1.f) : 0;
}

float StageItemView::GetFillAmount(const BattlePassModel::Stage& stage, float points)
{
    const float own = PartBetween(stage.StartPoints, stage.EndPoints, points);
    const float next = PartBetween(stage.EndPoints, stage.NextStageEndPoints, points);
    // the track begins with the first tile
    if (stage.Level == 0)
        return std::min(2 * next, 1.f);
    if (own < 0.5f)
        return 0;
    return next >= 0.5f ? 1 : own - 0.5f + next;
}

void ProgressBarLevelMarkView::Describe(TypeBuilder<ProgressBarLevelMarkView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_notCompleted, .Required = true), FIELD(_completed, .Required = true),
                                 FIELD(_texts), FIELD(_scaleSize), FIELD(_animationTime)});
}

void StageItemView::Describe(TypeBuilder<StageItemView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_freeReward, .Required = true), FIELD(_premiumReward, .Required = true),
                                 FIELD(_progressBar, .Required = true), FIELD(_levelMark, .Required = true)});
}

}
