/*
 * Keeps track of who listens and ends subscriptions in a safe order. A slot holds one subscription
 * and ends the old one when a new one comes. A list gives each observer a number, and the
 * registration it returns removes the entry by that number. During a delivery removed entries are
 * merely marked; the end of the outermost delivery drops them.
 */
#include "engine/loop/streams/observer.h"

#include "engine/base/process.h"

#include <algorithm>
#include <cassert>
#include <utility>

namespace Lib::Engine
{

void SubscriptionSlot::Set(std::shared_ptr<Disposable> subscription)
{
    // A slot that is already disposed ends a late subscription at once instead of keeping it.
    auto ended = _isDisposed ? std::move(subscription) : std::exchange(_subscription, std::move(subscription));
    if (ended)
        ended->Dispose();
}

void SubscriptionSlot::Dispose()
{
    _isDisposed = true;
    // Emptied before the call, so a Dispose that comes back here finds nothing to end twice.
    if (auto ended = std::exchange(_subscription, nullptr))
        ended->Dispose();
}

class ObserverList::Registration final : public Disposable
{
public:
    Registration(std::weak_ptr<ObserverList> list, std::uint64_t number) : _list(std::move(list)), _number(number) {}

    void Dispose() override
    {
        // The weak pointer lets a registration outlive its list, and a second Dispose finds it
        // empty.
        if (auto list = std::exchange(_list, {}).lock())
            list->Remove(_number);
    }

private:
    std::weak_ptr<ObserverList> _list;
    std::uint64_t _number;
};

std::shared_ptr<Disposable> ObserverList::Add(std::shared_ptr<void> observer)
{
    assert(IsMainThread());
    auto registration = std::make_shared<Registration>(weak_from_this(), _lastNumber + 1);
    _entries.push_back({std::move(observer), ++_lastNumber});
    return registration;
}

void ObserverList::Remove(std::uint64_t number)
{
    // Numbers rise with every Add and dropping keeps the order, so a binary search works. With 1,
    // 2, 4 left, a search for 3 stops at 4 and returns.
    auto entry = std::ranges::lower_bound(_entries, number, {}, &Entry::Number);
    if (entry == _entries.end() || entry->Number != number || entry->IsRemoved)
        return;
    entry->IsRemoved = true;
    ++_removed;
    if (_deliveries == 0)
        DropRemoved();
}

void ObserverList::DropRemoved()
{
    // they end after the list is in order again, because their ends may come back here
    std::vector<std::shared_ptr<void>> ended;
    ended.reserve(_removed);
    std::erase_if(_entries, [&](Entry& entry) {
        if (entry.IsRemoved)
            ended.push_back(std::move(entry.Target));
        return entry.IsRemoved;
    });
    _removed = 0;
}

ObserverList::Delivery::~Delivery()
{
    if (--_list->_deliveries == 0 && _list->_removed > 0)
        _list->DropRemoved();
}

}
