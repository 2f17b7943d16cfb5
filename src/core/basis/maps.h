#pragma once

#include "engine/base/ordered_map.h"

#include <type_traits>
#include <utility>

// Functions over maps, the standard ones and Engine::Map alike.

namespace Lib::Basis
{

// the value of the key, added with its default when absent
template <class Map, class Key>
auto& GetOrAdd(Map& map, const Key& key)
{
    if constexpr (requires { map.GetOrAdd(key); })
        return map.GetOrAdd(key);
    else
        return map[key];
}

// Counts the key once more and gives the new count.
template <class Map, class Key>
auto Increment(Map& map, const Key& key)
{
    return ++GetOrAdd(map, key);
}

// Adds to the collection under the key, which is made when it is missing.
template <class Map, class Key, class Value>
void AddToCollection(Map& map, const Key& key, Value value)
{
    auto& collection = GetOrAdd(map, key);
    collection.insert(collection.end(), std::move(value));
}

template <class Map, class Key, class Value>
void AddToList(Map& map, const Key& key, Value value)
{
    AddToCollection(map, key, std::move(value));
}

template <class K, class V>
V GetValueOrDefault(const Engine::Map<K, V>& map, typename Engine::Map<K, V>::KeyView key,
                    std::type_identity_t<V> defaultValue = {})
{
    auto* value = map.Find(key);
    return value ? *value : defaultValue;
}

template <class Map>
typename Map::mapped_type GetValueOrDefault(const Map& map, const typename Map::key_type& key,
                                            typename Map::mapped_type defaultValue = {})
{
    auto found = map.find(key);
    return found != map.end() ? found->second : defaultValue;
}

}
