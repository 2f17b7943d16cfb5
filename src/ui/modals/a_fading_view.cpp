/*
 * Fades a view in or out through its canvas group, with one fiber doing both directions. Input is
 * off from the start of either fade and returns only when a fade-in completes.
 */
#include "ui/modals/a_fading_view.h"

#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine_support/scene/scene_behaviour_extensions.h"
#include "ui/animated/show_animations.h"

namespace Lib::Engine::UI::ModalWindows
{

void AFadingView::FadeIn(float seconds, Delegate<void()> then)
{
    _canvasGroup->SetInteractable(false);
    _canvasGroup->SetAlpha(0);
    RestartFiber(*this, _fade, Fade(seconds, true, std::move(then), {}));
}

Task<> AFadingView::FadeOut(float seconds, Delegate<void()> then)
{
    // Clicks stop counting as soon as the view begins to leave.
    _listeners.UnsubscribeAll();
    _canvasGroup->SetInteractable(false);

    TaskSource<> over;
    RestartFiber(*this, _fade, Fade(seconds, false, std::move(then), over));
    return over.GetTask();
}

Fiber AFadingView::Fade(float seconds, bool isComing, Delegate<void()> then, TaskSource<> over)
{
    // Starting from the current alpha lets a fade-out take over a half-finished fade-in without a
    // jump.
    const float from = _canvasGroup->Alpha();
    for (float elapsed = 0;; elapsed += static_cast<float>(Clock::Delta()))
    {
        // For 0.5 seconds and frames of 0.2 the parts are 0, 0.4, 0.8 and 1. Zero seconds gives 1
        // at once, without a division.
        const float part = elapsed < seconds ? elapsed / seconds : 1;
        const float alpha = std::lerp(from, isComing ? 1.0f : 0.0f, part);
        _canvasGroup->SetAlpha(alpha);
        if (_frame)
            _frame->SetLocalScale(Vector3(AnimatedElements::WindowAnimation::FrameScale(alpha, isComing)));
        if (part >= 1)
            break;
        co_await NextFrame();
    }

    if (isComing)
        _canvasGroup->SetInteractable(true);
    // The result is set before the callback runs.
    over.SetResult();
    if (then)
        then();
}

void AFadingView::Listen(std::span<const Ref<Button>> buttons, const Delegate<void()>& onClick)
{
    // Repeated calls add listeners; FadeOut and TearDown drop them all together.
    for (auto& button : buttons)
        AddTo(button->OnClick().Add(onClick), _listeners);
}

void AFadingView::TearDown()
{
    AbortFiber(_fade);
    _listeners.UnsubscribeAll();
}

void AFadingView::Describe(TypeBuilder<AFadingView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_canvasGroup, .Required = true), FIELD(_frame)});
}

}
