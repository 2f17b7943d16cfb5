#pragma once

#include "engine/base/random.h"

#include <concepts>
#include <cstdint>
#include <ranges>

namespace Lib::Engine::Mathematics
{

template <class T>
concept IWeightedItem = requires(const T& item) {
    { item.GetWeight() } -> std::convertible_to<std::uint32_t>;
};

// Draws an item of a list, each as often as its weight says.
struct WeightedRandomRoll
{
    struct AllItems
    {
        bool operator()(const auto&) const { return true; }
    };

    struct AnyNumber
    {
        float operator()(float total) const { return Random::Float(0, total); }
    };

    // Points to the item. None when no item that passes has a weight, and when the draw hits the very end. The
    // filter is asked twice about each item and must say the same. `draw` gives a number from 0 to the sum of weights.
    template <std::ranges::forward_range Items, class Filter = AllItems, class Draw = AnyNumber>
        requires IWeightedItem<std::ranges::range_value_t<Items>>
    static auto Roll(Items& items, const Filter& filter = {}, const Draw& draw = {})
        -> decltype(&*std::ranges::begin(items))
    {
        std::uint32_t total = 0;
        for (auto& item : items)
            if (filter(item))
                total += item.GetWeight();
        if (total == 0)
            return nullptr;

        const float drawn = draw(static_cast<float>(total));
        std::uint32_t sum = 0;
        for (auto& item : items)
        {
            if (!filter(item))
                continue;
            sum += item.GetWeight();
            if (drawn < static_cast<float>(sum))
                return &item;
        }
        return nullptr;
    }
};

}
