#pragma once

#include "core/bus/reactive_property.h"

#include <memory>
#include <unordered_map>
#include <utility>

namespace Lib::Basis
{

// Another property seen through a converter, also to show objects as one of their bases.
//
// - Nothing is cached: each read and each listener's call converts anew. All notifications of the source are passed on.
// - With the source gone, reading and subscribing throw a NullReferenceError. The end of this property ends its
//   subscriptions.
// - A listener can subscribe only once. An empty one is an ArgumentNullError.
template <class TIn, class TOut>
class DerivedReactiveProperty final : public IReadOnlyReactiveProperty<TOut>
{
public:
    using typename IReadOnlyReactiveProperty<TOut>::Listener;
    using Converter = Engine::Delegate<TOut(const TIn&)>;

    DerivedReactiveProperty(const IReadOnlyReactiveProperty<TIn>& property, Converter convertFunc)
        : _property(property.Handle()),
          _convertFunc(std::move(convertFunc))
    {
        if (!_convertFunc)
            throw Engine::ArgumentNullError("convertFunc");
    }

    ~DerivedReactiveProperty() override
    {
        this->StopReceiving();
        for (auto& [listener, unsubscribe] : _actionsMap)
            unsubscribe();
    }

    TOut Value() const override { return _convertFunc(Engine::Deref(Source::Find(_property)).Value()); }

    void Subscribe(const Listener& listener) const override
    {
        ThrowIfEmpty(listener);
        auto& source = Engine::Deref(Source::Find(_property));
        if (_actionsMap.contains(listener))
            throw Engine::Error("Duplicate delegate!");

        _actionsMap.emplace(listener, source.Follow([convert = _convertFunc, listener](const TIn& value) {
            listener(convert(value));
        }));
    }

    void SubscribeAndFire(const Listener& listener) const override
    {
        Subscribe(listener);
        listener(Value());
    }

    void Unsubscribe(const Listener& listener) const override
    {
        ThrowIfEmpty(listener);
        if (auto known = _actionsMap.extract(listener))
            known.mapped()();
    }

    Engine::Delegate<void()> Follow(const Listener& listener) const override
    {
        Subscribe(listener);
        return [self = this->Handle(), target = std::weak_ptr(listener.GetTarget())] {
            auto* property = IReadOnlyReactiveProperty<TOut>::Find(self);
            auto known = Listener(target.lock());
            if (property && known)
                property->Unsubscribe(known);
        };
    }

private:
    using Source = IReadOnlyReactiveProperty<TIn>;

    static void ThrowIfEmpty(const Listener& listener)
    {
        if (!listener)
            throw Engine::ArgumentNullError("listener");
    }

    Engine::ReceiverHandle _property;
    Converter _convertFunc;

    // ends what was subscribed to the source for each listener
    mutable std::unordered_map<Listener, Engine::Delegate<void()>> _actionsMap;
};

}
