#include "screens/store/battle_pass/reward_views.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "net/meta/protocol/battle_pass_api.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;

static constexpr double drawingSeconds = 0.4;

void DrawnMark::Show(const Ref<Image>& icon, bool isShown)
{
    Stop();
    icon->SetFillAmount(1);
    ShowPart(icon, isShown);
}

void DrawnMark::Draw(const Ref<Image>& icon, const Delegate<void()>& onComplete)
{
    Show(icon, true);
    icon->SetFillAmount(0);
    _drawing.SetTween(
        TweenTo(*icon, &Image::FillAmount, &Image::SetFillAmount, 1, drawingSeconds).OnComplete(onComplete));
}

// -- a reward of the track

void RewardItemView::OnCreated()
{
    _button->OnClick().Add([this] {
        if (!_settings.IsEmpty())
            PublishMessage<RewardItemSelected>({_settings});
    });
}

void RewardItemView::OnEnabled()
{
    HearMessage<BattlePassShowReceivedRewards>({this, &RewardItemView::OnRewardReceived}, _unsubscriber);
    Meta::Views::FollowState<States::OrdersState>([this](auto&) { ShowCall(); }, _unsubscriber);
}

void RewardItemView::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    ShowPart(_unlockVfx, false);
    if (_check.IsPlaying())
        _check.Show(_checkIcon, true);
}

void RewardItemView::Init(const RewardData& reward, RewardState state)
{
    if (std::exchange(_settings, reward).MetaUid != reward.MetaUid)
        _check.Stop();
    ShowPart(_itemViewCanvasGroup, !reward.IsEmpty());
    _baseItemView->SetIcon(reward.Icon);
    _baseItemView->SetBgColor(reward.BackgroundColor);
    ShowPart(_amountText, reward.Amount > 1);
    WriteNumber(_amountText, reward.Amount);
    ShowPart(_unlockVfx, false);
    SetState(state);
}

void RewardItemView::FollowState(RewardState state, bool withEffect)
{
    const auto before = _state;
    if (state == before)
        return;
    SetState(state);
    if (withEffect && before == RewardState::Locked && state == RewardState::Available && !_settings.IsEmpty())
    {
        ShowPart(_unlockVfx, false);
        ShowPart(_unlockVfx, true);
    }
}

void RewardItemView::SetState(RewardState state)
{
    _state = state;
    ShowPart(_lockIcon, state == RewardState::Locked);
    SetItemReceivedState(state == RewardState::Received);
    ShowCall();
}

void RewardItemView::ShowCall()
{
    const bool isAvailable = _state == RewardState::Available;
    const bool isClaimed = isAvailable && OrdersUnderWay().Has<Calls::BattlePassReceiveRewardRequest>(
                                              [this](auto& order) { return order.Stage == _settings.MetaUid; });
    ShowPart(_itemAvailableVfx, isAvailable && !isClaimed);
    ShowPart(_spinner, isClaimed);
    if (isAvailable && !isClaimed)
        _scaleAnimation->Play(false);
    else
        _scaleAnimation->Stop();
}

void RewardItemView::SetItemReceivedState(bool isReceived)
{
    // the mark that is being drawn stands for that state
    if (!isReceived || !_check.IsPlaying())
        _check.Show(_checkIcon, isReceived);
    _itemViewCanvasGroup->SetAlpha(isReceived ? _itemReceivedAlpha : 1);
}

void RewardItemView::OnRewardReceived(const BattlePassShowReceivedRewards& message)
{
    if (message.RewardMetaUid != _settings.MetaUid || _settings.IsEmpty())
        return;
    SetState(RewardState::Received);
    _check.Draw(_checkIcon);
}

// -- the panels beside the track

void RewardInfoView::SetReward(const RewardData& reward)
{
    ShowPart(_emptyView, reward.IsEmpty());
    ShowPart(_rewardView, !reward.IsEmpty());
    _image->SetSprite(reward.Icon);
    // money has no title
    ShowPart(_title, !reward.Title.empty());
    WriteKey(_title, reward.Title);
    ShowPart(_amount, reward.Amount > 1);
    WriteValue(_amount, Format("x{0}", reward.Amount));
}

void RewardInfoView::SetPromoImage(const Ref<Sprite>& sprite) { _promoImage->SetSprite(sprite); }

void SpecialRewardView::SetReward(const BattlePassUiModel::SpecialRewardData& data)
{
    _freeReward->Init(data.Free, data.Free.State);
    _premiumReward->Init(data.Premium, data.Premium.State);
    WriteValue(_levelText, Translated("battle_pass.reward_for_level", {{"[LEVEL]", std::to_string(data.Level + 1)}}));
}

void RewardItemView::Describe(TypeBuilder<RewardItemView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_baseItemView, .Required = true),
        FIELD(_button, .Required = true),
        FIELD(_lockIcon, .Required = true),
        FIELD(_checkIcon, .Required = true),
        FIELD(_itemViewCanvasGroup, .Required = true),
        FIELD(_itemReceivedAlpha),
        FIELD(_amountText, .Required = true),
        FIELD(_unlockVfx),
        FIELD(_itemAvailableVfx),
        FIELD(_spinner),
        FIELD(_scaleAnimation, .Required = true),
    });
}

void RewardInfoView::Describe(TypeBuilder<RewardInfoView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_image, .Required = true), FIELD(_title, .Required = true),
                                 FIELD(_amount, .Required = true), FIELD(_emptyView, .Required = true),
                                 FIELD(_rewardView, .Required = true), FIELD(_promoImage, .Required = true)});
}

void SpecialRewardView::Describe(TypeBuilder<SpecialRewardView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_levelText, .Required = true), FIELD(_freeReward, .Required = true),
                                 FIELD(_premiumReward, .Required = true)});
}

}
