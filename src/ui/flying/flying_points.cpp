/*
 * Plays the reactions at both ends of a flight, restarting a pulse that is still running. The
 * destination also reports the first arrival, once until ResetFirstReaction is called, and
 * remembers its resting scale so that each pulse can return to it.
 */
#include "ui/flying/flying_points.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine::UI::FlyingItems
{

void FlyingOriginComponent::React()
{
    if (!_animationSetting)
        return;
    _animating.Kill();
    _animating.SetTween(_animationSetting->Animate(GetTransform()));
}

void FlyingOriginComponent::Describe(TypeBuilder<FlyingOriginComponent>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<RectTransform>();
}

void FlyingDestinationComponent::Init(Ref<IFlyPointAnimation> reaction, Delegate<void()> onFirstReaction)
{
    _animationSetting = reaction;
    _onFirstReaction = std::move(onFirstReaction);
}

// Remembered at the first call, from OnStarted or React, before a pulse of its own can distort it.
// Later changes of the resting scale are not picked up.
Vector3 FlyingDestinationComponent::DefaultScale()
{
    if (!_defaultScale)
        _defaultScale = Pulsing().LocalScale();
    return *_defaultScale;
}

void FlyingDestinationComponent::React()
{
    // The callback or an event handler may destroy this component, so self is checked after each.
    const Ref<FlyingDestinationComponent> self = this;
    // The flag is set before the callback runs, so a nested React does not report again.
    if (!std::exchange(_isFirstReaction, true))
    {
        if (_onFirstReaction)
            _onFirstReaction();
        if (self)
            FirstReactionEvent.Raise();
    }
    // Without a reaction the first arrival is still reported; just the pulse is left out.
    if (!self || !_animationSetting)
        return;

    // The old pulse's kill handler puts the resting scale back before the next pulse is made.
    _animating.Kill();
    const auto scale = DefaultScale();
    const auto pulse = _animationSetting->Animate(Pulsing()).LinkTo(Node());
    // The pulses in flying_settings.cpp reset the scale to 1 when killed. That handler is
    // replaced, so a counter resting at 0.8 returns to 0.8.
    pulse.Events().Kill.RemoveAll();
    _animating.SetTween(pulse.OnKill([self, scale] {
        if (self)
            self->Pulsing().SetLocalScale(scale);
    }));
}

void FlyingDestinationComponent::Describe(TypeBuilder<FlyingDestinationComponent>& type)
{
    type.Define<SceneBehaviour>({FIELD(_reactRectTransform)});
    type.Needs<RectTransform>();
}

}
