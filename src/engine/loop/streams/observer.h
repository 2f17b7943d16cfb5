#pragma once

#include "engine/base/disposable.h"

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

// What the streams are made of. Program code meets Observer only where it makes a stream of its own.
//
// A source holds its observers, each observer the next one down to the listener. Subscriptions point the
// other way, from listener to source, and must never hold an observer: the two would keep each other alive.

namespace Lib::Engine
{

template <class T>
class Observer
{
public:
    virtual ~Observer() = default;
    virtual void Push(const T& value) = 0;

    // at most once, and nothing after it
    virtual void Complete() = 0;
};

// Holds a subscription that is still to come or may change. A new one ends the one before; after Dispose()
// it is ended at once.
class SubscriptionSlot final : public Disposable
{
public:
    void Set(std::shared_ptr<Disposable> subscription);
    void Dispose() override;
    bool IsDisposed() const { return _isDisposed; }

private:
    std::shared_ptr<Disposable> _subscription;
    bool _isDisposed = false;
};

// The observers of one source, in the order of subscribing.
//
// - A delivery reaches those who were there when it began, except those removed meanwhile.
// - An observer may end any subscription and the source itself, also its own.
class ObserverList : public std::enable_shared_from_this<ObserverList>
{
public:
    bool IsEmpty() const { return _entries.size() == _removed; }

    // `call` gets each observer and returns false to end the delivery.
    template <class T, class Call>
    void Deliver(Call call)
    {
        Delivery delivery(*this);
        for (std::size_t i = 0, count = _entries.size(); i < count; ++i)
        {
            if (!_entries[i].IsRemoved && !call(*static_cast<Observer<T>*>(_entries[i].Target.get())))
                return;
        }
    }

protected:
    // The observer must be an Observer<T> of the T that is delivered. Disposing the result removes it.
    std::shared_ptr<Disposable> Add(std::shared_ptr<void> observer);

private:
    struct Entry
    {
        std::shared_ptr<void> Target;
        std::uint64_t Number;
        bool IsRemoved = false;
    };

    // While one runs, the list lives and removed observers stay in their places.
    class Delivery
    {
    public:
        explicit Delivery(ObserverList& list) : _list(list.shared_from_this()) { ++list._deliveries; }
        ~Delivery();

    private:
        std::shared_ptr<ObserverList> _list;
    };

    class Registration;

    void Remove(std::uint64_t number);
    void DropRemoved();

    std::vector<Entry> _entries;
    std::uint64_t _lastNumber = 0;
    std::size_t _removed = 0;
    int _deliveries = 0;
};

// A source that is pushed from outside.
template <class T>
class Hub : public ObserverList
{
public:
    std::shared_ptr<Disposable> Connect(std::shared_ptr<Observer<T>> observer)
    {
        if (!_isComplete)
            return Add(std::move(observer));
        observer->Complete();
        return std::make_shared<SubscriptionSlot>();
    }

    void Push(const T& value)
    {
        if (!_isComplete)
            Deliver<T>([&](Observer<T>& observer) {
                observer.Push(value);
                return true;
            });
    }

    void Complete()
    {
        if (!std::exchange(_isComplete, true))
            Deliver<T>([](Observer<T>& observer) {
                observer.Complete();
                return true;
            });
    }

    bool IsComplete() const { return _isComplete; }

private:
    bool _isComplete = false;
};

}
