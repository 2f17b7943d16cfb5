#pragma once

#include "engine/base/format.h"
#include "engine/base/type_name.h"

#include <concepts>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Lib::Engine
{

[[noreturn]] void ThrowDuplicateKey(const std::string& key);
[[noreturn]] void ThrowKeyNotFound(const std::string& key);
[[noreturn]] void ThrowIndexError(int64_t index, size_t count);

// The text of a key for messages; keys without one show their type.
template <class K>
std::string KeyText(const K& key)
{
    if constexpr (std::constructible_from<FormatArgument, const K&>)
        return Format("{0}", key);
    else
        return ShortTypeName(typeid(K));
}

// A map that keeps the order in which its keys were added, so equal contents are walked and written alike.
//
// The entries lie in one vector; a table of their positions, at most half full, finds them by hash. Removal keeps the
// order and therefore costs time in proportion to the size.
template <class K, class V>
class Map
{
public:
    struct Entry
    {
        // never changed in place
        K Key;
        V Value;

        bool operator==(const Entry&) const = default;
    };

    // texts are looked up without making a string
    using KeyView = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

    Map() = default;
    Map(std::initializer_list<Entry> entries)
    {
        for (const Entry& entry : entries)
            Add(entry.Key, entry.Value);
    }

    size_t Count() const { return _entries.size(); }
    bool IsEmpty() const { return _entries.empty(); }
    bool Contains(KeyView key) const { return IndexOf(key) >= 0; }

    // none when absent; valid until the next change of the map
    V* Find(KeyView key)
    {
        int64_t index = IndexOf(key);
        return index < 0 ? nullptr : &_entries[static_cast<size_t>(index)].Value;
    }
    const V* Find(KeyView key) const { return const_cast<Map*>(this)->Find(key); }

    // an absent key is a KeyNotFoundError
    V& At(KeyView key)
    {
        if (V* value = Find(key))
            return *value;
        ThrowKeyNotFound(KeyText(key));
    }
    const V& At(KeyView key) const { return const_cast<Map*>(this)->At(key); }

    // a key that is there already is an ArgumentError
    V& Add(K key, V value)
    {
        if (Contains(key))
            ThrowDuplicateKey(KeyText(key));
        return Append(std::move(key), std::move(value));
    }

    // A key that is there already keeps its place.
    V& Set(K key, V value)
    {
        if (V* old = Find(key))
            return *old = std::move(value);
        return Append(std::move(key), std::move(value));
    }

    // The value of the key, added with its default when absent.
    V& GetOrAdd(KeyView key)
    {
        if (V* value = Find(key))
            return *value;
        return Append(K(key), V());
    }

    // false when absent
    bool Remove(KeyView key)
    {
        int64_t index = IndexOf(key);
        if (index < 0)
            return false;
        FreeSlot(static_cast<uint32_t>(index));
        _entries.erase(_entries.begin() + index);
        for (uint32_t& position : _slots)
            if (position != Free && position > index)
                position--;
        return true;
    }

    void Clear()
    {
        _entries.clear();
        _slots.clear();
    }

    void Reserve(size_t count)
    {
        _entries.reserve(count);
        if (count * 2 > _slots.size())
            Rebuild(SlotsFor(count));
    }

    // -1 when absent
    int64_t IndexOf(KeyView key) const
    {
        if (_slots.empty())
            return -1;
        for (size_t slot = SlotOf(key); _slots[slot] != Free; slot = (slot + 1) & (_slots.size() - 1))
            if (_entries[_slots[slot]].Key == key)
                return _slots[slot];
        return -1;
    }

    Entry& EntryAt(size_t index)
    {
        if (index >= _entries.size())
            ThrowIndexError(static_cast<int64_t>(index), _entries.size());
        return _entries[index];
    }
    const Entry& EntryAt(size_t index) const { return const_cast<Map*>(this)->EntryAt(index); }

    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }

    // the same entries in the same order
    bool operator==(const Map& other) const
        requires std::equality_comparable<V>
    {
        return _entries == other._entries;
    }

private:
    static constexpr uint32_t Free = std::numeric_limits<uint32_t>::max();

    static size_t SlotsFor(size_t count)
    {
        size_t slots = 8;
        while (slots < count * 2)
            slots *= 2;
        return slots;
    }

    size_t SlotOf(KeyView key) const
    {
        // hashes of integers are the integers themselves: spread them over the upper half, and take that
        uint64_t hash = std::hash<std::remove_cvref_t<KeyView>>()(key) * 0x9E3779B97F4A7C15u;
        return static_cast<size_t>(hash >> 32) & (_slots.size() - 1);
    }

    V& Append(K key, V value)
    {
        _entries.push_back({std::move(key), std::move(value)});
        if (_entries.size() * 2 > _slots.size())
            Rebuild(SlotsFor(_entries.size()));
        else
            Place(_entries.size() - 1);
        return _entries.back().Value;
    }

    void Place(size_t index)
    {
        size_t slot = SlotOf(_entries[index].Key);
        while (_slots[slot] != Free)
            slot = (slot + 1) & (_slots.size() - 1);
        _slots[slot] = static_cast<uint32_t>(index);
    }

    void FreeSlot(uint32_t index)
    {
        size_t mask = _slots.size() - 1;
        size_t slot = SlotOf(_entries[index].Key);
        while (_slots[slot] != index)
            slot = (slot + 1) & mask;

        // a look-up stops at a free slot, so followers that were pushed past this one move up
        for (size_t next = (slot + 1) & mask; _slots[next] != Free; next = (next + 1) & mask)
        {
            size_t home = SlotOf(_entries[_slots[next]].Key);
            if (((next - home) & mask) < ((next - slot) & mask))
                continue;
            _slots[slot] = _slots[next];
            slot = next;
        }
        _slots[slot] = Free;
    }

    void Rebuild(size_t slots)
    {
        _slots.assign(slots, Free);
        for (size_t index = 0; index < _entries.size(); index++)
            Place(index);
    }

    std::vector<Entry> _entries;
    std::vector<uint32_t> _slots;
};

}
