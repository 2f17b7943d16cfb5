/*
 * Shows one task per slot: AnimatedTaskSlotView decides how a new state gets on screen, and
 * BattlePassTaskView draws it. The slot compares each state with the one it holds and either
 * passes it straight to the card or fades the old task out and slides the new one in, keeping the
 * latest state that arrives meanwhile. The card compares again for its own purpose, to tell a
 * claim just made from a task that was already done, and switches its parent node off in the end.
 * While enabled it also follows the orders, so that a claim under way locks its button.
 */
#include "screens/store/battle_pass/battle_pass_task_view.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "net/meta/protocol/battle_pass_api.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/stat_event_behaviours.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;

// A Goal of 5 puts "5" wherever the localized text has [COUNT].
void WriteDescription(const TextLabel& label, const TaskData& task)
{
    Lib::Localization::SetLocalizedText(label, Wrapped(task.DescriptionKey),
                                        Lib::Localization::NamedParameters{{"[COUNT]", std::to_string(task.Goal)}});
}

// -- the card

void BattlePassTaskView::OnCreated()
{
    // The handlers are added once, at creation, and read _taskData when clicked, because the same
    // card shows one task after another.
    _activateButton->OnClick().Add([this] {
        BattlePassTasksModel::UnlockPremium(
            Statistics::Client::ButtonExtensions::GetReasonForAnalytics(*_activateButton));
    });
    _claimRewardButton->OnClick().Add([this] { BattlePassTasksModel::ClaimPoints(_taskData.Slot); });
}

void BattlePassTaskView::OnEnabled()
{
    // The task's state is unchanged here; running it through SetTaskState again lets button and
    // spinner follow a claim that starts or ends.
    FollowState<States::OrdersState>([this](auto&) { SetTaskState(_taskData.State); }, _unsubscriber);
}

void BattlePassTaskView::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    if (_mark.IsPlaying())
        _mark.Show(_claimedMark, true);
}

void BattlePassTaskView::Init(const TaskData& newTaskData)
{
    // The old data has to be taken out before WriteTask, which draws from _taskData, as the
    // branches below compare the two.
    const auto old = std::exchange(_taskData, newTaskData);
    const bool isDone = newTaskData.State == TaskState::Done, wasDone = old.State == TaskState::Done;
    WriteTask();
    ShowPart(_claimedMark, isDone);

    // the mark of a claim under the player's eyes is drawn to its end
    Node().Parent()->SetActive(true);
    // Only a task that turns Done while shown here gets its mark drawn, and the slot is hidden
    // afterwards. A task already Done at the first Init hides at once, since the empty old data is
    // never the same task. A repeated Done during the drawing matches no branch, so the mark plays
    // on.
    if (isDone && !wasDone && newTaskData.IsSameTask(old))
        _mark.Draw(_claimedMark, {this, &BattlePassTaskView::HideSlot});
    else if (isDone && !(_mark.IsPlaying() && newTaskData.IsSameTask(old)))
        HideSlot();
    else if (!isDone)
        _mark.Stop();
}

void BattlePassTaskView::HideSlot() { Node().Parent()->SetActive(false); }

void BattlePassTaskView::WriteTask()
{
    auto& task = _taskData;
    SetPremiumMode(task.IsPremium);
    SetTaskState(task.State);
    WriteNumber(_rewardPointsText, task.RewardPoints);
    WriteDescription(*_descriptionText, task);
    // 3 of 5 fills 0.6 of the bar, and a Goal of 0 is divided by 1 instead.
    _progressFill->SetFillAmount(static_cast<float>(task.Current) / static_cast<float>(std::max(task.Goal, 1)));
    WriteValue(_progressLabel, Format("{0}/{1}", task.Current, task.Goal));
}

void BattlePassTaskView::SetPremiumMode(bool isPremium)
{
    for (auto& def : _bgDefs)
        def.Graphic->SetColor(isPremium ? def.ColorPremium : def.ColorNormal);
    ShowPart(_iconNormal, !isPremium);
    ShowPart(_iconPremium, isPremium);
}

// Depends on _taskData.Slot being current, so Init stores the data first. An unfinished task shows
// the claim button too, but disabled.
void BattlePassTaskView::SetTaskState(TaskState state)
{
    ShowPart(_activateButton, state == TaskState::NotActivated);
    ShowPart(_claimRewardButton, state == TaskState::InProgress || state == TaskState::RewardAvailable);
    // This means a claim request for the slot is still under way, not that the task is Done; it
    // swaps the button's text for the spinner and blocks a second tap.
    const bool isClaimed = OrdersUnderWay().Has<Calls::BattlePassClaimTaskRequest>(
        [this](auto& order) { return order.Slot == _taskData.Slot; });
    _claimRewardButton->SetInteractable(state == TaskState::RewardAvailable && !isClaimed);
    ShowPart(_claimText, !isClaimed);
    ShowPart(_claimSpinner, isClaimed);
    ShowPart(_flairEffect, state == TaskState::RewardAvailable);
}

