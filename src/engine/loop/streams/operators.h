/*
 * Builds each operator as a new stream around a copy of its source. Subscribing runs the
 * connectors from the listener's end up to the source, and each puts its observer in front of the
 * next; values and completion then come down that chain as nested calls. What an operator
 * remembers lives in its observer, so subscriptions don't share it, except with Shared, where one
 * hub serves all. Where a chain can end by itself, observer and subscription share a slot that is
 * disposed before the last calls go out.
 */
#pragma once

#include "engine/loop/streams/same_value.h"
#include "engine/loop/streams/stream.h"
#include "engine/loop/streams/timers.h"
#include "engine/loop/streams/unpack.h"

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <unordered_set>
#include <utility>
#include <vector>

// The bodies of the operators of Stream<T>; include stream.h.

namespace Lib::Engine
{

// The end of a chain: hands values to a listener until its subscription ends.
template <class T>
class ListenerEnd final : public Observer<T>
{
public:
    ListenerEnd(std::shared_ptr<SubscriptionSlot> subscription, Delegate<void(const T&)> listener,
                Delegate<void()> completed)
        : _subscription(std::move(subscription)),
          _listener(std::move(listener)),
          _completed(std::move(completed))
    {}

    void Push(const T& value) override
    {
        // A source may still push after the disposal, for instance when it hands out several
        // values inside Connect.
        if (!_subscription->IsDisposed())
            _listener(value);
    }

    void Complete() override
    {
        if (_subscription->IsDisposed())
            return;
        // Ended before the callback runs, so anything pushed from within it is no longer heard,
        // and a second Complete() does nothing.
        _subscription->Dispose();
        if (_completed)
            _completed();
    }

private:
    std::shared_ptr<SubscriptionSlot> _subscription;
    Delegate<void(const T&)> _listener;
    Delegate<void()> _completed;
};

// Fills a subscription by connecting. What was connected before an error ends with it.
template <class Subscription, class Connect>
std::shared_ptr<Disposable> Connecting(std::shared_ptr<Subscription> subscription, Connect connect)
{
    try
    {
        connect(*subscription);
        return subscription;
    }
    catch (...)
    {
        // An operator with several parts may have connected some of them before the error.
        subscription->Dispose();
        throw;
    }
}

template <class T>
std::shared_ptr<Disposable> Stream<T>::Subscribe(Delegate<void(const T&)> listener, Delegate<void()> completed) const
{
    auto slot = std::make_shared<SubscriptionSlot>();
    auto end = std::make_shared<ListenerEnd<T>>(slot, std::move(listener), std::move(completed));
    // The source may complete inside Connect. The slot is then disposed before Set gets the
    // subscription, and Set ends it at once.
    return Connecting(slot, [&](auto& subscription) { subscription.Set(Connect(std::move(end))); });
}

// -- one value in, one or none out

template <class In, class Out, class OnValue>
class ThroughObserver final : public Observer<In>
{
public:
    ThroughObserver(std::shared_ptr<Observer<Out>> next, const OnValue& onValue)
        : _next(std::move(next)),
          _onValue(onValue)
    {}

