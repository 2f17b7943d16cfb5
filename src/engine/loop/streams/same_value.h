#pragma once

#include <concepts>
#include <map>
#include <type_traits>
#include <unordered_map>
#include <vector>

namespace Lib::Engine
{

// Collections are never the same: they stand for lists that somebody filled anew. One that is shared
// through a pointer is compared by the pointer.
template <class T>
inline constexpr bool IsCollection = false;
template <class T, class... Rest>
inline constexpr bool IsCollection<std::vector<T, Rest...>> = true;
template <class K, class T, class... Rest>
inline constexpr bool IsCollection<std::map<K, T, Rest...>> = true;
template <class K, class T, class... Rest>
inline constexpr bool IsCollection<std::unordered_map<K, T, Rest...>> = true;

// Whether a change from one value to the other is none, for listeners. NaN equals NaN.
template <class T>
bool IsSameValue(const T& a, const T& b)
{
    if constexpr (IsCollection<T>)
        return false;
    else if constexpr (std::floating_point<T>)
        return a == b || (a != a && b != b);
    else
        return a == b;
}

}
