#include "engine/base/disposable.h"

namespace Lib::Engine
{

void CompositeDisposable::Add(std::shared_ptr<Disposable> item)
{
    if (!item)
        throw ArgumentNullError("item");
    {
        std::lock_guard lock(_lock);
        if (!_isDisposed)
        {
            _members.push_back(std::move(item));
            return;
        }
    }
    item->Dispose();
}

void CompositeDisposable::Add(Subscription subscription)
{
    Add(std::make_shared<ActionDisposable>([subscription]() mutable { subscription.Dispose(); }));
}

void CompositeDisposable::Clear()
{
    Members members;
    {
        std::lock_guard lock(_lock);
        members.swap(_members);
    }
    for (auto& member : members)
        member->Dispose();
}

void CompositeDisposable::Dispose()
{
    {
        std::lock_guard lock(_lock);
        _isDisposed = true;
    }
    Clear();
}

bool CompositeDisposable::IsDisposed() const
{
    std::lock_guard lock(_lock);
    return _isDisposed;
}

int CompositeDisposable::Count() const
{
    std::lock_guard lock(_lock);
    return static_cast<int>(_members.size());
}

}
