#pragma once

#include "engine/tween/sequence_state.h"
#include "engine/tween/tween.h"

#include <memory>
#include <utility>

namespace Lib::Engine
{

// Tweens, pauses and callbacks in an order of their own:
//
//   MakeSequence().Append(grow).Join(fade).AppendInterval(0.5).AppendCallback([] { ... }).SetLoops(3);
//
// - Its parts play no longer by themselves. They may be sequences, but not endless ones.
// - Its time runs evenly unless it is given an ease.
// - In a loop back and forth callbacks run each time they are passed.
class Sequence : public Tween
{
public:
    using State = SequenceState;

    Sequence() = default; // none
    explicit Sequence(std::shared_ptr<SequenceState> state) : Tween(std::move(state)) {}

    // when all before it has ended
    Sequence Append(const Tween& tween) const { return Insert(Parts().Duration(), tween); }

    // together with what was appended last
    Sequence Join(const Tween& tween) const { return Insert(Parts().LastStart(), tween); }

    Sequence Insert(double seconds, const Tween& tween) const { return Insert(TweenTime(seconds), tween); }

    Sequence AppendInterval(double seconds) const
    {
        Parts().AddInterval(TweenTime(seconds));
        return *this;
    }

    Sequence AppendCallback(const Delegate<void()>& callback) const
    {
        Parts().Add(Parts().Duration(), callback);
        return *this;
    }

private:
    SequenceState& Parts() const { return static_cast<SequenceState&>(Inner()); }

    Sequence Insert(std::int64_t start, const Tween& tween) const
    {
        Parts().Add(start, tween.Shared());
        return *this;
    }
};

// a new one without parts, which plays from the next step on
inline Sequence MakeSequence()
{
    auto state = std::make_shared<SequenceState>();
    StartTween(state);
    return Sequence(std::move(state));
}

}
