#pragma once

#include "core/bus/derived_reactive_property.h"
#include "core/bus/message_pub_sub.h"
#include "core/bus/reactive_collection.h"
#include "core/bus/reactive_property.h"
#include "core/bus/unsubscriber.h"

#include <memory>
#include <type_traits>
#include <utility>

// Each of these subscribes a listener and leaves its end with the owner's collector in one step:
//
//     SubscribeAndFireWith(_settings.Volume, {this, &AudioScreen::ShowVolume}, _unsubscriber);
//     SubscribeWith<OpenCrateMessage>(MessagePubSub::Instance(), {this, &AudioScreen::OnCrate}, _unsubscriber);

namespace Lib::Basis
{

template <class T>
void SubscribeWith(const IReadOnlyReactiveProperty<T>& property,
                   const typename IReadOnlyReactiveProperty<T>::Listener& listener, IUnsubscribeCollector& unsubscriber)
{
    unsubscriber.Add(property.Follow(listener));
}

// The listener is called with the current value at once. If that fails, its subscription still ends with the others.
template <class T>
void SubscribeAndFireWith(const IReadOnlyReactiveProperty<T>& property,
                          const typename IReadOnlyReactiveProperty<T>::Listener& listener,
                          IUnsubscribeCollector& unsubscriber)
{
    SubscribeWith(property, listener, unsubscriber);
    if (listener)
        listener(property.Value());
}

template <class T>
void SubscribeWith(MessagePubSub& bus, const MessageHandler<T>& listener, IUnsubscribeCollector& unsubscriber)
{
    AddTo(bus.Subscribe<T>(listener), unsubscriber);
}

template <class T>
void AddRangeSubscribeWith(const IReadOnlyReactiveCollection<T>& collection,
                           const typename Engine::EventList<const CollectionAddRangeEvent<T>&>::Listener& listener,
                           IUnsubscribeCollector& unsubscriber)
{
    AddTo(collection.AddRangeEvent.Add(listener), unsubscriber);
}

template <class T>
void ClearItemsSubscribeWith(const IReadOnlyReactiveCollection<T>& collection, const Engine::Delegate<void()>& listener,
                             IUnsubscribeCollector& unsubscriber)
{
    AddTo(collection.ClearItemsEvent.Add(listener), unsubscriber);
}

template <class T>
void CountChangedSubscribeWith(const IReadOnlyReactiveCollection<T>& collection,
                               const Engine::Delegate<void(int)>& listener, IUnsubscribeCollector& unsubscriber)
{
    AddTo(collection.CountChangedEvent.Add(listener), unsubscriber);
}

template <class T>
void ReplaceSubscribeWith(const IReadOnlyReactiveCollection<T>& collection,
                          const typename Engine::EventList<const CollectionReplaceEvent<T>&>::Listener& listener,
                          IUnsubscribeCollector& unsubscriber)
{
    AddTo(collection.ReplaceEvent.Add(listener), unsubscriber);
}

// The property takes the source's value now and whenever that notifies, and notifies itself only of changes.
template <class T>
void BindFrom(ReactiveProperty<T>& property, const IReadOnlyReactiveProperty<std::type_identity_t<T>>& source,
              IUnsubscribeCollector& unsubscriber)
{
    SubscribeAndFireWith(source, {&property, &ReactiveProperty<T>::SetToggleValue}, unsubscriber);
}

template <class TIn, class TOut>
void BindFrom(ReactiveProperty<TOut>& property, const IReadOnlyReactiveProperty<TIn>& source,
              const std::type_identity_t<Engine::Delegate<TOut(const TIn&)>>& convertFunc,
              IUnsubscribeCollector& unsubscriber)
{
    Engine::Delegate<void(TOut)> set = {&property, &ReactiveProperty<TOut>::SetToggleValue};
    SubscribeAndFireWith(source, [set, convertFunc](const TIn& value) { set(convertFunc(value)); }, unsubscriber);
}

// Derive(index, [this](int i) { return ItemAt(i); })
template <class TIn, class Function>
auto Derive(const IReadOnlyReactiveProperty<TIn>& property, Function convertFunc)
{
    using TOut = std::remove_cvref_t<std::invoke_result_t<Function&, const TIn&>>;
    return std::unique_ptr<IReadOnlyReactiveProperty<TOut>>(
        std::make_unique<DerivedReactiveProperty<TIn, TOut>>(property, std::move(convertFunc)));
}

}
