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
        if (!_subscription->IsDisposed())
            _listener(value);
    }

    void Complete() override
    {
        if (_subscription->IsDisposed())
            return;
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
        subscription->Dispose();
        throw;
    }
}

template <class T>
std::shared_ptr<Disposable> Stream<T>::Subscribe(Delegate<void(const T&)> listener, Delegate<void()> completed) const
{
    auto slot = std::make_shared<SubscriptionSlot>();
    auto end = std::make_shared<ListenerEnd<T>>(slot, std::move(listener), std::move(completed));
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
    return Map(cast).NotNull();
}

template <class T>
template <class IsSame>
Stream<T> Stream<T>::ChangedBy(IsSame isSame) const
{
    return Through<T>([isSame, last = std::optional<T>()](Observer<T>& next, const T& value) mutable {
        if (last && isSame(*last, value))
            return;
        last = value;
        next.Push(value);
    });
}

template <class T>
Stream<T> Stream<T>::Changed() const
{
    return ChangedBy(&IsSameValue<T>);
}

template <class T>
template <class Key>
Stream<T> Stream<T>::ChangedKey(Key key) const
{
    return ChangedBy([key](const T& a, const T& b) { return IsSameValue(std::invoke(key, a), std::invoke(key, b)); });
}

template <class T>
Stream<T> Stream<T>::Distinct() const
{
    return Through<T>([known = std::unordered_set<T>()](Observer<T>& next, const T& value) mutable {
        if (known.insert(value).second)
            next.Push(value);
    });
}

template <class T>
Stream<std::pair<T, T>> Stream<T>::PairWithPrevious() const
{
    using Pair = std::pair<T, T>;
    return Through<Pair>([last = std::optional<T>()](Observer<Pair>& next, const T& value) mutable {
        auto previous = std::exchange(last, value);
        if (previous)
            next.Push({std::move(*previous), value});
    });
}

template <class T>
Stream<T> Stream<T>::Skip(int count) const
{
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
        _subscription->Dispose();
        _next->Push(value);
        _next->Complete();
    }

    void Complete() override
    {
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
        auto slot = std::make_shared<SubscriptionSlot>();
        auto first = std::make_shared<FirstObserver<T>>(std::move(next), slot);
        return Connecting(slot, [&](auto& subscription) { subscription.Set(source.Connect(std::move(first))); });
    });
}

// -- several values

template <class T>
class GatherObserver final : public Observer<T>
{
public:
    // Each list has `count` values; 0 makes one list of all. `subscription` ends with the last list.
    GatherObserver(std::shared_ptr<Observer<std::vector<T>>> next, std::size_t count,
                   std::shared_ptr<Disposable> subscription = nullptr)
        : _next(std::move(next)),
          _count(count),
          _subscription(std::move(subscription))
    {}

    void Push(const T& value) override
    {
        _values.push_back(value);
        if (_values.size() == _count)
            _next->Push(std::exchange(_values, {}));
    }

    void Complete() override
    {
        if (std::exchange(_isComplete, true))
            return;
        if (_subscription)
            _subscription->Dispose();
        if (!_values.empty() || _count == 0)
            _next->Push(std::exchange(_values, {}));
        _next->Complete();
    }

private:
    std::shared_ptr<Observer<std::vector<T>>> _next;
    std::size_t _count;
    std::shared_ptr<Disposable> _subscription;
    std::vector<T> _values;
    bool _isComplete = false;
};

template <class T>
Stream<std::vector<T>> Stream<T>::Gather(int count) const
{
    if (count < 1)
        throw OutOfRangeError("A list needs at least one value.", "count");
    return Stream<std::vector<T>>::Create([source = *this, count](std::shared_ptr<Observer<std::vector<T>>> next) {
        return source.Connect(std::make_shared<GatherObserver<T>>(std::move(next), static_cast<std::size_t>(count)));
    });
}

template <class T>
Stream<std::vector<T>> Stream<T>::GatherFor(double seconds) const
{
    return Stream<std::vector<T>>::Create([source = *this, seconds](std::shared_ptr<Observer<std::vector<T>>> next) {
        auto both = std::make_shared<CompositeDisposable>();
        auto gather = std::make_shared<GatherObserver<T>>(std::move(next), 0, both);
        return Connecting(both, [&](auto& subscriptions) {
            subscriptions.Add(Timer(seconds).Subscribe([gather] { gather->Complete(); }));
            subscriptions.Add(source.Connect(gather));
        });
    });
}

