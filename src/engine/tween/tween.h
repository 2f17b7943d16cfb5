#pragma once

#include "engine/base/checked.h"
#include "engine/loop/waits.h"
#include "engine/tween/value_tween.h"

#include <concepts>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

// A tween moves a value from where it is to an end, in step with game time:
//
//   TweenTo(panel, &Panel::Alpha, &Panel::SetAlpha, 1.0f, 0.3).SetEase(Ease::OutExpo).OnComplete([] { ... });
//
// - It plays from the next "tweens" step on, never inside the call that made it, and reads its start value then.
// - At its end it is killed. So it is when its object is destroyed, and when moving the value fails.
// - It is set up before it plays, and before it becomes a part of a sequence.

namespace Lib::Engine
{

// A handle. Copies are the same tween; an empty one is never active, and setting it up is a
// NullReferenceError.
class Tween
{
public:
    using State = TweenState;

    Tween() = default;
    explicit Tween(std::shared_ptr<TweenState> state) : _state(std::move(state)) {}

    // neither killed nor at its end
    bool IsActive() const { return _state && _state->IsAlive(); }

    // of its whole time, all loops included; 0 for an endless one
    double ElapsedFraction() const { return _state ? _state->ElapsedFraction() : 0; }
    bool IsRelative() const { return _state && _state->IsRelative; }

    void Kill(TweenEnd end = TweenEnd::AsItStands) const
    {
        if (_state)
            _state->Kill(end);
    }

    // waits until it is over, however it ends
    auto operator co_await() const
    {
        return Until([tween = *this] { return !tween.IsActive(); });
    }

    // On a sequence it bends the time of the whole.
    auto SetEase(this auto self, Ease ease) { return Set(self, &TweenState::Easing, ease); }

    // a count below 0 for ever
    auto SetLoops(this auto self, int count, TweenLoops kind = TweenLoops::Restart)
    {
        self.Inner().LoopKind = kind;
        return Set(self, &TweenState::Loops, count);
    }

    // The end is counted from the start value. On a sequence this holds for all parts.
    auto SetRelative(this auto self) { return Set(self, &TweenState::IsRelative, true); }

    // the object that it belongs to and ends with
    auto SetTarget(this auto self, Ref<Object> target) { return Set(self, &TweenState::Target, target); }
    auto SetId(this auto self, TweenId id) { return Set(self, &TweenState::Id, std::move(id)); }

    // Killed with the node. Parts of a sequence follow the link of the whole.
    auto LinkTo(this auto self, SceneNode& node, WhenNodeIsOff kind = WhenNodeIsOff::Kill)
    {
        self.Inner().LinkKind = kind;
        self.Inner().LinkedSince = node.TimesOff();
        return Set(self, &TweenState::LinkedNode, &node);
    }

    // These add a callback; Events() also replaces and removes them.
    auto OnPlay(this auto self, const Delegate<void()>& call) { return Add(self, &TweenEvents::Play, call); }
    auto OnUpdate(this auto self, const Delegate<void()>& call) { return Add(self, &TweenEvents::Update, call); }
    auto OnStep(this auto self, const Delegate<void()>& call) { return Add(self, &TweenEvents::Step, call); }
    auto OnComplete(this auto self, const Delegate<void()>& call) { return Add(self, &TweenEvents::Complete, call); }
    auto OnKill(this auto self, const Delegate<void()>& call) { return Add(self, &TweenEvents::Kill, call); }
    TweenEvents& Events() const { return Inner().Events; }

    bool operator==(const Tween&) const = default;

    // for whoever builds on tweens
    const std::shared_ptr<TweenState>& Shared() const { return _state; }

protected:
    TweenState& Inner() const { return Deref(_state); }

    template <class Self, class Member, class Value>
    static Self Set(Self& self, Member TweenState::* member, Value&& value)
    {
        self.Inner().*member = std::forward<Value>(value);
        return std::move(self);
    }

    template <class Self>
    static Self Add(Self& self, EventList<> TweenEvents::* event, const Delegate<void()>& call)
    {
        (self.Events().*event).Add(call);
        return std::move(self);
    }

private:
    std::shared_ptr<TweenState> _state;
};

// Lets the tween play.
Tween StartTween(std::shared_ptr<TweenState> tween);

// Moves any value through a getter and a setter: int, float, Vector2 to Vector4 or Color.
template <class Getter, class Setter, class Value = std::remove_cvref_t<std::invoke_result_t<Getter&>>>
Tween TweenTo(Getter get, Setter set, std::type_identity_t<Value> end, double seconds, TweenOptions options = {})
{
    return StartTween(std::make_shared<ValueTween>(
        [get = std::move(get)] { return ToNumbers(get()); },
        [set = std::move(set)](const TweenNumbers& numbers) { set(FromNumbers<Value>(numbers)); }, ToNumbers(end),
        seconds, options));
}

// The same for a property of a scene object or asset, which becomes the target.
template <std::derived_from<Object> T, class Getter, class Setter,
          class Value = std::remove_cvref_t<std::invoke_result_t<Getter, T&>>>
    requires std::is_member_function_pointer_v<Getter>
Tween TweenTo(T& object, Getter get, Setter set, std::type_identity_t<Value> end, double seconds,
              TweenOptions options = {})
{
    Ref<T> target(&object);
    return TweenTo([target, get] { return std::invoke(get, *target); },
                   [target, set](const Value& value) { std::invoke(set, *target, value); }, end, seconds, options)
        .SetTarget(target);
}

// The same for a public field, as a group's Alpha.
template <std::derived_from<Object> T, class Owner, class Value>
    requires std::is_object_v<Value>
Tween TweenTo(T& object, Value Owner::* field, std::type_identity_t<Value> end, double seconds,
              TweenOptions options = {})
{
    Ref<T> target(&object);
    return TweenTo([target, field] { return (*target).*field; },
                   [target, field](const Value& value) { (*target).*field = value; }, end, seconds, options)
        .SetTarget(target);
}

// Throws the value towards `strength` and lets it swing back. An elasticity of 1 swings as far to the other side, one
// of 0 not beyond the start.
template <class Getter, class Setter, class Value = std::remove_cvref_t<std::invoke_result_t<Getter&>>>
Tween TweenPunch(Getter get, Setter set, std::type_identity_t<Value> strength, double seconds, int vibrations = 10,
                 double elasticity = 1)
{
    auto tween = std::make_shared<ValueTween>(
        [get = std::move(get)] { return ToNumbers(get()); },
        [set = std::move(set)](const TweenNumbers& numbers) { set(FromNumbers<Value>(numbers)); }, ToNumbers(strength),
        seconds, TweenOptions(), TweenPunchOptions{std::max(vibrations, 1), elasticity});
    tween->IsRelative = true;
    return StartTween(std::move(tween));
}

// Kills all tweens, but no parts of sequences, that have this target or id.
void KillTweens(const TweenId& targetOrId, TweenEnd end = TweenEnd::AsItStands);

// What the loop's "tweens" step does. Called once at start-up.
void InstallTweenStep();

}
