#include "core/bus/message_pub_sub.h"

#include "engine/base/error.h"
#include "engine/base/release_later.h"

namespace Lib::Basis
{

// The ends of static objects may still unsubscribe.
static std::unique_ptr<MessagePubSub>& TheInstance()
{
    [[clang::no_destroy]] static auto instance = std::make_unique<MessagePubSub>();
    return instance;
}

MessagePubSub& MessagePubSub::Instance() { return *TheInstance(); }

void MessagePubSub::Reset()
{
    // the old one may be delivering right now
    Engine::ReleaseLater(std::exchange(TheInstance(), std::make_unique<MessagePubSub>()));
}

void MessagePubSub::Dispose()
{
    std::lock_guard lock(_lock);
    _isDisposed = true;

    // the end of a handler may come back here
    auto notifiers = std::exchange(_notifiers, {});
}

void MessagePubSub::ThrowIfDisposed() const
{
    if (_isDisposed)
        throw Engine::DisposedError("MessageBroker");
}

}
