#pragma once

#include "engine/ecs/archetype.h"

#include <cstdint>
#include <vector>

namespace Lib::Engine::ECS
{

class EntityManager;

// All of All, at least one of Any unless that is empty, none of None.
struct QueryTerms
{
    Archetype All;
    Archetype Any;
    Archetype None;

    bool operator==(const QueryTerms&) const = default;
};

// What a query asks for, and in which world. Its masks lie first and together: changes to entities test many
// queries.
class alignas(64) QueryDefinition
{
public:
    QueryDefinition(EntityManager& manager, int number, const QueryTerms& terms);

    // only All and Any
    bool Wants(const Archetype& types) const
    {
        // without a branch between the first two: hardly any query has more
        if (Missing(types, 0) | Missing(types, 1))
            return false;
        for (int i = 2; i < _allEnd; ++i)
            if (Missing(types, i))
                return false;
        return _allEnd == _anyEnd || IsAnyIn(types, _allEnd, _anyEnd);
    }

    bool Excludes(const Archetype& types) const { return IsAnyIn(types, _anyEnd, _noneEnd); }

private:
    // The words of All, Any and None that are not zero, one set after the other; All has two at least.
    struct Mask
    {
        std::uint64_t Bits;
        std::uint32_t Word;
    };
    void Append(const Archetype& types);

    std::uint64_t Missing(const Archetype& types, int mask) const
    {
        return _masks[mask].Bits & ~types.Words()[_masks[mask].Word];
    }
    bool IsAnyIn(const Archetype& types, int begin, int end) const;

    int _allEnd = 0;
    int _anyEnd = 0;
    int _noneEnd = 0;
    Mask _masks[3 * Archetype::WordCount + 2] = {};

public:
    EntityManager& Manager;
    const int Number;
    const QueryTerms Terms;
};

// A query's entities, kept current: a bit per place in the world's creation order. The lists of a world lie
// side by side, because each tick asks most of them only whether they are empty.
struct QueryList
{
    int Count = 0;
    // that may hold bits
    std::uint32_t Words = 0;
    // Changes whenever an entity leaves. Not beside Count: the compiler would change both as one value,
    // which waits for the last change of either.
    std::uint32_t Removals = 0;
    std::uint64_t* Ranks = nullptr;
    const QueryDefinition* Definition = nullptr;

    bool Holds(std::uint32_t rank) const { return rank >> 6 < Words && Ranks[rank >> 6] >> (rank & 63) & 1; }

    void Enter(std::uint32_t rank)
    {
        Ranks[rank >> 6] |= std::uint64_t{1} << (rank & 63);
        if (rank >> 6 >= Words)
            Words = (rank >> 6) + 1;
        ++Count;
    }

    void Leave(std::uint32_t rank)
    {
        Ranks[rank >> 6] &= ~(std::uint64_t{1} << (rank & 63));
        --Count;
        ++Removals;
    }

    void Empty();
};

}
