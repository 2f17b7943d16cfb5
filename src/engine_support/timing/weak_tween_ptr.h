#pragma once

#include "engine/tween/sequence.h"
#include "engine/tween/tween.h"

#include <concepts>
#include <memory>
#include <utility>

namespace Lib::Engine
{

// Holds a tween for as long as it plays, and is empty after its end, whoever ended it. It never touches the tween's
// callbacks.
template <std::derived_from<Tween> T = Tween>
class WeakTweenPtr
{
public:
    WeakTweenPtr() = default;
    explicit WeakTweenPtr(const T& tween) { SetTween(tween); }

    // an empty one when none plays
    T Tween() const
    {
        auto state = _tween.lock();
        return state && state->IsAlive() ? T(std::move(state)) : T();
    }

    // The one before plays on.
    void SetTween(const T& tween) { _tween = std::static_pointer_cast<typename T::State>(tween.Shared()); }
    void ClearTween() { _tween.reset(); }

    // With `complete` it jumps to its end first, and its callbacks run. They may set the next tween here.
    void Kill(bool complete = false)
    {
        auto tween = Tween();
        ClearTween();
        tween.Kill(complete ? TweenEnd::Complete : TweenEnd::AsItStands);
    }

private:
    std::weak_ptr<typename T::State> _tween;
};

using WeakSequencePtr = WeakTweenPtr<Sequence>;

}
