#pragma once

#include "engine/base/checked.h"
#include "engine/base/delegate.h"
#include "engine/base/event_list.h"
#include "engine/describe/type_info.h"
#include "engine/loop/streams/same_value.h"

#include <cstddef>
#include <string>
#include <utility>

namespace Lib::Basis
{

// A value that others read and follow. Main thread only.
//
// - A notification calls those who listened when it began, in the order of subscribing, with the value it is about:
//   a listener may write a newer one, which everybody hears first.
// - A failing listener ends the notification; its error reaches the writer. The new value stays.
// - A subscription keeps neither side alive.
// - Objects, lists and maps are held as std::shared_ptr.
template <class T>
class IReadOnlyReactiveProperty : public Engine::Receiver
{
public:
    using Listener = Engine::Delegate<void(const T&)>;

    virtual ~IReadOnlyReactiveProperty() = default;

    virtual T Value() const = 0;
    operator T() const { return Value(); }

    // The same listener may subscribe several times and is called as often.
    virtual void Subscribe(const Listener& listener) const = 0;

    // calls the new listener, and no other, with the current value
    virtual void SubscribeAndFire(const Listener& listener) const = 0;

    // takes away its latest subscription, if there is one
    virtual void Unsubscribe(const Listener& listener) const = 0;

    // Subscribes, and gives the action that ends exactly this subscription. The action keeps neither side alive.
    virtual Engine::Delegate<void()> Follow(const Listener& listener) const = 0;

    // The property with this handle; none when it is gone.
    static const IReadOnlyReactiveProperty* Find(const Engine::ReceiverHandle& handle)
    {
        return static_cast<const IReadOnlyReactiveProperty*>(handle.Find());
    }
};

// One that its owner writes. In described classes its member is written as the bare value.
template <class T>
class ReactiveProperty : public IReadOnlyReactiveProperty<T>
{
public:
    using typename IReadOnlyReactiveProperty<T>::Listener;

    ReactiveProperty() = default;
    explicit ReactiveProperty(T value) : _value(std::move(value)) {}
    ~ReactiveProperty() override { this->StopReceiving(); }

    T Value() const final { return _value; }

    // Notifies always, also of an equal value: screens rely on it.
    void SetValue(T value)
    {
        _value = value;
        _event.Raise(value);
    }

    // Notifies only of a different value. Objects differ when they are not the same one; NaN equals NaN.
    void SetToggleValue(T value)
    {
        if (!Engine::IsSameValue(_value, value))
            SetValue(std::move(value));
    }

    void SetSilentValue(T value) { _value = std::move(value); }

    // notifies of the value as it is
    void Fire() const
    {
        T value = _value;
        _event.Raise(value);
    }

    void Subscribe(const Listener& listener) const final { _event.Add(listener); }

    void SubscribeAndFire(const Listener& listener) const final
    {
        if (!listener)
            return;
        _event.Add(listener);
        listener(Value());
    }

    void Unsubscribe(const Listener& listener) const final { _event.Remove(listener); }

    Engine::Delegate<void()> Follow(const Listener& listener) const final
    {
        return [subscription = _event.Add(listener)]() mutable { subscription.Dispose(); };
    }

    // The value in its place, for readers and writers of members; nobody is notified.
    static void* Content(const void* property, std::size_t& count)
    {
        count = 1;
        return const_cast<T*>(&static_cast<const ReactiveProperty*>(property)->_value);
    }

private:
    mutable Engine::EventList<const T&> _event;
    T _value{};
};

using BoolReactiveProperty = ReactiveProperty<bool>;
using IntReactiveProperty = ReactiveProperty<int>;
using FloatReactiveProperty = ReactiveProperty<float>;
using StringReactiveProperty = ReactiveProperty<std::string>;

}

namespace Lib::Engine
{

template <class T>
inline constexpr ListOps ReactivePropertyOps{nullptr, &Basis::ReactiveProperty<T>::Content};

template <class T>
inline constinit TypeInfo TypeData<Basis::ReactiveProperty<T>>{
    .Kind = TypeKind::Wrapper,
    .Size = sizeof(Basis::ReactiveProperty<T>),
    .Element = TypePointer<T>,
    .Life = &Life<Basis::ReactiveProperty<T>>,
    .List = &ReactivePropertyOps<T>,
};

}
