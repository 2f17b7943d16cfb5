#include "screens/store/battle_pass/scroll_animator.h"

#include "engine/describe/type_builder.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;

ScrollAnimator::ScrollAnimator(UI::LoopScroll::LoopScrollRect& scroll) : _scroll(&scroll) {}

void ScrollAnimator::ForceSetIndex(int index)
{
    Stop();
    _scroll->StopMovement();
    if (_scroll->TotalCount <= 0)
        return;

    // a far one without the cells between
    if (!_scroll->GetItemsRectIfVisible(index))
        _scroll->RefillCells(std::clamp(index, 0, _scroll->TotalCount - 1), true);
    PlaceAt(static_cast<float>(index));
}

void ScrollAnimator::SuggestIndex(int index)
{
    if (!IsAnimationPlaying())
        ForceSetIndex(index);
}

void ScrollAnimator::ScrollFromToIndices(int from, int to, const AnimationSettings& settings,
                                         const Delegate<void()>& onDone)
{
    if (IsAnimationPlaying())
        return;
    ForceSetIndex(from);
    const auto place = std::make_shared<float>(static_cast<float>(from));
    _scrollAnimation.SetTween(TweenTo([place] { return *place; },
                                      [this, place](float index) { PlaceAt(*place = index); }, static_cast<float>(to),
                                      settings.Duration)
                                  .SetTarget(_scroll)
                                  .SetEase(settings.Type)
                                  .OnComplete(onDone));
}

void ScrollAnimator::PlaceAt(float index)
{
    const auto whole = static_cast<int>(index);
    const float cell = _scroll->WayToCenter(1) - _scroll->WayToCenter(0);
    _scroll->ScrollBy(_scroll->WayToCenter(whole) + (index - static_cast<float>(whole)) * cell);
}

void AnimationSettings::Describe(TypeBuilder<AnimationSettings>& type) { type.Define({FIELD(Duration), FIELD(Type)}); }

}
