#pragma once

#include "engine/tween/ease.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/names.h"

namespace Lib::Engine::UI::LoopScroll
{
class LoopScrollRect;
}

namespace App::Client::Meta::Views::BattlePass
{

struct AnimationSettings
{
    float Duration = 1;
    Lib::Engine::Ease Type = Lib::Engine::Ease::Linear;

    static void Describe(TypeBuilder<AnimationSettings>& type);
};

// Moves a list of equal cells so that one of them stands in its middle.
class ScrollAnimator
{
public:
    explicit ScrollAnimator(UI::LoopScroll::LoopScrollRect& scroll);

    // at once; ends a way that is under way
    void ForceSetIndex(int index);

    // Nothing happens while it is on its way.
    void SuggestIndex(int index);
    void ScrollFromToIndices(int from, int to, const AnimationSettings& settings,
                             const Lib::Engine::Delegate<void()>& onDone);

    bool IsAnimationPlaying() const { return _scrollAnimation.Tween().IsActive(); }
    void Stop() { _scrollAnimation.Kill(); }

private:
    void PlaceAt(float index);

    Ref<UI::LoopScroll::LoopScrollRect> _scroll;
    Lib::Engine::WeakTweenPtr<> _scrollAnimation;
};

}
