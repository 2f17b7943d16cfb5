#pragma once

#include "engine/loop/streams/stream.h"

#include <memory>

namespace Api::Protocol::Message::WebSocket
{
struct IPresenceEvent;
struct IPrivateMessageEvent;
}

// What the meta server pushes, as the services hear it.
namespace Mechanic::Meta
{

namespace Pushes = Api::Protocol::Message::WebSocket;

using PresenceStream = Lib::Engine::Stream<std::shared_ptr<const Pushes::IPresenceEvent>>;
using PrivateMessageStream = Lib::Engine::Stream<std::shared_ptr<const Pushes::IPrivateMessageEvent>>;

// Hands the events of the handler's class to a service, until the result is disposed.
template <class TBase, class TService, class TEvent>
std::shared_ptr<Lib::Engine::Disposable> Follow(const Lib::Engine::Stream<std::shared_ptr<const TBase>>& events,
                                                TService* service, void (TService::*handler)(const TEvent&))
{
    return events.Subscribe(
        [call = Lib::Engine::Delegate<void(const TEvent&)>(service, handler)](const std::shared_ptr<const TBase>& any) {
            if (auto* event = dynamic_cast<const TEvent*>(any.get()))
                call(*event);
        });
}

}
