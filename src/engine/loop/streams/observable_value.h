#pragma once

#include "engine/loop/streams/same_value.h"
#include "engine/loop/streams/stream.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

namespace Lib::Engine
{

template <class T>
class ValueState final : public Hub<T>, public Disposable
{
public:
    explicit ValueState(std::optional<T> initial) : HasValue(initial.has_value())
    {
        if (initial)
            Value = std::move(*initial);
    }

    void Set(T value)
    {
        if (!HasValue || !IsSameValue(Value, value))
            SetAndNotify(std::move(value));
    }

    void SetAndNotify(T value)
    {
        Value = value;
        HasValue = true;
        auto change = ++_changes;
        if (this->IsComplete())
            return;

        // a listener may set a newer value, which everybody has heard when its turn ends
        this->template Deliver<T>([&](Observer<T>& observer) {
            observer.Push(value);
            return change == _changes;
        });
    }

    std::shared_ptr<Disposable> Connect(std::shared_ptr<Observer<T>> next)
    {
        auto current = HasValue ? std::optional<T>(Value) : std::nullopt;
        if (this->IsComplete())
        {
            if (current)
                next->Push(*current);
            return Hub<T>::Connect(std::move(next));
        }
        return Connecting(std::make_shared<SubscriptionSlot>(), [&](auto& subscription) {
            subscription.Set(Hub<T>::Connect(next));
            if (current)
                next->Push(*current);
        });
    }

    void Dispose() override
    {
        Source.Dispose();
        this->Complete();
    }

    T Value{};
    bool HasValue;
    SubscriptionSlot Source;

private:
    std::uint64_t _changes = 0;
};

// A value and the stream of its changes: a new subscriber gets it at once, inside Subscribe. Copies are the
// same value.
template <class T>
class ReadOnlyObservableValue : public Stream<T>
{
public:
    explicit ReadOnlyObservableValue(std::shared_ptr<ValueState<T>> state)
        : Stream<T>(Stream<T>::Create(
              [state](std::shared_ptr<Observer<T>> next) { return state->Connect(std::move(next)); })),
          _state(std::move(state))
    {}

    // T() while there is none yet
    const T& Value() const { return _state->Value; }
    bool HasValue() const { return _state->HasValue; }

    // Completes it and ends what it follows. Also as a member of a CompositeDisposable.
    void Dispose() const { _state->Dispose(); }
    operator std::shared_ptr<Disposable>() const { return _state; }

protected:
    std::shared_ptr<ValueState<T>> _state;
};

// One that its owner sets. Texts, numbers and records are compared by value, objects by identity; lists
// always count as different.
//
// A value set by a listener goes out at once; listeners that have not yet heard the older one miss it.
template <class T>
class ObservableValue : public ReadOnlyObservableValue<T>
{
public:
    explicit ObservableValue(T initial = {})
        : ReadOnlyObservableValue<T>(std::make_shared<ValueState<T>>(std::move(initial)))
    {}

    // notifies only of a different value
    void SetValue(T value) const { this->_state->Set(std::move(value)); }

    // notifies always, also of the same object with new content
    void SetAndNotify(T value) const { this->_state->SetAndNotify(std::move(value)); }
};

}
