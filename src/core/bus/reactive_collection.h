#pragma once

#include "engine/base/error.h"
#include "engine/base/event_list.h"
#include "engine/base/receiver.h"

#include <algorithm>
#include <concepts>
#include <ranges>
#include <type_traits>
#include <utility>
#include <vector>

namespace Lib::Basis
{

template <class T>
struct CollectionAddEvent
{
    int Index;
    T Value;
};

// The list is the one that was added and may end with the call.
template <class T>
struct CollectionAddRangeEvent
{
    int Index;
    const std::vector<T>& Value;
};

template <class T>
struct CollectionRemoveEvent
{
    int Index;
    T Value;
};

template <class T>
struct CollectionReplaceEvent
{
    int Index;
    T OldValue;
    T NewValue;
};

// A list that others read and follow. Listening does not change it, so a const reference is enough for that.
//
// Events come after the change. A failing listener ends the operation: the change stays, the events that would have
// followed don't come.
template <class T>
class IReadOnlyReactiveCollection : public Engine::Receiver
{
public:
    mutable Engine::EventList<> ClearItemsEvent;
    mutable Engine::EventList<int> CountChangedEvent;
    mutable Engine::EventList<const CollectionAddEvent<T>&> AddEvent;
    mutable Engine::EventList<const CollectionAddRangeEvent<T>&> AddRangeEvent;
    mutable Engine::EventList<const CollectionRemoveEvent<T>&> RemoveEvent;
    mutable Engine::EventList<const CollectionReplaceEvent<T>&> ReplaceEvent;

    int Count() const { return static_cast<int>(_items.size()); }

    // an index outside the list is an OutOfRangeError
    const T& operator[](int index) const
    {
        CheckIndex(index, Count() - 1);
        return _items[static_cast<std::size_t>(index)];
    }

    // -1 when absent
    int IndexOf(const T& item) const
    {
        auto found = std::ranges::find(_items, item);
        return found == _items.end() ? -1 : static_cast<int>(found - _items.begin());
    }
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }

    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }

protected:
    IReadOnlyReactiveCollection() = default;
    ~IReadOnlyReactiveCollection() { StopReceiving(); }

    static void CheckIndex(int index, int last)
    {
        if (index < 0 || index > last)
            throw Engine::OutOfRangeError("The index lies outside the collection.", "index");
    }

    std::vector<T> _items;
};

// One that its owner changes. A listener may change or destroy it too.
template <class T>
class ReactiveCollection final : public IReadOnlyReactiveCollection<T>
{
public:
    ReactiveCollection() = default;
    explicit ReactiveCollection(std::vector<T> items) { _items = std::move(items); }

    void Add(T item) { Insert(this->Count(), std::move(item)); }

    void Insert(int index, T item)
    {
        this->CheckIndex(index, this->Count());
        _items.insert(_items.begin() + index, item);
        RaiseWithCount(this->AddEvent, CollectionAddEvent<T>{index, std::move(item)});
    }

    // Each item has its own events; one for the whole range follows, also for an empty one.
    void AddRange(const std::vector<T>& list)
    {
        auto self = this->Handle();
        int start = this->Count();
        for (std::size_t i = 0; i < list.size(); ++i)
        {
            Add(list[i]);
            if (!self.Find())
                return;
        }
        this->AddRangeEvent.Raise({start, list});
    }

    template <std::ranges::input_range Sequence>
        requires(!std::same_as<std::remove_cvref_t<Sequence>, std::vector<T>>)
    void AddRange(Sequence&& sequence)
    {
        AddRange(std::vector<T>(std::ranges::begin(sequence), std::ranges::end(sequence)));
    }

    void RemoveAt(int index)
    {
        this->CheckIndex(index, this->Count() - 1);
        T item = std::move(_items[static_cast<std::size_t>(index)]);
        _items.erase(_items.begin() + index);
        RaiseWithCount(this->RemoveEvent, CollectionRemoveEvent<T>{index, std::move(item)});
    }

    // the first equal item; false when there is none
    bool Remove(const T& item)
    {
        int index = this->IndexOf(item);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    // raises its event also for an equal item
    void Set(int index, T item)
    {
        this->CheckIndex(index, this->Count() - 1);
        T old = std::exchange(_items[static_cast<std::size_t>(index)], item);
        this->ReplaceEvent.Raise({index, std::move(old), std::move(item)});
    }

    // One event for all items, none when there are none.
    void Clear()
    {
        if (std::exchange(_items, {}).empty())
            return;
        auto self = this->Handle();
        this->ClearItemsEvent.Raise();
        if (self.Find())
            this->CountChangedEvent.Raise(this->Count());
    }

private:
    using IReadOnlyReactiveCollection<T>::_items;

    template <class Event>
    void RaiseWithCount(const Engine::EventList<const Event&>& event, const Event& change)
    {
        auto self = this->Handle();
        event.Raise(change);
        if (self.Find())
            this->CountChangedEvent.Raise(this->Count());
    }
};

}
