#pragma once

#include <concepts>
#include <memory>
#include <type_traits>
#include <utility>

namespace Lib::Engine
{

template <class Signature>
class FunctionRef;

// A parameter for functions that only call what they are given, and keep nothing of it:
//     void FindInRadius(..., FunctionRef<bool(Entity)> filter = {});
// Unlike std::function it never allocates, whatever a lambda captures. It may be empty.
template <class R, class... Args>
class FunctionRef<R(Args...)>
{
public:
    FunctionRef() = default;
    FunctionRef(std::nullptr_t) {}

    template <class Callable>
        requires(!std::same_as<std::remove_cvref_t<Callable>, FunctionRef> &&
                 std::is_invocable_r_v<R, Callable&, Args...>)
    FunctionRef(Callable&& callable)
        : _callable(const_cast<void*>(static_cast<const void*>(std::addressof(callable)))),
          _call([](void* object, Args... args) -> R {
              return (*static_cast<std::remove_reference_t<Callable>*>(object))(std::forward<Args>(args)...);
          })
    {}

    explicit operator bool() const { return _call != nullptr; }
    R operator()(Args... args) const { return _call(_callable, std::forward<Args>(args)...); }

private:
    void* _callable = nullptr;
    R (*_call)(void* object, Args... args) = nullptr;
};

}
