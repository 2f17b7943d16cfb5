#pragma once

#include "engine/base/error.h"

#include <concepts>
#include <cstdint>
#include <iterator>
#include <ranges>
#include <type_traits>
#include <unordered_set>
#include <utility>
#include <vector>

// Functions over lists and whatever else a loop can walk through.

namespace Lib::Basis
{

template <class Range>
using ItemOf = std::ranges::range_value_t<Range>;

// an empty pointer, optional or reference to an object, also to one that was destroyed
template <class T>
    requires(!std::is_arithmetic_v<T>)
bool IsNone(const T& item)
{
    return !static_cast<bool>(item);
}

template <class Range>
bool IsEmpty(const Range& range)
{
    return std::ranges::empty(range);
}

template <class Range>
bool IsNotEmpty(const Range& range)
{
    return !std::ranges::empty(range);
}

// the range, or an empty one when there is none
template <class Range>
const Range& EmptyIfNull(const Range* range)
{
    static const Range empty;
    return range ? *range : empty;
}

template <class Range>
std::unordered_set<ItemOf<Range>> ToHashSet(const Range& range)
{
    return {std::ranges::begin(range), std::ranges::end(range)};
}

// Lazily, the items that are there.
template <std::ranges::viewable_range Range>
auto WhereNotNull(Range&& range)
{
    return std::views::filter(std::forward<Range>(range), [](const auto& item) { return !IsNone(item); });
}

// What `selector` makes of the items, without the results that are none.
template <class Range, class Selector>
auto SelectNonNull(const Range& range, Selector selector)
{
    std::vector<std::remove_cvref_t<std::invoke_result_t<Selector&, const ItemOf<Range>&>>> results;
    for (const auto& item : range)
        if (auto result = selector(item); !IsNone(result))
            results.push_back(std::move(result));
    return results;
}

// The first state and those that follow from it: n items give n + 1 states.
template <class Range, class Next, class State>
std::vector<State> Scan(const Range& range, Next next, State state)
{
    std::vector<State> states{state};
    for (const auto& item : range)
        states.push_back(next(states.back(), item));
    return states;
}

// The position of the first item that is `wanted`, or that satisfies it when it is a predicate; -1 without one.
template <class Range, class Wanted>
std::int64_t IndexOf(const Range& range, const Wanted& wanted)
{
    std::int64_t index = 0;
    for (const auto& item : range)
    {
        bool isFound;
        if constexpr (std::predicate<const Wanted&, const ItemOf<Range>&>)
            isFound = wanted(item);
        else
            isFound = item == wanted;
        if (isFound)
            return index;
        index++;
    }
    return -1;
}

// The first item that satisfies the predicate, else a default one.
template <class Range, class Predicate>
ItemOf<Range> Find(const Range& range, Predicate match)
{
    for (const auto& item : range)
        if (match(item))
            return item;
    return {};
}

// For each distinct key the first item that has it.
template <class Range, class KeySelector>
std::vector<ItemOf<Range>> DistinctBy(const Range& range, KeySelector keySelector)
{
    std::unordered_set<std::remove_cvref_t<std::invoke_result_t<KeySelector&, const ItemOf<Range>&>>> keys;
    std::vector<ItemOf<Range>> items;
    for (const auto& item : range)
        if (keys.insert(keySelector(item)).second)
            items.push_back(item);
    return items;
}

// Runs of `chunkSize` items, the last one possibly shorter. A size below 1 is an OutOfRangeError.
template <class Range>
std::vector<std::vector<ItemOf<Range>>> ChunkBy(const Range& range, std::int32_t chunkSize)
{
    if (chunkSize < 1)
        throw Engine::OutOfRangeError("A chunk needs at least one item.", "chunkSize");
    std::vector<std::vector<ItemOf<Range>>> chunks;
    for (const auto& item : range)
    {
        if (chunks.empty() || chunks.back().size() == static_cast<std::size_t>(chunkSize))
            chunks.emplace_back();
        chunks.back().push_back(item);
    }
    return chunks;
}

template <class Collection, class Range>
void AddRange(Collection& collection, const Range& items)
{
    for (const auto& item : items)
        collection.insert(collection.end(), item);
}

// Cuts the tail off, or pads with default items.
template <class T>
void Resize(std::vector<T>& list, std::size_t size)
{
    list.resize(size);
}

// a number from 0 to count - 1, from a sequence of its own that the clock seeds
std::int32_t NextShuffleIndex(std::int32_t count);

template <class T>
void Shuffle(std::vector<T>& list)
{
    for (auto count = static_cast<std::int32_t>(list.size()); count > 1; count--)
        std::swap(list[NextShuffleIndex(count)], list[count - 1]);
}

// Interpolates between the two nearest values. No values are an ArgumentError, a fraction outside (0, 1] an
// OutOfRangeError.
float PercentileWithLerp(std::vector<float> source, float fraction);
inline float MedianWithLerp(std::vector<float> source) { return PercentileWithLerp(std::move(source), 0.5f); }

}
