#pragma once

#include "config/ab/ab.h"

#include <ranges>
#include <vector>

namespace Mechanic
{

// The configs that a list of references reads as now; none for an empty one. The list must outlive the view.
template <class T>
auto ToConfigList(const std::vector<AB<T>>& source)
{
    return source | std::views::transform([](const AB<T>& config) { return config.Config(); });
}

// Fills the list with references to these default configs.
template <class T, class Configs>
void SetFrom(std::vector<AB<T>>& target, const Configs& source)
{
    target.assign(std::ranges::begin(source), std::ranges::end(source));
}

}