    void Push(const In& value) override { _onValue(*_next, value); }
    void Complete() override { _next->Complete(); }

private:
    std::shared_ptr<Observer<Out>> _next;
    OnValue _onValue;
};

template <class T>
template <class Out, class OnValue>
Stream<Out> Stream<T>::Through(OnValue onValue) const
{
    // Copying the stream copies only the pointer to its connector, so the new stream works on when
    // the original object is gone.
    return Stream<Out>::Create([source = *this, onValue](std::shared_ptr<Observer<Out>> next) {
        return source.Connect(std::make_shared<ThroughObserver<T, Out, OnValue>>(std::move(next), onValue));
    });
}

template <class T>
template <class Function>
auto Stream<T>::Map(Function function) const
{
    using Out = std::decay_t<decltype(CallUnpacked(function, std::declval<const T&>()))>;
    return Through<Out>(
        [function](Observer<Out>& next, const T& value) mutable { next.Push(CallUnpacked(function, value)); });
}

template <class T>
template <class Predicate>
Stream<T> Stream<T>::Filter(Predicate predicate) const
{
    return Through<T>([predicate](Observer<T>& next, const T& value) mutable {
        if (CallUnpacked(predicate, value))
            next.Push(value);
    });
}

template <class T>
Stream<T> Stream<T>::NotNull() const
{
    return Filter([](const T& value) { return value != nullptr; });
}

template <class T>
template <class Class>
auto Stream<T>::OfClass() const
{
    // references to scene objects and assets know how to change their class
    auto cast = [](const T& value) {
        if constexpr (requires { value.template As<Class>(); })
            return value.template As<Class>();
        else
            return std::dynamic_pointer_cast<Class>(value);
    };
    // The cast gives null for objects of other classes. NotNull drops these, together with values
    // that were null before.
    return Map(cast).NotNull();
}

template <class T>
template <class IsSame>
Stream<T> Stream<T>::ChangedBy(IsSame isSame) const
{
    // `last` is the last value passed on, not the last one received. If `isSame` accepts
    // differences below 1, then of 0, 0.6 and 1.2 the first and the third pass, as 1.2 is compared
    // with 0. The first value finds `last` empty and passes.
    return Through<T>([isSame, last = std::optional<T>()](Observer<T>& next, const T& value) mutable {
        if (last && isSame(*last, value))
            return;
        // Stored before the push: a value that the listener pushes in response is compared with
        // this one.
        last = value;
        next.Push(value);
    });
}

template <class T>
Stream<T> Stream<T>::Changed() const
{
    // Collections pass each time, even unchanged, and of several NaN in a row only the first
    // passes.
    return ChangedBy(&IsSameValue<T>);
}

template <class T>
Stream<T> Stream<T>::Distinct() const
{
    // The set keeps a copy of each different value until the observer goes, so it grows with a
    // long subscription.
    return Through<T>([known = std::unordered_set<T>()](Observer<T>& next, const T& value) mutable {
        if (known.insert(value).second)
            next.Push(value);
    });
}

template <class T>
Stream<T> Stream<T>::Skip(int count) const
{
    // With a count of 2, the values 5, 6, 7 take `left` to 1, then to 0, and 7 is the first to
    // pass. Zero or a negative count skips nothing.
    return Through<T>([left = count](Observer<T>& next, const T& value) mutable {
        if (left > 0)
            --left;
        else
            next.Push(value);
    });
}

template <class T>
Stream<T> Stream<T>::StartWith(T value) const
{
    return Create([source = *this, value = std::move(value)](std::shared_ptr<Observer<T>> next) {
        // Comes before connecting, so that it precedes whatever the source pushes inside Connect.
        next->Push(value);
        return source.Connect(std::move(next));
    });
}

template <class T>
class FirstObserver final : public Observer<T>
{
public:
    FirstObserver(std::shared_ptr<Observer<T>> next, std::shared_ptr<SubscriptionSlot> subscription)
        : _next(std::move(next)),
          _subscription(std::move(subscription))
    {}

    void Push(const T& value) override
    {
        if (_subscription->IsDisposed())
            return;
        // Must come before the push. The listener may make the source push again, and that value
        // has to find the subscription ended, or there would be two first values.
        _subscription->Dispose();
        _next->Push(value);
        _next->Complete();
    }

    void Complete() override
    {
        // After a value the completion has already been passed on, so the source's own is dropped.
        // A source that ends without a value completes this stream without one.
        if (!_subscription->IsDisposed())
            _next->Complete();
    }

private:
    std::shared_ptr<Observer<T>> _next;
    std::shared_ptr<SubscriptionSlot> _subscription;
};

template <class T>
Stream<T> Stream<T>::First() const
{
    return Create([source = *this](std::shared_ptr<Observer<T>> next) {
        // Shared by observer and subscriber: the first value and an outside disposal both end the
        // connection to the source. A value that comes inside Connect disposes the slot before it
        // is filled, which Set allows for.
        auto slot = std::make_shared<SubscriptionSlot>();
        auto first = std::make_shared<FirstObserver<T>>(std::move(next), slot);
        return Connecting(slot, [&](auto& subscription) { subscription.Set(source.Connect(std::move(first))); });
    });
}

template <class T>
class GatherObserver final : public Observer<T>
{
public:
    GatherObserver(std::shared_ptr<Observer<std::vector<T>>> next, std::size_t count)
        : _next(std::move(next)),
          _count(count)
    {}

    void Push(const T& value) override
    {
        _values.push_back(value);
        // The list is emptied before it is passed on, so values pushed by the listener begin a new
        // one. With a count of 3, the values 1 to 7 give two full lists, and 7 waits for
        // completion.
        if (_values.size() == _count)
            _next->Push(std::exchange(_values, {}));
    }

    void Complete() override
    {
        // Passes on the unfinished rest, but never an empty list.
        if (!_values.empty())
            _next->Push(std::exchange(_values, {}));
        _next->Complete();
    }

private:
    std::shared_ptr<Observer<std::vector<T>>> _next;
    std::size_t _count;
    std::vector<T> _values;
};

template <class T>
Stream<std::vector<T>> Stream<T>::Gather(int count) const
{
    // Checked when the stream is made, not on subscribing. The size is compared after adding a
    // value, so a count of 0 would never be reached.
    if (count < 1)
        throw OutOfRangeError("A list needs at least one value.", "count");
    return Stream<std::vector<T>>::Create([source = *this, count](std::shared_ptr<Observer<std::vector<T>>> next) {
        return source.Connect(std::make_shared<GatherObserver<T>>(std::move(next), static_cast<std::size_t>(count)));
    });
}

template <class T>
class ThrottleObserver final : public Observer<T>
{
public:
    explicit ThrottleObserver(std::shared_ptr<Observer<T>> next) : _next(std::move(next)) {}

    void Push(const T& value) override
    {
        _latest = value;
        _arrived = StreamTimerStep();
    }

