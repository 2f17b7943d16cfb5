#pragma once

#include <atomic>
#include <functional>
#include <memory>

namespace Lib::Engine
{

class Receiver;

// Names one Receiver and never another one, also after its end.
class ReceiverHandle
{
public:
    ReceiverHandle() = default;

    // none when the object is gone
    const Receiver* Find() const { return _target ? _target->load(std::memory_order_acquire) : nullptr; }

    bool operator==(const ReceiverHandle&) const = default;

private:
    friend class Receiver;
    friend std::hash<ReceiverHandle>;

    std::shared_ptr<std::atomic<const Receiver*>> _target;
};

// The base of plain objects that subscribe their own member functions: a delegate to one does nothing
// once the object is gone. Scene objects need no such base, they have handles already.
//
// The object counts as gone when this base ends, after the members of the derived class. Where those may
// still raise events while they end, the derived destructor calls StopReceiving() first.
class Receiver
{
public:
    const ReceiverHandle& Handle() const { return _handle; }

protected:
    Receiver() { _handle._target = std::make_shared<std::atomic<const Receiver*>>(this); }
    ~Receiver() { StopReceiving(); }

    // a copy is another object with subscriptions of its own
    Receiver(const Receiver&) : Receiver() {}
    Receiver& operator=(const Receiver&) { return *this; }

    void StopReceiving() { _handle._target->store(nullptr, std::memory_order_release); }

private:
    ReceiverHandle _handle;
};

}

template <>
struct std::hash<Lib::Engine::ReceiverHandle>
{
    std::size_t operator()(const Lib::Engine::ReceiverHandle& handle) const noexcept
    {
        return std::hash<const void*>()(handle._target.get());
    }
};
