#pragma once

#include "engine/base/delegate.h"
#include "engine/base/event_list.h"

#include <memory>
#include <mutex>
#include <type_traits>
#include <unordered_map>

namespace Lib::Basis
{

// Messages are plain types of two kinds. A record reaches each handler as `const T&`. An object is shared by all
// handlers, which see what earlier ones changed; it arrives as a std::shared_ptr<T> and may be empty. Its type says so:
//
//     struct OpenCrateMessage
//     {
//         static constexpr bool IsObjectMessage = true;
//         ...
template <class T>
concept ObjectMessage = requires { requires T::IsObjectMessage; };

template <class T>
using MessageArgument = std::conditional_t<ObjectMessage<T>, const std::shared_ptr<T>&, const T&>;

template <class T>
using MessageHandler = Engine::Delegate<void(MessageArgument<T>)>;

// The client's bus: lets features talk that must not know each other.
//
// - Publish returns when all handlers of exactly that type have run, in the order in which they subscribed.
// - A handler may do anything with the bus, also publish the type it handles: that runs to its end at once. Whoever
//   subscribes during a delivery misses it, whoever unsubscribes still gets it.
// - A failing handler ends the delivery; its error reaches the publisher.
class MessagePubSub final : public Engine::Receiver
{
public:
    static MessagePubSub& Instance();

    // A start-up hook before the first scene: makes a new bus without subscriptions.
    static void Reset();

    // The bus with this handle; none when it is gone.
    static MessagePubSub* Find(const Engine::ReceiverHandle& handle)
    {
        return static_cast<MessagePubSub*>(const_cast<Engine::Receiver*>(handle.Find()));
    }

    template <class T>
    void Publish(MessageArgument<T> message)
    {
        std::lock_guard lock(_lock);
        if (auto* notifier = FindNotifier<T>())
            notifier->Raise(message);
    }

    // An empty handler and one that is there already are ignored. On a disposed bus this is a DisposedError.
    template <class T>
    Engine::Subscription Subscribe(const MessageHandler<T>& handler)
    {
        std::lock_guard lock(_lock);
        ThrowIfDisposed();
        auto& notifier = _notifiers[&Key<T>];
        if (!notifier)
            notifier = std::make_shared<Notifier<T>>();
        auto& handlers = *static_cast<Notifier<T>*>(notifier.get());
        return handlers.Contains(handler) ? Engine::Subscription() : handlers.Add(handler);
    }

    template <class T>
    void Unsubscribe(const MessageHandler<T>& handler)
    {
        std::lock_guard lock(_lock);
        if (auto* notifier = FindNotifier<T>())
            notifier->Remove(handler);
    }

    // Drops all subscriptions; publishing does nothing from now on.
    void Dispose();

private:
    template <class T>
    using Notifier = Engine::EventList<MessageArgument<T>>;

    // its address stands for the message type
    template <class T>
    static inline char Key = 0;

    template <class T>
    Notifier<T>* FindNotifier() const
    {
        auto found = _notifiers.find(&Key<T>);
        return found == _notifiers.end() ? nullptr : static_cast<Notifier<T>*>(found->second.get());
    }

    void ThrowIfDisposed() const;

    std::recursive_mutex _lock;
    std::unordered_map<const void*, std::shared_ptr<void>> _notifiers;
    bool _isDisposed = false;
};

}
