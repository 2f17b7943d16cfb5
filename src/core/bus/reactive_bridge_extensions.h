#pragma once

#include "core/bus/message_pub_sub.h"
#include "core/bus/reactive_property.h"
#include "core/bus/unsubscriber.h"
#include "engine/loop/streams/stream.h"

#include <memory>
#include <type_traits>
#include <utility>

// Joins reactive properties and the bus to streams, and the engine's events to collectors.

namespace Lib::Basis
{

// An empty action is an ArgumentNullError.
inline void Add(Engine::CompositeDisposable& disposable, Engine::Delegate<void()> disposeAction)
{
    if (!disposeAction)
        throw Engine::ArgumentNullError("disposeAction");
    disposable.Add(std::make_shared<Engine::ActionDisposable>(std::move(disposeAction)));
}

// All that the property notifies, and first its value at the time of subscribing. Subscribing when the property is
// gone is a NullReferenceError.
template <class T>
Engine::Stream<T> ToObservable(const IReadOnlyReactiveProperty<T>& property, bool fireOnSubscribe = true)
{
    using Property = IReadOnlyReactiveProperty<T>;
    return Engine::Stream<T>::Create(
        [source = property.Handle(),
         fireOnSubscribe](std::shared_ptr<Engine::Observer<T>> next) -> std::shared_ptr<Engine::Disposable> {
            auto* alive = &Engine::Deref(Property::Find(source));
            if (fireOnSubscribe)
                next->Push(alive->Value());

            // that may have ended the property
            alive = Property::Find(source);
            if (!alive)
                return {};
            return std::make_shared<Engine::ActionDisposable>(
                alive->Follow([next](const T& value) { next->Push(value); }));
        });
}

// A value of the engine that follows the property until it is disposed. It notifies only of changes.
template <class T>
Engine::ReadOnlyObservableValue<T> ToRxReactiveProperty(const IReadOnlyReactiveProperty<T>& property)
{
    return ToObservable(property, false).ToValue(property.Value());
}

// The messages of one type. Subscribing when the bus is gone is a NullReferenceError.
template <class T>
auto MessageAsObservable(MessagePubSub& bus)
{
    using Value = std::remove_cvref_t<MessageArgument<T>>;
    return Engine::Stream<Value>::Create([source = bus.Handle()](std::shared_ptr<Engine::Observer<Value>> next) {
        auto& alive = Engine::Deref(MessagePubSub::Find(source));
        auto subscription = alive.template Subscribe<T>([next](const Value& message) { next->Push(message); });
        return std::make_shared<Engine::ActionDisposable>([subscription]() mutable { subscription.Dispose(); });
    });
}

// Listens to an event, as a button's click, until the collector ends it.
template <class... Args>
void AddListenerWith(Engine::EventList<Args...>& evt, const typename Engine::EventList<Args...>::Listener& action,
                     IUnsubscribeCollector& collector)
{
    AddTo(evt.Add(action), collector);
}

template <class... Args>
void AddListenerWith(Engine::EventList<Args...>& evt, const typename Engine::EventList<Args...>::Listener& action,
                     Engine::CompositeDisposable& collector)
{
    collector.Add(evt.Add(action));
}

}
