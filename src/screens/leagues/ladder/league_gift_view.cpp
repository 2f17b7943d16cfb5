/*
 * Shows one stage of the league ladder: its reward, the state of its prize and its part of the
 * progress bar. Init takes the stage's data and sets up all three. A press publishes a request;
 * the claim parts then follow the orders under way, and the answer arrives as a message matched by
 * stage id. PlayFillAnimation moves the bar from old points to new ones and keeps the stored
 * points in step, so that the final setup agrees with what was animated.
 */
#include "screens/leagues/ladder/league_gift_view.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "config/classes/player_class_config.h"
#include "config/loot/loot_drop_table.h"
#include "config/meta/crate_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "net/meta/protocol/league_api.h"
#include "screens/meta_access.h"
#include "screens/social/guide/tutorial_ui_target.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Mechanic::League::Messages;
namespace Configs = Mechanic::Meta::Configs;
using Mechanic::Store::Model::StoreProductType;

void LeagueGiftView::OnCreated()
{
    _button->OnClick().Add({this, &LeagueGiftView::CollectReward});
    // One generic handler serves both kinds of received reward, since it needs nothing but the
    // StageId.
    auto onReceived = [this](auto& message) { TakeAnswer(message.StageId, PrizeState::Got); };
    HearMessage<LeagueRewardReceivedMessage>(onReceived, _unsubscriber);
    HearMessage<LeagueCrateRewardReceivedMessage>(onReceived, _unsubscriber);
    // A failed request returns the stage to Opened, so the reward can be claimed again.
    HearMessage<LeagueRewardFailedMessage>([this](auto& message) { TakeAnswer(message.StageId, PrizeState::Opened); },
                                           _unsubscriber);
}

void LeagueGiftView::OnEnabled()
{
    // Starting or finishing an order changes what the claim button may show, even while the prize
    // state stays the same.
    FollowState<States::OrdersState>([this](auto&) { RefreshClaim(); }, _onDisable);
}

void LeagueGiftView::Init(const LeagueStageData& setting)
{
    // A fill still running for the previous stage would go on writing its points into the new
    // setting.
    _fill.Kill();
    _setting = setting;
    ShowPart(_leagueIcon, bool(setting.LeagueIcon));
    if (setting.LeagueIcon)
        _leagueIcon->SetSprite(setting.LeagueIcon);
    WriteNumber(_placeText, setting.MinPoints);
    SwitchPrizeState(setting.PrizeState);
    SetupReward();
    SetupSlider();
    TutorialUITarget::On(_button->Node())
        .SetTutorialName(GetTutorialName(setting.PlayerClassMetaUid, setting.StageMetaUid));
}

void LeagueGiftView::SwitchPrizeState(PrizeState state)
{
    // Must be set before RefreshClaim, which reads it.
    _shownState = state;
    RefreshClaim();
    ShowPart(_dotLockedGo, state == PrizeState::Locked);
    ShowPart(_dotAvailableGo, state == PrizeState::Opened);
    ShowPart(_dotGotGo, state == PrizeState::Got);
}

void LeagueGiftView::RefreshClaim()
{
    // Only an order for this very stage counts; a claim on another stage leaves this button
    // usable.
    const bool isClaimed = OrdersUnderWay().Has<Calls::LeagueRewardRequest>(
        [this](auto& order) { return order.StageId == _setting.StageMetaUid; });
    // For an opened stage with a reward, the claim part and the spinner exclude each other:
    // without an order the first is shown, with one the second. The shine stays on in both cases.
    const bool isClaimable = _shownState == PrizeState::Opened && _setting.RewardType != StoreProductType::None;
    _button->SetInteractable(_shownState == PrizeState::Opened && !isClaimed);
    ShowPart(_getRewardGo, isClaimable && !isClaimed);
    ShowPart(_spinner, isClaimable && isClaimed);
    ShowPart(_shiningGo, isClaimable);
}

