#pragma once

#include "engine_support/pooling/object_pool.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/cards/entity_views.h"
#include "screens/store/battle_pass/battle_pass_models.h"
#include "ui/effects/ui_scale_animation.h"

namespace App::Client::Meta::Views::BattlePass
{

using RewardData = BattlePassModel::RewardData;

// a tile was tapped
struct RewardItemSelected
{
    RewardData Settings;
};

// The player is back from the screen that showed this reward.
struct BattlePassShowReceivedRewards
{
    std::string RewardMetaUid;
};

// Lets an icon appear as if it were drawn by a hand.
class DrawnMark
{
public:
    void Show(const Ref<Image>& icon, bool isShown);
    void Draw(const Ref<Image>& icon, const Lib::Engine::Delegate<void()>& onComplete = {});
    bool IsPlaying() const { return _drawing.Tween().IsActive(); }
    void Stop() { _drawing.Kill(); }

private:
    Lib::Engine::WeakTweenPtr<> _drawing;
};

// One reward of the track, or of the special stage ahead.
class RewardItemView final : public SceneBehaviour
{
public:
    using RewardState = BattlePassModel::RewardState;

    void Init(const RewardData& reward, RewardState state);

    // One that opens before the player's eyes does so with an effect.
    void FollowState(RewardState state, bool withEffect);

    static void Describe(TypeBuilder<RewardItemView>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void SetState(RewardState state);
    void ShowCall();
    void SetItemReceivedState(bool isReceived);
    void OnRewardReceived(const BattlePassShowReceivedRewards& message);

    Ref<BaseItemView> _baseItemView;
    Ref<Button> _button;
    Ref<SceneNode> _lockIcon;
    Ref<Image> _checkIcon;
    Ref<CanvasGroup> _itemViewCanvasGroup;
    float _itemReceivedAlpha = 0.8f;
    Ref<TextLabel> _amountText;
    Ref<SceneNode> _unlockVfx; // plays whenever it is switched on
    Ref<SceneNode> _itemAvailableVfx;
    Ref<SceneNode> _spinner; // while it is being claimed
    Ref<UI::UIScaleAnimation> _scaleAnimation;

    RewardData _settings;
    RewardState _state = RewardState::Locked;
    DrawnMark _check;
    Unsubscriber _unsubscriber;
};

// What the player has tapped, large.
class RewardInfoView final : public SceneBehaviour
{
public:
    void SetReward(const RewardData& reward);
    void SetPromoImage(const Ref<Lib::Engine::Sprite>& sprite);

    static void Describe(TypeBuilder<RewardInfoView>& type);

private:
    void OnEnabled() override { SetReward({}); }

    Ref<Image> _image;
    Ref<TextLabel> _title;
    Ref<TextLabel> _amount;
    Ref<SceneNode> _emptyView;
    Ref<SceneNode> _rewardView;
    Ref<Image> _promoImage;
};

// The next special stage beyond what is seen of the track.
class SpecialRewardView final : public SceneBehaviour
{
public:
    void SetReward(const BattlePassUiModel::SpecialRewardData& data);

    static void Describe(TypeBuilder<SpecialRewardView>& type);

private:
    Ref<TextLabel> _levelText;
    Ref<RewardItemView> _freeReward;
    Ref<RewardItemView> _premiumReward;
};

}
