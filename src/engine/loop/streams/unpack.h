#pragma once

#include "engine/base/delegate.h"

#include <functional>
#include <tuple>
#include <type_traits>
#include <utility>

namespace Lib::Engine
{

// How to hear a tuple or a pair with a parameter for each part.
template <class T>
struct Unpacked
{
    static constexpr bool HasParts = false;
    struct Listener
    {
        Listener() = delete;
    };
};

template <class... Parts>
struct Unpacked<std::tuple<Parts...>>
{
    static constexpr bool HasParts = true;
    using Listener = Delegate<void(const Parts&...)>;
};

template <class A, class B>
struct Unpacked<std::pair<A, B>> : Unpacked<std::tuple<A, B>>
{};

// Calls a function with the value or, where it doesn't take that, with the value's parts.
template <class Function, class T>
decltype(auto) CallUnpacked(Function& function, const T& value)
{
    if constexpr (std::is_invocable_v<Function&, const T&>)
        return std::invoke(function, value);
    else
        return std::apply(function, value);
}

}