    void Complete() override
    {
        // A waiting value goes out at once, without a further step, because nothing may follow the
        // completion.
        Flush();
        _next->Complete();
    }

    // A value pushed between steps 7 and 8 is marked 7 and goes out in step 8. One pushed during
    // step 8, before this call, is marked 8 and waits for step 9.
    void OnFrame()
    {
        // a value that came within this step waits for the next one
        if (_arrived != StreamTimerStep())
            Flush();
    }

private:
    void Flush()
    {
        // Emptied before the push, so a value goes out once and steps without a new one stay
        // silent.
        if (auto latest = std::exchange(_latest, std::nullopt))
            _next->Push(*latest);
    }

    std::shared_ptr<Observer<T>> _next;
    std::optional<T> _latest;
    std::int64_t _arrived = 0;
};

template <class T>
Stream<T> Stream<T>::ThrottleToFrame() const
{
    return Create([source = *this](std::shared_ptr<Observer<T>> next) {
        auto both = std::make_shared<CompositeDisposable>();
        auto throttle = std::make_shared<ThrottleObserver<T>>(std::move(next));
        return Connecting(both, [&](auto& subscriptions) {
            // If connecting the source fails afterwards, Connecting disposes this frame
            // subscription too.
            subscriptions.Add(EveryFrame().Subscribe([throttle] { throttle->OnFrame(); }));
            subscriptions.Add(source.Connect(throttle));
        });
    });
}

// -- subscriptions

template <class T>
class SharedHub final : public Hub<T>
{
public:
    // the last value, and the subscription to the source while anyone listens
    std::optional<T> Last;
    std::shared_ptr<SubscriptionSlot> Source;

    void LeaveIfEmpty()
    {
        // Expects the leaving observer to be removed already. A completed hub keeps its last value
        // for those who come later.
        if (!this->IsEmpty() || this->IsComplete())
            return;
        Last.reset();
        Source->Dispose();
    }
};

template <class T>
Stream<T> Stream<T>::Shared() const
{
    // The hub is made once per call of Shared(), so copies of the resulting stream use the same
    // one, while a second call gives an independent stream.
    return Create([source = *this, hub = std::make_shared<SharedHub<T>>()](std::shared_ptr<Observer<T>> next) {
        auto subscription = std::make_shared<CompositeDisposable>();
        // Asked before connecting, since the hub is no longer empty afterwards.
        bool isFirst = hub->IsEmpty() && !hub->IsComplete();
        auto last = hub->Last;
        return Connecting(subscription, [&](auto& parts) {
            // A completed hub completes the observer inside Connect, and nothing may follow that,
            // so the last value has to go first.
            if (last && hub->IsComplete())
                next->Push(*last);
            parts.Add(hub->Connect(next));
            // Weak, because the hub holds the observers and a listener's observer holds its
            // subscription: a strong pointer would close the circle.
            parts.Add(std::make_shared<ActionDisposable>([weak = std::weak_ptr(hub)] {
                if (auto left = weak.lock())
                    left->LeaveIfEmpty();
            }));

            if (isFirst)
            {
                // A new slot for each round of listeners, as the one disposed by LeaveIfEmpty
                // would end any subscription put into it.
                hub->Source = std::make_shared<SubscriptionSlot>();
                auto slot = hub->Source;
                // Comes after the observer has joined the hub, so values that the source pushes
                // inside Subscribe reach it. The local `slot` stays the right one even if
                // listeners leave and others join meanwhile.
                slot->Set(source.Subscribe(
                    [hub](const T& value) {
                        // Set before the delivery: someone who subscribes during it is not reached
                        // by it and gets the value from here.
                        hub->Last = value;
                        hub->Push(value);
                    },
                    [hub] { hub->Complete(); }));
            }
            else if (last && !hub->IsComplete())
                next->Push(*last);
        });
    });
}

template <class T>
Stream<T> Stream<T>::OnSubscribe(Delegate<void()> hook) const
{
    return Create([source = *this, hook](std::shared_ptr<Observer<T>> next) {
        hook();
        return source.Connect(std::move(next));
    });
}

template <class T>
Stream<T> Stream<T>::OnDispose(Delegate<void()> hook) const
{
    return Create([source = *this, hook](std::shared_ptr<Observer<T>> next) {
        auto both = std::make_shared<CompositeDisposable>();
        // When this throws, the hook has not been added yet and belongs to no subscription.
        both->Add(source.Connect(std::move(next)));
        both->Add(std::make_shared<ActionDisposable>(hook));
        return both;
    });
}

template <class T>
ReadOnlyObservableValue<T> Stream<T>::ToValue(std::optional<T> initial) const
{
    auto state = std::make_shared<ValueState<T>>(std::move(initial));
    // Subscribes right here, unlike the operators above, so a cold source starts without any
    // listener.
    state->Source.Set(Subscribe([state](const T& value) { state->Set(value); }, [state] { state->Complete(); }));
    return ReadOnlyObservableValue<T>(state);
}

}

#include "engine/loop/streams/observable_value.h"
