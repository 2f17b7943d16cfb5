/*
 * Builds the tweens that bring a UI element in and take it out, by fading, by fading with a scaled
 * frame, or by moving. Initialize must come first, since it looks up the canvas group or rectangle
 * that the tweens work on. AnimateShow and AnimateHide then take a tween from the concrete class
 * and add the ease and the switching of input. Lacks names what a node misses before anything is
 * played.
 */
#include "ui/animated/show_animations.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas_group.h"

namespace Lib::Engine::UI::AnimatedElements
{

void ImmediateToggleAnimation::Describe(TypeBuilder<ImmediateToggleAnimation>& type) { type.Define<IAnimation>({}); }

void ATweenAnimation::Initialize(SceneNode& node)
{
    // Looked up before InitializeImpl, so that a subclass can use it there. It may be null, and
    // input is then left alone.
    _canvasGroup = node.FindComponent<CanvasGroup>();
    InitializeImpl(node);
}

Tween ATweenAnimation::AnimateShow()
{
    // Input comes back only when the tween completes. The lambda keeps its own reference to the
    // group and tests it again at that moment.
    return CreateShowTween(_showDuration).SetEase(_showEase).OnComplete([group = _canvasGroup] {
        if (group)
            group->SetInteractable(true);
    });
}

Tween ATweenAnimation::AnimateHide()
{
    if (_canvasGroup)
        _canvasGroup->SetInteractable(false);
    return CreateHideTween(_hideDuration).SetEase(_hideEase);
}

void ATweenAnimation::Describe(TypeBuilder<ATweenAnimation>& type)
{
    type.Define<IAnimation>({FIELD(_showEase), FIELD(_showDuration), FIELD(_hideEase), FIELD(_hideDuration)});
}

std::string_view FadingAnimation::Lacks(const SceneNode& node) const
{
    return node.FindComponent<CanvasGroup>() ? "" : "a CanvasGroup on the same node";
}

Tween FadingAnimation::CreateShowTween(float duration)
{
    // The group is used without a test, so Initialize must have found one.
    return TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1.0f, duration);
}

Tween FadingAnimation::CreateHideTween(float duration)
{
    return TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0.0f, duration);
}

void FadingAnimation::Describe(TypeBuilder<FadingAnimation>& type) { type.Define<ATweenAnimation>({}); }

float WindowAnimation::FrameScale(float alpha, bool isComing)
{
    constexpr float hiddenScale = 0.9f;
    constexpr float swing = 2.5f; // up to 102 %
    const float rest = alpha - 1;
    return std::lerp(hiddenScale, 1.0f, isComing ? 1 + rest * rest * ((swing + 1) * rest + swing) : alpha);
}

std::string_view WindowAnimation::Lacks(const SceneNode& node) const
{
    return _frame ? FadingAnimation::Lacks(node) : "a _frame";
}

Tween WindowAnimation::CreateShowTween(float duration)
{
    return WithFrame(FadingAnimation::CreateShowTween(duration), true);
}

Tween WindowAnimation::CreateHideTween(float duration)
{
    return WithFrame(FadingAnimation::CreateHideTween(duration), false);
}

Tween WindowAnimation::WithFrame(Tween fade, bool isComing) const
{
    // The scale is worked out from the group's present alpha and not from time, so the frame
    // follows the ease and duration of the fade.
    return fade.OnUpdate([frame = _frame, group = _canvasGroup, isComing] {
        frame->SetLocalScale(Vector3(FrameScale(group->Alpha(), isComing)));
    });
}

void WindowAnimation::Describe(TypeBuilder<WindowAnimation>& type) { type.Define<FadingAnimation>({FIELD(_frame)}); }

std::string_view AMovingShowAnimation::Lacks(const SceneNode& node) const
{
    return FindRect(node) ? "" : "a rectangle on the same node";
}

void AMovingShowAnimation::InitializeImpl(SceneNode& node) { _rectTransform = FindRect(node); }

void AMovingShowAnimation::Describe(TypeBuilder<AMovingShowAnimation>& type)
{
    type.Define<ATweenAnimation>({FIELD(_deactivate)});
}

void MovingShowAnimation::InitializeImpl(SceneNode& node)
{
    AMovingShowAnimation::InitializeImpl(node);
    // Forgets the place, so the first tween after an Initialize learns it from where the element
    // then stands.
    _shownLocalPosition.reset();
}

Tween MovingShowAnimation::CreateShowTween(float duration)
{
    // With a translation of 300 and the element at x = 300, the shown x becomes 0. Later tweens
    // reuse it, so one that starts halfway through another still has the right goal.
    if (!_shownLocalPosition)
        _shownLocalPosition = _rectTransform->LocalPosition() - _hideTranslation;
    return MoveTo(*_shownLocalPosition, duration);
}

Tween MovingShowAnimation::CreateHideTween(float duration)
{
    if (!_shownLocalPosition)
        _shownLocalPosition = _rectTransform->LocalPosition();
    return MoveTo(*_shownLocalPosition + _hideTranslation, duration);
}

Tween MovingShowAnimation::MoveTo(const Vector3& position, float duration) const
{
    return TweenTo(*_rectTransform, &Transform::LocalPosition, &Transform::SetLocalPosition, position, duration);
}

void MovingShowAnimation::Describe(TypeBuilder<MovingShowAnimation>& type)
{
    type.Define<AMovingShowAnimation>({FIELD(_hideTranslation)});
}

void AnchoredMovingShowAnimation::InitializeImpl(SceneNode& node)
{
    AMovingShowAnimation::InitializeImpl(node);
    _shownAnchoredPosition.reset();
}

Tween AnchoredMovingShowAnimation::CreateShowTween(float duration)
{
    if (!_shownAnchoredPosition)
        _shownAnchoredPosition = _rectTransform->AnchoredPosition() - _hideTranslation;
    return MoveTo(*_shownAnchoredPosition, duration);
}

Tween AnchoredMovingShowAnimation::CreateHideTween(float duration)
{
    // A hiding that comes first takes the present place as the shown one: from x = 40 with a
    // translation of 300 it goes to 340, and the next showing returns to 40.
    if (!_shownAnchoredPosition)
        _shownAnchoredPosition = _rectTransform->AnchoredPosition();
    return MoveTo(*_shownAnchoredPosition + _hideTranslation, duration);
}

Tween AnchoredMovingShowAnimation::MoveTo(const Vector2& position, float duration) const
{
    return TweenTo(*_rectTransform, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, position,
                   duration);
}

void AnchoredMovingShowAnimation::Describe(TypeBuilder<AnchoredMovingShowAnimation>& type)
{
    type.Define<AMovingShowAnimation>({FIELD(_hideTranslation)});
}

}
