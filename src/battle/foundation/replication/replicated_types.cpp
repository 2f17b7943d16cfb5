/*
 * Compares the replicated types with their written list, then sorts them by name and builds the
 * table that leads from a component type back to its id.
 */
#include "battle/foundation/replication/replicated_types.h"

#include "engine/base/error.h"

#include <algorithm>

namespace Lib::Engine::ECS::Serialization
{

namespace
{

void CheckNames(const std::vector<ReplicatedType>& types, std::span<const std::string_view> writtenNames)
{
    std::string faults;
    // Exactly one match is asked for in both directions, so duplicates are faults too. All faults
    // are gathered first, and one exception names them together.
    for (auto& type : types)
        if (std::ranges::count(writtenNames, type.Name) != 1)
            faults += " " + type.Name + " is replicated, but not written once in the list.";
    for (auto name : writtenNames)
        if (std::ranges::count(types, name, &ReplicatedType::Name) != 1)
            faults += " " + std::string(name) + " is in the list, but not one replicated type.";
    if (!faults.empty())
        throw InvalidOperationError("The replicated types differ from their written list:" + faults);
}

}

ReplicatedTypes::ReplicatedTypes(std::vector<ReplicatedType> types, std::span<const std::string_view> writtenNames)
    : _types(std::move(types)),
      _ids(ComponentType::Capacity, NoId)
{
    CheckNames(_types, writtenNames);
    std::ranges::sort(_types, {}, &ReplicatedType::Name);
    // Runs after the sort, since the position becomes the id: of "B" and "A", "A" gets 0 and "B"
    // gets 1. Types that aren't replicated keep NoId.
    for (std::size_t id = 0; id < _types.size(); ++id)
        _ids[_types[id].Type.Id()] = static_cast<std::int16_t>(id);
}

}
