#pragma once

#include "engine/base/delegate.h"
#include "engine/loop/streams/observer.h"
#include "engine/loop/streams/unpack.h"

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

namespace Lib::Engine
{

// The value of streams that only tell that something happened.
struct Unit
{
    bool operator==(const Unit&) const = default;
};

template <class T>
class ValueState;
template <class T>
class ReadOnlyObservableValue;

// Values that arrive over time, perhaps with an end. Streams are small values: copies are the same stream.
// Main thread only.
//
// - A stream is cold: nothing happens before Subscribe, and each subscription runs its operators anew.
// - Delivery is synchronous and in the order of subscribing. After Dispose() a listener hears nothing
//   more, not even the rest of the running delivery.
// - A listener's error reaches whoever pushed the value and later listeners miss that value;
//   subscriptions stay.
// - Subscriptions last until they are disposed or the stream completes. Dropping them ends nothing.
template <class T>
class Stream
{
public:
    using ValueType = T;
    using Connector = std::function<std::shared_ptr<Disposable>(std::shared_ptr<Observer<T>>)>;

    // an empty one, to be assigned later
    Stream() = default;

    // The function runs inside each Subscribe. It hands values to the observer, then or later, and returns
    // what ends that, or nothing. What it returns must not hold the observer.
    static Stream Create(Connector connect) { return Stream(std::make_shared<const Connector>(std::move(connect))); }

    std::shared_ptr<Disposable> Subscribe(Delegate<void(const T&)> listener, Delegate<void()> completed = {}) const;

    // for listeners that don't want the value
    std::shared_ptr<Disposable> Subscribe(Delegate<void()> listener, Delegate<void()> completed = {}) const
    {
        return Subscribe([listener = std::move(listener)](const T&) { listener(); }, std::move(completed));
    }

    // for streams of tuples and pairs: a listener with a parameter for each part
    std::shared_ptr<Disposable> Subscribe(typename Unpacked<T>::Listener listener,
                                          Delegate<void()> completed = {}) const
        requires Unpacked<T>::HasParts
    {
        return Subscribe([listener = std::move(listener)](const T& value) { std::apply(listener, value); },
                         std::move(completed));
    }

    // What operators do instead of Subscribe. An error leaves nothing connected.
    std::shared_ptr<Disposable> Connect(std::shared_ptr<Observer<T>> observer) const
    {
        if (!_connect)
            throw NullReferenceError("An empty stream was used.");
        auto subscription = (*_connect)(std::move(observer));
        return subscription ? subscription : std::make_shared<SubscriptionSlot>();
    }

    // -- One value in, one or none out. Functions may take the parts of a tuple or pair one by one.

    template <class Function>
    auto Map(Function function) const;

    template <class Predicate>
    Stream Filter(Predicate predicate) const;

    Stream NotNull() const;

    // pointers and references to objects of that class, as such
    template <class Class>
    auto OfClass() const;

    // only values that differ from the one before, or for which `isSame` says no
    Stream Changed() const;
    template <class IsSame>
    Stream ChangedBy(IsSame isSame) const;

    // each value once in the life of a subscription
    Stream Distinct() const;

    Stream Skip(int count) const;
    Stream StartWith(T value) const;

    // completes after its value
    Stream First() const;
    template <class Predicate>
    Stream First(Predicate predicate) const
    {
        return Filter(std::move(predicate)).First();
    }

    // lists of `count` values, the last one perhaps shorter
    Stream<std::vector<T>> Gather(int count) const;

    // only the latest value, at the next stream-timer step
    Stream ThrottleToFrame() const;

    // -- subscriptions

    // Subscribes to this stream once while anyone listens. Newcomers get the last value at once.
    Stream Shared() const;

    // The hook runs before each subscription; its error refuses it.
    Stream OnSubscribe(Delegate<void()> hook) const;

    // The hook runs after the end of each subscription, by disposal or completion.
    Stream OnDispose(Delegate<void()> hook) const;

    // A value that follows this stream from now on until it is disposed. Without an initial value it is
    // silent until the first one arrives.
    ReadOnlyObservableValue<T> ToValue(std::optional<T> initial = {}) const;

private:
    explicit Stream(std::shared_ptr<const Connector> connect) : _connect(std::move(connect)) {}

    // Copies `onValue(next, value)` for each subscription, so what it captures is that subscription's state.
    template <class Out, class OnValue>
    Stream<Out> Through(OnValue onValue) const;

    std::shared_ptr<const Connector> _connect;
};

}

#include "engine/loop/streams/operators.h"
