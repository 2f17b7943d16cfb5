/*
 * Plays an endless pulse on the target's scale as a tween sequence. Play goes through Stop first,
 * which ends the old sequence, restores the scale and makes sure that the base scale is known.
 */
#include "ui/effects/ui_scale_animation.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine::UI
{

static constexpr double restSeconds = 1;

void UIScaleAnimation::Play(bool restartIfAlreadyPlaying)
{
    if (_animation.Tween().IsActive() && !restartIfAlreadyPlaying)
        return;
    Stop();

    const auto pulse = MakeSequence();
    // Scales multiply the base and do not build on each other: with a base of 2, a state of 1.1
    // goes to 2.2.
    for (auto& state : _states)
        pulse.Append(TweenTo(*_target, &Transform::LocalScale, &Transform::SetLocalScale, *_baseScale * state.Scale,
                             state.Duration));
    _animation.SetTween(pulse.AppendInterval(restSeconds).SetLoops(-1).SetTarget(this));
}

void UIScaleAnimation::Stop()
{
    _animation.Kill();
    if (!_target)
        return;
    // Read only once, before the first pulse; a later reading could catch a scale in mid-pulse and
    // make it the base.
    if (!_baseScale)
        _baseScale = _target->LocalScale();
    _target->SetLocalScale(*_baseScale);
}

void UIScaleAnimation::OnEnabled()
{
    if (_playOnEnable)
        Play(true);
}

void UIScaleAnimation::State::Describe(TypeBuilder<State>& type) { type.Define({FIELD(Scale), FIELD(Duration)}); }

void UIScaleAnimation::Describe(TypeBuilder<UIScaleAnimation>& type)
{
    type.Define<SceneBehaviour>({FIELD(_target, .Required = true), FIELD(_playOnEnable), FIELD(_states)});
    type.Operations({OPERATION(Play), OPERATION(Stop)});
}

}
