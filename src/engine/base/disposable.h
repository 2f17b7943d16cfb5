#pragma once

#include "engine/base/delegate.h"
#include "engine/base/event_list.h"

#include <memory>
#include <mutex>
#include <vector>

namespace Lib::Engine
{

// Something that can be ended before its owner lets go of it, as a subscription to a stream. Dispose()
// works once, later calls do nothing; dropping a Disposable does not dispose it.
class Disposable
{
public:
    virtual ~Disposable() = default;
    virtual void Dispose() = 0;
};

class ActionDisposable final : public Disposable
{
public:
    explicit ActionDisposable(Delegate<void()> action) : _action(std::move(action)) {}

    void Dispose() override
    {
        if (auto action = std::exchange(_action, nullptr))
            action();
    }

private:
    Delegate<void()> _action;
};

// Disposes its members together, in order of adding, each of them once. Any thread may use it.
class CompositeDisposable final : public Disposable
{
public:
    // After Dispose() the new member is disposed at once. An empty one is an ArgumentNullError "item".
    void Add(std::shared_ptr<Disposable> item);
    void Add(Subscription subscription);

    // disposes the members and stays usable
    void Clear();

    void Dispose() override;
    bool IsDisposed() const;
    int Count() const;

private:
    using Members = std::vector<std::shared_ptr<Disposable>>;

    mutable std::mutex _lock;
    Members _members;
    bool _isDisposed = false;
};

}
