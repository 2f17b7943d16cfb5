#include "screens/leagues/micro/micro_league_popup.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/tween/sequence.h"
#include "screens/meta_access.h"
#include "ui/loop_scroll/scroll_rect_extensions.h"

namespace App::Client::Meta::Views::MicroLeagues
{

using namespace Lib::Engine;

// -- a row

void LeaderboardItemFromPopup::Init(const LeaderboardItemModel& data) { _leaderboardItem->Init(_data = data); }

void LeaderboardItemFromPopup::ResetFace() { RectOf(*_leaderboardItem).SetAnchoredPosition({0, 0}); }

void LeaderboardItemFromPopup::StandAt(Vector2 place)
{
    auto &row = RectOf(*this), &face = RectOf(*_leaderboardItem);
    face.SetAnchoredPosition(face.AnchoredPosition() + row.AnchoredPosition() - place);
    row.SetAnchoredPosition(place);
}

Tween LeaderboardItemFromPopup::MoveFace(float way, double seconds)
{
    return TweenTo(RectOf(*_leaderboardItem), &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                   Vector2(0, way), seconds);
}

Tween LeaderboardItemFromPopup::PulseWidth(float duration, float inOutTime)
{
    const float edge = std::min(inOutTime, duration / 2);
    auto widen = [&](float by) {
        return TweenTo(RectOf(*_leaderboardItem), &RectTransform::SizeDelta, &RectTransform::SetSizeDelta,
                       Vector2(by, 0), edge);
    };
    return MakeSequence().Append(widen(_widening)).AppendInterval(duration - 2 * edge).Append(widen(0)).SetTarget(this);
}

// -- the climb

ScrollView& LeaderboardAnimator::Scroll() const { return *Node().FindComponent<ScrollView>(); }

int LeaderboardAnimator::ItemCount() const { return Scroll().Content()->Node().ChildCount(); }

Ref<LeaderboardItemFromPopup> LeaderboardAnimator::Item(int index) const
{
    return Scroll().Content()->Node().Child(index).FindComponent<LeaderboardItemFromPopup>();
}

Ref<LeaderboardItemFromPopup> LeaderboardAnimator::CurrentPlayer() const
{
    for (int index = 0; index < ItemCount(); ++index)
        if (Item(index)->Data().IsHighlighted)
            return Item(index);
    return nullptr;
}

// The rows go back to their pool as they came.
void LeaderboardAnimator::Stop()
{
    _animation.Stop();
    KillTweens(TWEEN_ID, TweenEnd::Complete);
    for (int index = 0; Scroll().Content() && index < ItemCount(); ++index)
        Item(index)->ResetFace();
}

void LeaderboardAnimator::StartAnimation(int toPlace, int newPoints)
{
    Stop();
    const auto player = CurrentPlayer();
    const int places = std::abs(toPlace - player->Data().Place);
    const float duration = std::min(_maxDuration, _stepDuration * static_cast<float>(std::max(1, places)));

    auto showPoints = [player](int points) {
        auto data = player->Data();
        data.Points = points;
        player->Init(data);
    };
    TweenTo([player] { return player->Data().Points; }, showPoints, newPoints, duration)
        .SetTarget(player)
        .SetId(TWEEN_ID);
    if (places > 0)
        player->PulseWidth(duration, _stepDuration * _widthAnimationTimeMultiplier).SetId(TWEEN_ID);
    _animation = StartFiber(*this, Climb(player, toPlace - 1, duration));
}

Fiber LeaderboardAnimator::Climb(Ref<LeaderboardItemFromPopup> item, int targetIndex, float duration)
{
    const Ref<ScrollView> scroll = &Scroll();
    int index = item->Node().SiblingIndex();
    const double step = duration / std::max(1, std::abs(targetIndex - index));
    while (index != targetIndex)
    {
        const bool sinks = index < targetIndex;
        index += sinks ? 1 : -1;
        const auto passed = Item(index);
        const float way = RectOf(*passed).AnchoredPosition().y - RectOf(*item).AnchoredPosition().y;
        const auto follow = TweenTo(
            [scroll] { return scroll->NormalizedPosition(RectAxis::Vertical); },
            [scroll](float position) { scroll->SetNormalizedPosition(RectAxis::Vertical, position); },
            UI::ScrollRectExtensions::GetScrollToCenterNormalizedPosition(*scroll, RectOf(*passed), RectAxis::Vertical),
            step);

        // The lower row is drawn above the other, and he is to pass above all: he sinks from his new place.
        if (sinks)
            ChangePlaces(*item, *passed);
        co_await MakeSequence()
            .Append(item->MoveFace(sinks ? 0 : way, step))
            .Join(passed->MoveFace(sinks ? 0 : -way, step))
            .Join(follow)
            .SetTarget(this)
            .SetId(TWEEN_ID);
        if (!sinks)
            ChangePlaces(*item, *passed);
        UpdatePlacesFromSiblingIndices();
        _stepSound->GetAudioData().Play();
    }
}

void LeaderboardAnimator::ChangePlaces(LeaderboardItemFromPopup& item, LeaderboardItemFromPopup& passed)
{
    // at once, since the next step measures before the column is laid out
    const auto place = RectOf(passed).AnchoredPosition();
    passed.StandAt(RectOf(item).AnchoredPosition());
    item.StandAt(place);
    item.Node().SetSiblingIndex(passed.Node().SiblingIndex());
}

void LeaderboardAnimator::UpdatePlacesFromSiblingIndices()
{
    for (int index = 0; index < ItemCount(); ++index)
    {
        auto data = Item(index)->Data();
        data.Place = index + 1;
        Item(index)->Init(data);
    }
}

// -- the window

void MicroLeaguePopupPresenter::Init(std::shared_ptr<UI::ModalWindows::IModalSetting> modalSettings, int prevPoints)
{
    _modalSettings = std::move(modalSettings);
    const auto state = MicroLeaguePopupModel::BuildPlayers(*StateOf<MicroLeagueState>().Value(), prevPoints);
    _place.Init(state.NewPlace);
    _closeButton.Init({this, &MicroLeaguePopupPresenter::Hide});

    // an earlier climb has changed the order of the rows
    _leaderboard->TearDown();
    _leaderboard->Init(state.Players);
    StartFiber(*this, Animate(state.NewPlace, state.NewPoints));
}

Fiber MicroLeaguePopupPresenter::Animate(int newPlace, int newPoints)
{
    co_await NextFrame();
    _animator->ScrollToPlayer();
    co_await Seconds(_pause);
    _animator->StartAnimation(newPlace, newPoints);
}

void LeaderboardAnimator::ScrollToPlayer()
{
    UI::ScrollRectExtensions::ScrollToCenter(Scroll(), RectOf(*CurrentPlayer()), RectAxis::Vertical);
}

void MicroLeaguePopupPresenter::Hide()
{
    if (const auto setting = std::exchange(_modalSettings, nullptr))
        setting->Hide();
}

void LeaderboardItemFromPopup::Describe(TypeBuilder<LeaderboardItemFromPopup>& type)
{
    type.Define<SceneBehaviour>({FIELD(_leaderboardItem, .Required = true), FIELD(_widening)});
}

void LeaderboardAnimator::Describe(TypeBuilder<LeaderboardAnimator>& type)
{
    type.Define<SceneBehaviour>({FIELD(_maxDuration), FIELD(_stepDuration), FIELD(_widthAnimationTimeMultiplier),
                                 FIELD(_animateToPlace), FIELD(_stepSound, .Required = true)});
    type.Needs<ScrollView>();
}

void MicroLeaguePopupPresenter::Describe(TypeBuilder<MicroLeaguePopupPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_place), FIELD(_leaderboard, .Required = true),
                                 FIELD(_animator, .Required = true), FIELD(_closeButton), FIELD(_pause)});
}

}
