/*
 * Packs a query's three type sets into one run of masks that the tests walk by ranges, and empties
 * lists.
 */
#include "engine/ecs/query_list.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

QueryDefinition::QueryDefinition(EntityManager& manager, int number, const QueryTerms& terms)
    : Manager(manager),
      Number(number),
      Terms(terms)
{
    Append(terms.All);
    // Wants reads two masks without checking _allEnd, so a shorter All is padded with zero masks,
    // which never report a missing type.
    _noneEnd = std::max(_noneEnd, 2);
    _allEnd = _noneEnd;
    Append(terms.Any);
    _anyEnd = _noneEnd;
    Append(terms.None);
}

void QueryDefinition::Append(const Archetype& types)
{
    for (std::uint32_t word = 0; word < Archetype::WordCount; ++word)
        if (types.Words()[word] != 0)
            _masks[_noneEnd++] = {types.Words()[word], word};
}

bool QueryDefinition::IsAnyIn(const Archetype& types, int begin, int end) const
{
    for (int i = begin; i < end; ++i)
        if (_masks[i].Bits & types.Words()[_masks[i].Word])
            return true;
    return false;
}

void QueryList::Empty()
{
    std::fill_n(Ranks, Words, 0);
    Words = 0;
    Count = 0;
}

}
