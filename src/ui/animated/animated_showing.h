#pragma once

#include "engine/base/event_list.h"
#include "engine/loop/task.h"
#include "engine/scene/scene_behaviour.h"
#include "engine_support/timing/weak_tween_ptr.h"

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

namespace Lib::Engine::UI::AnimatedElements
{

class TransitionHandle;

class IAnimatedShowing
{
public:
    virtual TransitionHandle AnimateIsShown(bool isShown) = 0;
    virtual void SetIsShown(bool isShown) = 0;
    virtual bool InTransition() const = 0;

    // Ends with the running transition and tells whether the element is shown then; without one it is done already.
    virtual Task<bool> TransitionTask() = 0;

protected:
    ~IAnimatedShowing() = default;
};

// To wait for an element's transition: `co_await Stepped(handle)` in a fiber, `co_await handle.Task()` in a task.
class TransitionHandle
{
public:
    explicit TransitionHandle(Ref<IAnimatedShowing> parent) : _parent(parent) {}

    bool Advance() const { return _parent && _parent->InTransition(); }
    Engine::Task<bool> Task() const { return _parent->TransitionTask(); }

private:
    Ref<IAnimatedShowing> _parent;
};

// Shows and hides its node, and the elements listed with it, by an animation that the file chooses:
//
//   "AnimatedShowing": { "_animation": { "$type": "FadingAnimation" } }
//
// - A new request ends the running animation where it stands, and goes on from there.
// - Requests may come before the node was ever active, and from any callback.
class AnimatedShowing final : public SceneBehaviour, public IAnimatedShowing
{
public:
    class IAnimation
    {
    public:
        virtual ~IAnimation() = default;

        virtual bool DeactivateOnHide() const = 0;
        virtual void Initialize(SceneNode& node) = 0;

        // With an empty tween the transition ends at once.
        virtual Tween AnimateShow() = 0;
        virtual Tween AnimateHide() = 0;

        // For the content step: what it needs and doesn't find on that node; empty when all is there.
        virtual std::string_view Lacks(const SceneNode&) const { return {}; }

        static void Describe(TypeBuilder<IAnimation>& type);
    };

    // both with the requested state
    EventList<bool> OnPlayTransition;
    EventList<bool> OnTransitionCompleted;

    bool IsShown() const;
    bool InTransition() const override { return _inTransition; }
    Task<bool> TransitionTask() override;

    TransitionHandle AnimateIsShown(bool isShown) override;
    void AnimateIsShownVoid(bool isShown) { AnimateIsShown(isShown); }
    void AnimateToggleIsShownVoid() { AnimateIsShown(!IsShown()); }

    // For a view that comes out of a pool, which has switched it on: its first showing plays like all later ones.
    TransitionHandle AnimateEntrance();

    // Is over in this frame's late update. Without a tween, or on a node that is off, inside the call.
    void SetIsShown(bool isShown) override;
    void ToggleIsShown() { SetIsShown(!IsShown()); }

    TransitionHandle TransitionIsShown(bool isShown, bool immediate);

    void DebugShow() { AnimateIsShown(true); }
    void DebugHide() { AnimateIsShown(false); }

    const IAnimation* Animation() const { return _animation.get(); }

    static void Describe(TypeBuilder<AnimatedShowing>& type);

private:
    void OnStarted() override;
    void OnLateUpdate() override { CompletePending(); }
    void OnDisabled() override { CompletePending(); }
    void OnDestroyed() override { _weakTweenPtr.Kill(); }

    void TellChildren(bool isShown, bool immediate);
    void Transition(bool isShown);
    void CompletePending();
    void OnTweenPlays() { OnPlayTransition.Raise(_isShown); }
    void Finish();

    std::vector<Ref<AnimatedShowing>> _children;
    bool _isShown = true; // as requested
    bool _hiddenAtStart = false;
    std::unique_ptr<IAnimation> _animation;

    bool _isInitialized = false;
    bool _isVisited = false;
    bool _pendingComplete = false;
    bool _inTransition = false;
    int _transitionNumber = 0;
    WeakTweenPtr<> _weakTweenPtr;
    std::optional<TaskSource<bool>> _transitionTcs;
};

}