template <class T>
auto Stream<T>::Flatten() const
{
    using Item = typename T::value_type;
    return Through<Item>([](Observer<Item>& next, const T& values) {
        for (auto& value : values)
            next.Push(value);
    });
}

template <class T>
class SwitchObserver final : public Observer<Stream<T>>
{
public:
    // `inner` holds the subscription to the newest stream
    SwitchObserver(std::shared_ptr<Observer<T>> next, std::shared_ptr<SubscriptionSlot> inner)
        : _state(std::make_shared<State>(std::move(next))),
          _inner(std::move(inner))
    {}

    void Push(const Stream<T>& stream) override
    {
        auto slot = std::make_shared<SubscriptionSlot>();
        _state->Running = slot;
        _inner->Set(slot);
        Connecting(
            slot, [&](auto& subscription) { subscription.Set(stream.Connect(std::make_shared<Inner>(_state, slot))); });
    }

    void Complete() override
    {
        _state->IsLast = true;
        if (!_state->Running || _state->Running->IsDisposed())
            _state->Next->Complete();
    }

private:
    struct State
    {
        std::shared_ptr<Observer<T>> Next;
        std::shared_ptr<SubscriptionSlot> Running;
        bool IsLast = false;
    };

    class Inner final : public Observer<T>
    {
    public:
        Inner(std::shared_ptr<State> state, std::shared_ptr<SubscriptionSlot> subscription)
            : _state(std::move(state)),
              _subscription(std::move(subscription))
        {}

        void Push(const T& value) override
        {
            if (!_subscription->IsDisposed())
                _state->Next->Push(value);
        }

        void Complete() override
        {
            if (_subscription->IsDisposed())
                return;
            _subscription->Dispose();
            if (_state->IsLast)
                _state->Next->Complete();
        }

    private:
        std::shared_ptr<State> _state;
        std::shared_ptr<SubscriptionSlot> _subscription;
    };

    std::shared_ptr<State> _state;
    std::shared_ptr<SubscriptionSlot> _inner;
};

template <class T>
auto Stream<T>::SwitchToLatest() const
{
    using Value = typename T::ValueType;
    return Stream<Value>::Create([source = *this](std::shared_ptr<Observer<Value>> next) {
        auto both = std::make_shared<CompositeDisposable>();
        auto inner = std::make_shared<SubscriptionSlot>();
        return Connecting(both, [&](auto& subscriptions) {
            subscriptions.Add(inner);
            subscriptions.Add(source.Map([](const T& stream) { return Stream<Value>(stream); })
                                  .Connect(std::make_shared<SwitchObserver<Value>>(std::move(next), inner)));
        });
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
        Flush();
        _next->Complete();
    }

    void OnFrame()
    {
        // a value that came within this step waits for the next one
        if (_arrived != StreamTimerStep())
            Flush();
    }

private:
    void Flush()
    {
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
        if (!this->IsEmpty() || this->IsComplete())
            return;
        Last.reset();
        Source->Dispose();
    }
};

template <class T>
Stream<T> Stream<T>::Shared() const
{
    return Create([source = *this, hub = std::make_shared<SharedHub<T>>()](std::shared_ptr<Observer<T>> next) {
        auto subscription = std::make_shared<CompositeDisposable>();
        bool isFirst = hub->IsEmpty() && !hub->IsComplete();
        auto last = hub->Last;
        return Connecting(subscription, [&](auto& parts) {
            if (last && hub->IsComplete())
                next->Push(*last);
            parts.Add(hub->Connect(next));
            parts.Add(std::make_shared<ActionDisposable>([weak = std::weak_ptr(hub)] {
                if (auto left = weak.lock())
                    left->LeaveIfEmpty();
            }));

            if (isFirst)
            {
                hub->Source = std::make_shared<SubscriptionSlot>();
                auto slot = hub->Source;
                slot->Set(source.Subscribe(
                    [hub](const T& value) {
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
        both->Add(source.Connect(std::move(next)));
        both->Add(std::make_shared<ActionDisposable>(hook));
        return both;
    });
}

template <class T>
ReadOnlyObservableValue<T> Stream<T>::ToValue(std::optional<T> initial) const
{
    auto state = std::make_shared<ValueState<T>>(std::move(initial));
    state->Source.Set(Subscribe([state](const T& value) { state->Set(value); }, [state] { state->Complete(); }));
    return ReadOnlyObservableValue<T>(state);
}

}

#include "engine/loop/streams/observable_value.h"
