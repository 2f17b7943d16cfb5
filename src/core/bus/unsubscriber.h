#pragma once

#include "engine/base/disposable.h"

#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

namespace Lib::Basis
{

// Takes what ends a subscription, from whoever subscribes on behalf of the collector's owner.
class IUnsubscribeCollector
{
public:
    virtual ~IUnsubscribeCollector() = default;

    // An empty action is ignored, an empty disposable is an ArgumentNullError.
    virtual void Add(Engine::Delegate<void()> unsubscribe) = 0;
    virtual void Add(std::shared_ptr<Engine::Disposable> disposable) = 0;
};

inline void AddTo(std::shared_ptr<Engine::Disposable> disposable, IUnsubscribeCollector& collector)
{
    collector.Add(std::move(disposable));
}

inline void AddTo(Engine::Subscription subscription, IUnsubscribeCollector& collector)
{
    collector.Add([subscription]() mutable { subscription.Dispose(); });
}

// Ends all subscriptions of its owner together, at the latest with the owner itself.
class Unsubscriber final : public IUnsubscribeCollector, public Engine::Disposable
{
public:
    Unsubscriber() = default;
    ~Unsubscriber() override;
    Unsubscriber(const Unsubscriber&) = delete;
    Unsubscriber& operator=(const Unsubscriber&) = delete;

    void Add(Engine::Delegate<void()> unsubscribe) override;
    void Add(std::shared_ptr<Engine::Disposable> disposable) override;

    // Runs all actions, then disposes all disposables, both in the order of adding, and is ready for new ones.
    //
    // - What is added meanwhile ends in the same call, except actions that a disposable adds: they wait for the next.
    // - The error of an action reaches the caller. Nothing is forgotten then: the next call runs all actions again.
    void UnsubscribeAll();
    void Dispose() override { UnsubscribeAll(); }

private:
    void RunNextAction();

    std::vector<Engine::Delegate<void()>> _unsubscribeActions;
    std::size_t _nextAction = 0;
    std::shared_ptr<Engine::CompositeDisposable> _compositeDisposable;
};

}