void BattlePassTaskView::TearDown()
{
    _mark.Stop();
    // With the data emptied, a card taken up again does not mistake its next task for a continued
    // one.
    _taskData = {};
    _claimRewardButton->SetInteractable(false);
}

// -- the slot

void AnimatedTaskSlotView::OnCreated() { _initialTransformPosition = _animatedRectTransform->AnchoredPosition(); }

void AnimatedTaskSlotView::OnDisabled()
{
    // A transition cut short could leave the face transparent or outside its place, so both are
    // restored after the kill.
    _sequencePtr.Kill();
    PutBack();
}

// One state at most waits for a running transition: if B and then C arrive during it, C replaces
// B, which is never shown.
void AnimatedTaskSlotView::Init(const TaskData& state)
{
    if (_sequencePtr.Tween().IsActive())
        _nextStateToAnimate = state;
    else
        SetOrAnimateState(state);
}

void AnimatedTaskSlotView::SetOrAnimateState(const TaskData& state)
{
    // The same slot with another Index, say 3 after 2, is a new task and slides in. Progress
    // within a task, or a different slot, is set without animation.
    if (state.Slot == _currState.Slot && !state.IsSameTask(_currState))
        return AnimateTransition(state);
    SetState(state);
    PutBack();
}

void AnimatedTaskSlotView::PutBack()
{
    _animatedRectTransform->SetAnchoredPosition(_initialTransformPosition);
    _animatedCanvasGroup->SetAlpha(1);
}

void AnimatedTaskSlotView::AnimateTransition(const TaskData& state)
{
    _sequencePtr.Kill();
    // A mark still being drawn would end in HideSlot and switch the slot off under the new task.
    _taskView->KeepSlot();
    auto& face = *_animatedRectTransform;
    const auto place = _initialTransformPosition;
    // With the place at x = 0, a width of 400 and the padding of 50, the face starts from x =
    // -450.
    const Vector2 outside(place.x - face.Size().x - _translationPadding, place.y);

    // The card changes its content at alpha 0, where the swap can't be seen, and is moved outside
    // before it becomes opaque again.
    const auto exchange = MakeSequence().SetTarget(this);
    exchange.Append(TweenTo(*_animatedCanvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, _disappearDuration))
        .AppendCallback([this, state, outside] {
            SetState(state);
            _animatedRectTransform->SetAnchoredPosition(outside);
            _animatedCanvasGroup->SetAlpha(1);
        })
        .Append(TweenTo(face, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, place,
                        _translationDuration))
        .AppendCallback([this] {
            // The finished sequence is dropped first, so that the waiting state can start one of
            // its own and a later Init does not queue behind this one.
            _sequencePtr.Kill();
            if (const auto next = std::exchange(_nextStateToAnimate, std::nullopt))
                SetOrAnimateState(*next);
        });
    _sequencePtr.SetTween(exchange);
}

void AnimatedTaskSlotView::SetState(const TaskData& state)
{
    _currState = state;
    _taskView->Init(state);
}

void AnimatedTaskSlotView::TearDown()
{
    _currState = {};
    _nextStateToAnimate.reset();
}

void BattlePassTaskView::BgDef::Describe(TypeBuilder<BgDef>& type)
{
    type.Define({FIELD(Graphic, .Required = true), FIELD(ColorNormal), FIELD(ColorPremium)});
}

void BattlePassTaskView::Describe(TypeBuilder<BattlePassTaskView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_bgDefs),
        FIELD(_iconNormal),
        FIELD(_iconPremium),
        FIELD(_rewardPointsText, .Required = true),
        FIELD(_descriptionText, .Required = true),
        FIELD(_progressFill, .Required = true),
        FIELD(_progressLabel, .Required = true),
        FIELD(_claimedMark, .Required = true),
        FIELD(_activateButton, .Required = true),
        FIELD(_claimRewardButton, .Required = true),
        FIELD(_claimText),
        FIELD(_claimSpinner),
        FIELD(_flairEffect),
    });
}

void AnimatedTaskSlotView::Describe(TypeBuilder<AnimatedTaskSlotView>& type)
{
    // The three timings and distances are optional, as the header gives them defaults.
    type.Define<SceneBehaviour>({FIELD(_taskView, .Required = true), FIELD(_animatedRectTransform, .Required = true),
                                 FIELD(_animatedCanvasGroup, .Required = true), FIELD(_translationPadding),
                                 FIELD(_translationDuration), FIELD(_disappearDuration)});
}

}
