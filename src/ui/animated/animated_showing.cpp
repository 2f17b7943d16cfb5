#include "ui/animated/animated_showing.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine::UI::AnimatedElements
{

bool AnimatedShowing::IsShown() const { return _isShown && Node().IsActive() && (_isInitialized || !_hiddenAtStart); }

Task<bool> AnimatedShowing::TransitionTask()
{
    if (!_inTransition)
    {
        TaskSource<bool> over;
        over.SetResult(_isShown);
        return over.GetTask();
    }
    if (!_transitionTcs)
        _transitionTcs.emplace();
    return _transitionTcs->GetTask();
}

TransitionHandle AnimatedShowing::AnimateIsShown(bool isShown) { return TransitionIsShown(isShown, false); }

TransitionHandle AnimatedShowing::AnimateEntrance()
{
    _hiddenAtStart = true;
    return AnimateIsShown(true);
}

void AnimatedShowing::SetIsShown(bool isShown) { TransitionIsShown(isShown, true); }

TransitionHandle AnimatedShowing::TransitionIsShown(bool isShown, bool immediate)
{
    const Ref<AnimatedShowing> self = this;
    TellChildren(isShown, immediate);
    if (self)
        Transition(isShown);

    if (self && immediate && _weakTweenPtr.Tween().IsActive())
    {
        _pendingComplete = true;
        // no late update will come
        if (!IsOn())
            CompletePending();
    }
    return TransitionHandle(self);
}

void AnimatedShowing::TellChildren(bool isShown, bool immediate)
{
    struct Visit
    {
        bool& IsVisited;
        ~Visit() { IsVisited = false; }
    } visit{_isVisited = true};

    for (auto& child : _children)
        if (child && !child->_isVisited)
            child->TransitionIsShown(isShown, immediate);
}

void AnimatedShowing::Transition(bool isShown)
{
    const bool isFromHidden = _isShown && !IsShown();
    if (isShown == _isShown && !isFromHidden)
        return;

    auto& animation = Deref(_animation);
    if (!std::exchange(_isInitialized, true))
        animation.Initialize(Node());
    _isShown = isShown;
    _weakTweenPtr.Kill();
    const int number = ++_transitionNumber;

    if (isShown)
    {
        if (isFromHidden)
            animation.AnimateHide().Kill(TweenEnd::Complete);

        const Ref<AnimatedShowing> self = this;
        Node().SetActive(true);
        // those who woke up may have ended this element, or asked for something else
        if (!self || number != _transitionNumber)
            return;
    }

    auto tween = isShown ? animation.AnimateShow() : animation.AnimateHide();
    if (!tween.IsActive())
        return Finish();

    _inTransition = true;
    _weakTweenPtr.SetTween(tween);
    tween.OnComplete({this, &AnimatedShowing::Finish}).OnPlay({this, &AnimatedShowing::OnTweenPlays});
}

void AnimatedShowing::CompletePending()
{
    if (std::exchange(_pendingComplete, false))
        _weakTweenPtr.Kill(true);
}

void AnimatedShowing::Finish()
{
    const bool isShown = _isShown;
    if (auto source = std::exchange(_transitionTcs, std::nullopt))
        source->SetResult(isShown);
    _inTransition = false;
    _pendingComplete = false;

    if (!isShown && _animation->DeactivateOnHide())
        Node().SetActive(false);
    OnTransitionCompleted.Raise(isShown);
}

void AnimatedShowing::OnStarted()
{
    if (!_isShown && Deref(_animation).DeactivateOnHide())
        Node().SetActive(false);
    else if (!_isInitialized && _isShown && _hiddenAtStart)
        SetIsShown(false);
}

void AnimatedShowing::IAnimation::Describe(TypeBuilder<IAnimation>& type) { type.Define({}); }

void AnimatedShowing::Describe(TypeBuilder<AnimatedShowing>& type)
{
    type.Define<SceneBehaviour>({FIELD(_children), FIELD(_isShown), FIELD(_hiddenAtStart), FIELD(_animation)});
    type.Operations({OPERATION(AnimateIsShownVoid), OPERATION(AnimateToggleIsShownVoid), OPERATION(SetIsShown),
                     OPERATION(ToggleIsShown), OPERATION(DebugShow), OPERATION(DebugHide)});
}

}