// -- the reward

void LeagueGiftView::SetupReward()
{
    const auto type = _setting.RewardType;
    for (auto& part : _card)
        ShowPart(part, type != StoreProductType::None);
    ShowPart(_crystalsGo, type == StoreProductType::Hard);
    ShowPart(_coinsGo, type == StoreProductType::Soft);
    // Both are hidden first because Init may reuse the view; SetupCrate then shows at most one of
    // them.
    ShowPart(_chestGo, false);
    ShowPart(_playerClassCard, false);

    const bool isCurrency = type == StoreProductType::Hard || type == StoreProductType::Soft;
    // Clears the text for anything but a currency. A crate writes its own text afterwards, so this
    // line has to come first.
    WriteText(_chestNameOrCurrencyText, isCurrency ? std::to_string(_setting.RewardAmount) : "");
    if (type == StoreProductType::Crate)
        SetupCrate(Deref(_setting.Reward));
}

// A chest appears as a picture with its title. Any other crate has to give exactly one player
// class, and that class's card is shown instead.
void LeagueGiftView::SetupCrate(const Configs::CrateConfig& crate)
{
    if (crate.Type == Configs::CrateType::Chest)
    {
        // Without an icon of its own, the chest keeps the sprite it already has.
        if (crate.LeagueChestIcon)
            _chestGo->SetSprite(crate.LeagueChestIcon);
        WriteKey(_chestNameOrCurrencyText, crate.Title());
        return ShowPart(_chestGo, true);
    }

    auto& drops = crate.DropTable->AlwaysDrops();
    // Two certain drops, or a single one of another kind, both leave this null. The error is then
    // logged, and the card stays hidden with an empty text.
    auto* given = drops.size() == 1 ? dynamic_cast<Configs::ABPlayerClassConfig*>(drops.front().Item.get()) : nullptr;
    if (!given)
        return Logging::DebugLogger::LogError(crate.Name() + " must have only one PlayerClassConfig in drop table!");

    auto* playerClass = given->Config();
    WriteText(_chestNameOrCurrencyText, Wrapped("terms.player_class.many") + ": " + Wrapped(playerClass->NameKey()));
    _playerClassCard->Init(playerClass);
    ShowPart(_playerClassCard, true);
}

void LeagueGiftView::CollectReward()
{
    // An opened stage without a reward still has a pressable button, so such a press is turned
    // away here.
    if (_setting.PrizeState != PrizeState::Opened || _setting.RewardType == StoreProductType::None)
        return;
    // Nothing is redrawn at this point; the spinner appears when RefreshClaim finds the order
    // under way.
    PublishMessage<RequestLeagueRewardMessage>({_flyingOrigin, _setting});
}

void LeagueGiftView::TakeAnswer(const std::string& stageId, PrizeState state)
{
    // The messages carry answers for other stages too, and those are ignored.
    if (stageId != _setting.StageMetaUid)
        return;
    SwitchPrizeState(state);
    // The state changes in any case, but the sound plays only for a success and while the view is
    // on.
    if (state == PrizeState::Got && IsOn())
        _claimSound->GetAudioData().Play();
}

// -- the bar

float LeagueGiftView::GetFractionAndSetupPlaceColor(int points)
{
    // Exactly at MinPoints the text is still white; the passed color starts one point higher.
    _placeText->SetColor(points > _setting.MinPoints ? _placePassedColor : Color::White());
    if (IsLastStage())
        return 0;
    // Not clamped. From 100 to 200, 150 points give 0.5, 250 give 1.5 and 50 give -0.5, which lets
    // SetupSlider tell whether the player stands within this stage.
    return static_cast<float>(points - _setting.MinPoints) /
           static_cast<float>(_setting.MaxPoints - _setting.MinPoints);
}

