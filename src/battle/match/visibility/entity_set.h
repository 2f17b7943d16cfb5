#pragma once

#include "battle/foundation/battle_types.h"

#include <algorithm>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

// The entities near one player. It is refilled often, and keeps its memory.
class EntitySet
{
public:
    // more than stand round a player on any map
    static constexpr std::size_t UsualLimit = 256;

    EntitySet() { _sorted.reserve(UsualLimit); }

    bool Contains(Entity entity) const { return std::ranges::binary_search(_sorted, entity); }

    // false when it was there already
    bool Add(Entity entity)
    {
        auto place = std::ranges::lower_bound(_sorted, entity);
        if (place != _sorted.end() && *place == entity)
            return false;
        _sorted.insert(place, entity);
        return true;
    }

    void Clear() { _sorted.clear(); }

    auto begin() const { return _sorted.begin(); }
    auto end() const { return _sorted.end(); }

private:
    std::vector<Entity> _sorted;
};

}
