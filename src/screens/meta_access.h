#pragma once

#include "app/meta/meta_facade.h"
#include "core/bus/message_pub_sub.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "core/bus/reactive_property_extensions.h"
#include "meta/states/orders_state.h"
#include "screens/names.h"

// How the code of screens reaches the stay in the menus. For .cpp files.

namespace App::Client::Meta::Views
{

namespace Calls = Mechanic::Meta::Calls;
using Mechanic::Meta::CurrentConfig;

template <class TState>
const Mechanic::Meta::StateProperty<TState>& StateOf()
{
    return MetaFacade::Current().GetStateProperty<TState>();
}

// The listener gets the state at once, and again with each of its notifications.
template <class TState>
void FollowState(const typename Mechanic::Meta::StateProperty<TState>::Listener& listener, Unsubscriber& until)
{
    Lib::Basis::SubscribeAndFireWith(StateOf<TState>(), listener, until);
}

inline const States::OrdersState& OrdersUnderWay() { return *StateOf<States::OrdersState>().Value(); }

// The listener hears that something ordered is no longer under way, however it ended.
inline void HearOrderEnd(std::function<bool(const States::OrdersState&)> isUnderWay, std::function<void()> listener,
                         Unsubscriber& until)
{
    FollowState<States::OrdersState>(
        [=, wasUnderWay = false](auto& orders) mutable {
            if (std::exchange(wasUnderWay, isUnderWay(*orders)) && !wasUnderWay)
                listener();
        },
        until);
}

template <class TMessage>
void HearMessage(const Lib::Basis::MessageHandler<TMessage>& listener, Unsubscriber& until)
{
    Lib::Basis::SubscribeWith<TMessage>(Lib::Basis::MessagePubSub::Instance(), listener, until);
}

template <class TMessage>
void PublishMessage(Lib::Basis::MessageArgument<TMessage> message = {})
{
    Lib::Basis::MessagePubSub::Instance().Publish<TMessage>(message);
}

}
