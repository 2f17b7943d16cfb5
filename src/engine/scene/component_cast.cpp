/*
 * Fills a hash table that is keyed by the address of a type_info and steps on to the next free
 * entry when one is taken.
 */
#include "engine/scene/component_cast.h"

#include <algorithm>
#include <utility>

namespace Lib::Engine
{

void PartPlaces::Add(const std::type_info& type, std::ptrdiff_t place)
{
    // The new entry is counted first, so the fifth turns 8 places into 16. The free half is what
    // ends the search loops. Old entries are placed anew, because their start depends on the
    // table's size.
    if (++_count * 2 > _entries.size())
    {
        auto old = std::exchange(_entries, std::vector<Entry>(std::max<std::size_t>(8, _entries.size() * 2)));
        for (auto& entry : old)
            if (entry.Type)
            {
                auto i = Start(*entry.Type);
                while (_entries[i].Type)
                    i = Wrapped(i + 1);
                _entries[i] = entry;
            }
    }
    // Doesn't look for the type itself: call it only after Find gave nullptr, or the type is
    // entered twice.
    auto i = Start(type);
    while (_entries[i].Type)
        i = Wrapped(i + 1);
    _entries[i] = {&type, place};
}

}
