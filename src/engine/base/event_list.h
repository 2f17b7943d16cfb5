#pragma once

#include "engine/base/delegate.h"

#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

namespace Lib::Engine
{

// The listeners of an event without their signature. A change replaces the whole list, so whoever holds
// the old one walks it undisturbed.
class ListenerList
{
public:
    struct Listener
    {
        std::shared_ptr<const DelegateTarget> Target;
        std::uint64_t Number;
    };
    using Snapshot = std::shared_ptr<const std::vector<Listener>>;

    std::uint64_t Add(std::shared_ptr<const DelegateTarget> target);
    void Remove(const DelegateTarget& target);
    void Remove(std::uint64_t number);
    void RemoveAll();

    // none when nobody listens
    Snapshot Current() const;

private:
    // replaces the list by one without that listener, and returns the old one
    Snapshot Without(std::size_t index);

    mutable std::mutex _lock;
    Snapshot _listeners;
    std::uint64_t _lastNumber = 0;
};

// Removes exactly one registration from its event. It may outlive the event, and dropping it removes
// nothing.
class Subscription
{
public:
    Subscription() = default;
    Subscription(std::weak_ptr<ListenerList> list, std::uint64_t number) : _list(std::move(list)), _number(number) {}

    // works once, later calls do nothing
    void Dispose();

private:
    std::weak_ptr<ListenerList> _list;
    std::uint64_t _number = 0;
};

// An event with its listeners.
//
// - Raise calls, in order of adding, those who listened when it began: one added meanwhile is first
//   called by the next raise, one removed meanwhile is still called by this one.
// - A failing listener ends the raise; its error reaches the raiser.
// - A listener may destroy the event. Any thread may add and remove.
template <class... Args>
class EventList
{
public:
    using Listener = Delegate<void(Args...)>;

    EventList() = default;
    EventList(const EventList&) = delete;
    EventList& operator=(const EventList&) = delete;

    // An empty delegate is ignored. The same one added twice is called twice.
    Subscription Add(const Listener& listener)
    {
        if (!listener)
            return {};
        return {_listeners, _listeners->Add(listener.GetTarget())};
    }

    // takes away the latest equal registration, if there is one
    void Remove(const Listener& listener)
    {
        if (listener)
            _listeners->Remove(*listener.GetTarget());
    }

    void RemoveAll() { _listeners->RemoveAll(); }

    bool Contains(const Listener& listener) const
    {
        auto listeners = _listeners->Current();
        if (!listener || !listeners)
            return false;
        for (auto& known : *listeners)
            if (known.Target->Equals(*listener.GetTarget()))
                return true;
        return false;
    }

    int Count() const
    {
        auto listeners = _listeners->Current();
        return listeners ? static_cast<int>(listeners->size()) : 0;
    }

    void Raise(Args... args) const
    {
        auto listeners = _listeners->Current();
        if (!listeners)
            return;
        for (auto& listener : *listeners)
            static_cast<const typename Listener::Target&>(*listener.Target).Invoke(args...);
    }

private:
    const std::shared_ptr<ListenerList> _listeners = std::make_shared<ListenerList>();
};

}
