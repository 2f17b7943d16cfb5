#pragma once

#include <concepts>
#include <cstddef>
#include <new>
#include <type_traits>
#include <utility>

namespace Lib::NodeGraph
{

template <class Signature>
class PortCall;

// What a node binds to its ports: a lambda that captures `this` and nothing else. Ports live in the nodes of one
// graph, which also end together, so the pointer stays good. A call costs one jump and never allocates.
template <class R, class... Args>
class PortCall<R(Args...)>
{
public:
    PortCall() = default;

    template <class Call>
        requires(!std::same_as<Call, PortCall> && std::is_invocable_r_v<R, const Call&, Args...>)
    PortCall(Call call)
        : _call([](const void* captured, Args... args) -> R {
              return (*std::launder(static_cast<const Call*>(captured)))(std::forward<Args>(args)...);
          })
    {
        static_assert(sizeof(Call) <= sizeof(_captured) && std::is_trivially_copyable_v<Call>,
                      "A port's call captures one pointer at most.");
        ::new (&_captured) Call(call);
    }

    explicit operator bool() const { return _call != nullptr; }

    R operator()(Args... args) const { return _call(&_captured, std::forward<Args>(args)...); }

private:
    alignas(void*) std::byte _captured[sizeof(void*)]{};
    R (*_call)(const void* captured, Args... args) = nullptr;
};

}