void LeagueGiftView::ShowMarker(bool isShown)
{
    ShowPart(_progressSlider->HandleRect(), isShown);
    ShowPart(_progressLeagueIcon, isShown);
    ShowPart(_leaguePointsText, isShown);
    if (isShown)
        WriteNumber(_leaguePointsText, _setting.CurrentPoints);
}

void LeagueGiftView::SetupSlider()
{
    const float fraction = GetFractionAndSetupPlaceColor(_setting.CurrentPoints);
    ShowPart(_progressSlider, !IsLastStage());
    _progressSlider->SetValue(fraction);
    // The upper end is excluded: at 200 points of a stage from 100 to 200 the fraction is 1 and
    // the marker is hidden. A following stage that starts at 200 shows it at 0, so it doesn't
    // appear twice.
    ShowMarker(!IsLastStage() && fraction >= 0 && fraction < 1);
}

// Opens a locked stage first, then runs the bar and the number together. The last stage has no bar
// and ends right after its setup.
Fiber LeagueGiftView::PlayFillAnimation(int currentAmountPoints, int lastAmountPoints, float timeFactor)
{
    if (_setting.PrizeState == PrizeState::Locked)
    {
        SwitchPrizeState(_setting.PrizeState = PrizeState::Opened);
        _openSound->GetAudioData().Play();
    }

    // Puts the view back to the old points, so the animation starts from there whatever was shown
    // before.
    _setting.CurrentPoints = lastAmountPoints;
    SetupSlider();
    if (IsLastStage())
        co_return;

    // The bar covers only its own stage: with a range from 100 to 200 and 260 points now, it stops
    // at 200.
    const int end = std::clamp(currentAmountPoints, _setting.MinPoints, _setting.MaxPoints);
    // Each step stores the points as well as writing them, so the SetupSlider on completion works
    // from the last value counted.
    auto count = [this](int points) { WriteNumber(_leaguePointsText, _setting.CurrentPoints = points); };
    const float time = _sliderAnimationTime * timeFactor;
    const auto fill = MakeSequence().SetTarget(this).SetEase(Ease::InOutCubic);
    // Join runs the count alongside the slider. The target fraction is worked out right here, so
    // the place text takes its final color at the start.
    fill.Append(TweenTo(*_progressSlider, &Slider::Value, &Slider::SetValue, GetFractionAndSetupPlaceColor(end), time))
        .Join(TweenTo([lastAmountPoints] { return lastAmountPoints; }, count, end, time))
        .OnComplete([this] { SetupSlider(); });
    _fill.SetTween(fill);

    // If the fiber is destroyed while it waits, this destructor still runs and stops the sequence,
    // which would otherwise go on without it.
    const struct KillAtEnd
    {
        Tween Running;
        ~KillAtEnd() { Running.Kill(); }
    } guard{fill};
    co_await fill;
}

void LeagueGiftView::Describe(TypeBuilder<LeagueGiftView>& type)
{
    // Fields without the Required mark may be left unset in a layout, such as the spinner or the
    // currency parts.
    type.Define<SceneBehaviour>({
        FIELD(_sliderAnimationTime),
        FIELD(_leagueIcon, .Required = true),
        FIELD(_chestNameOrCurrencyText),
        FIELD(_flyingOrigin),
        FIELD(_card),
        FIELD(_getRewardGo),
        FIELD(_spinner),
        FIELD(_shiningGo),
        FIELD(_chestGo, .Required = true),
        FIELD(_crystalsGo),
        FIELD(_coinsGo),
        FIELD(_playerClassCard, .Required = true),
        FIELD(_dotLockedGo),
        FIELD(_dotAvailableGo),
        FIELD(_dotGotGo),
        FIELD(_placeText, .Required = true),
        FIELD(_placePassedColor),
        FIELD(_leaguePointsText),
        FIELD(_progressSlider, .Required = true),
        FIELD(_progressLeagueIcon),
        FIELD(_button, .Required = true),
        FIELD(_openSound, .Required = true),
        FIELD(_claimSound, .Required = true),
    });
}

}
