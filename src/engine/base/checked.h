#pragma once

#include "engine/base/error.h"
#include "engine/base/ordered_map.h"

#include <concepts>
#include <cstdint>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

// Access to lists, maps and objects that fails with an error where the bare operators would be undefined.

namespace Lib::Engine
{

[[noreturn]] void ThrowCastError(const std::type_info& from, const std::type_info& to);
[[noreturn]] void ThrowNullReference(const std::type_info& type);

// At(list, index): an index outside the list is an IndexError.
template <class List, std::integral I>
    requires requires(List& list) { list.size(), list[size_t()]; } && (!requires { typename List::mapped_type; })
decltype(auto) At(List& list, I index)
{
    if (std::cmp_less(index, 0) || std::cmp_greater_equal(index, list.size()))
        ThrowIndexError(static_cast<int64_t>(index), list.size());
    return list[static_cast<size_t>(index)];
}

// At(map, key): an absent key is a KeyNotFoundError.
template <class StandardMap, class K>
    requires requires { typename StandardMap::mapped_type; }
auto& At(StandardMap& map, const K& key)
{
    auto found = map.find(key);
    if (found == map.end())
        ThrowKeyNotFound(KeyText(key));
    return found->second;
}

template <class K, class V>
V& At(Map<K, V>& map, typename Map<K, V>::KeyView key)
{
    return map.At(key);
}

template <class K, class V>
const V& At(const Map<K, V>& map, typename Map<K, V>::KeyView key)
{
    return map.At(key);
}

// The object behind a pointer of any kind; an empty one is a NullReferenceError.
template <class Pointer>
auto& Deref(const Pointer& pointer)
{
    if (!pointer)
        ThrowNullReference(typeid(std::remove_cvref_t<decltype(*pointer)>));
    return *pointer;
}

// The object as a T, which it must be, else a CastError. An empty pointer stays empty.
template <class T, class From>
T& CastTo(From& object)
{
    if (auto* result = dynamic_cast<T*>(&object))
        return *result;
    ThrowCastError(typeid(object), typeid(T));
}

template <class T, class From>
T* CastTo(From* object)
{
    return object ? &CastTo<T>(*object) : nullptr;
}

template <class T, class From>
std::shared_ptr<T> CastTo(const std::shared_ptr<From>& object)
{
    return std::shared_ptr<T>(object, CastTo<T>(object.get()));
}

}
