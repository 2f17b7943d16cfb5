#include "engine/base/event_list.h"

namespace Lib::Engine
{

// In all changes below the old list is let go after the lock: the end of a listener may run code that
// comes back here.

std::uint64_t ListenerList::Add(std::shared_ptr<const DelegateTarget> target)
{
    Snapshot old;
    std::lock_guard lock(_lock);
    auto changed = std::make_shared<std::vector<Listener>>();
    changed->reserve(_listeners ? _listeners->size() + 1 : 1);
    if (_listeners)
        *changed = *_listeners;
    changed->push_back({std::move(target), ++_lastNumber});
    old = std::exchange(_listeners, std::move(changed));
    return _lastNumber;
}

void ListenerList::Remove(const DelegateTarget& target)
{
    Snapshot old;
    std::lock_guard lock(_lock);
    for (auto i = _listeners ? _listeners->size() : 0; i-- > 0;)
    {
        if ((*_listeners)[i].Target->Equals(target))
        {
            old = Without(i);
            return;
        }
    }
}

void ListenerList::Remove(std::uint64_t number)
{
    Snapshot old;
    std::lock_guard lock(_lock);
    for (std::size_t i = 0; _listeners && i < _listeners->size(); ++i)
    {
        if ((*_listeners)[i].Number == number)
        {
            old = Without(i);
            return;
        }
    }
}

void ListenerList::RemoveAll()
{
    Snapshot old;
    std::lock_guard lock(_lock);
    old = std::exchange(_listeners, nullptr);
}

ListenerList::Snapshot ListenerList::Current() const
{
    std::lock_guard lock(_lock);
    return _listeners;
}

ListenerList::Snapshot ListenerList::Without(std::size_t index)
{
    std::shared_ptr<std::vector<Listener>> changed;
    if (_listeners->size() > 1)
    {
        changed = std::make_shared<std::vector<Listener>>(*_listeners);
        changed->erase(changed->begin() + static_cast<std::ptrdiff_t>(index));
    }
    return std::exchange(_listeners, std::move(changed));
}

void Subscription::Dispose()
{
    if (auto list = _list.lock())
        list->Remove(_number);
    _list.reset();
}

}
