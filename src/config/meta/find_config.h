#pragma once

#include "config/ab/ab.h"

#include <functional>
#include <string_view>
#include <vector>

namespace Mechanic
{

// The first config of the list, in its variant for the current flags, that has this id; or none.
template <class T, class IdOf>
T* FindConfig(const std::vector<AB<T>>& configs, IdOf idOf, std::string_view id)
{
    for (auto& reference : configs)
        if (auto* config = reference.Config(); config && std::invoke(idOf, *config) == id)
            return config;
    return nullptr;
}

}
