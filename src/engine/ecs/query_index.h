#pragma once

#include "engine/ecs/archetype.h"

#include <cstdint>
#include <memory>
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

// One query's entities, kept current: a bit per place in the world's creation order.
class QueryList
{
public:
    QueryList(EntityManager& manager, int number, const QueryTerms& terms, std::size_t words);

    // only All and Any
    bool Wants(const Archetype& types) const;
    bool Excludes(const Archetype& types) const;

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

    int Count = 0;
    // changes whenever an entity leaves
    std::uint32_t Removals = 0;
    // that may hold bits
    std::uint32_t Words = 0;
    std::vector<std::uint64_t> Ranks;

    EntityManager& Manager;
    const int Number;
    const QueryTerms Terms;

private:
    // the words of a set that are not zero
    struct Mask
    {
        explicit Mask(const Archetype& types);

        int Count = 0;
        std::uint8_t Word[Archetype::WordCount];
        std::uint64_t Bits[Archetype::WordCount];
    };

    Mask _all;
    Mask _any;
    Mask _none;
};

// What a new entity of one archetype starts with.
struct CreationLayout
{
    // declared so far when the layout was made
    int QueryCount = -1;
    std::vector<ComponentType> DataTypes;
    std::vector<std::uint64_t> Row;
    std::vector<QueryList*> Lists;
};

// Knows for every entity which queries hold it, and for every type which queries name it. A change to an
// entity therefore costs only the queries that name the changed type.
class QueryIndex
{
public:
    QueryList* Find(const QueryTerms& terms) const;
    // knows no entity yet
    QueryList& Declare(EntityManager& manager, const QueryTerms& terms, std::size_t listWords);
    // for each entity that exists when a query is declared
    void Consider(QueryList& list, int index, std::uint32_t rank, const Archetype& types);

    void Prepare(CreationLayout& layout, const Archetype& types) const;

    // `types` are the entity's after the change
    void Created(int index, std::uint32_t rank, const CreationLayout& layout);
    void Added(int index, std::uint32_t rank, const Archetype& types, ComponentType type);
    void Removed(int index, std::uint32_t rank, const Archetype& types, ComponentType type);
    void Destroyed(int index, std::uint32_t rank);

    // puts an entity into its lists again, after they were emptied
    void Enter(int index, std::uint32_t rank);

    void ReserveEntities(std::size_t count) { _rows.resize(count * 2 * _words); }
    void ReserveRanks(std::size_t words);
    void EmptyLists();

    std::size_t MemoryUse() const;
    int QueryCount() const { return static_cast<int>(_lists.size()); }

private:
    // All rows hold one bit per query. An entity has two, `wanted` (All and Any hold) and `matching`.
    std::uint64_t* EntityRow(int index) { return _rows.data() + std::size_t(index) * 2 * _words; }
    // A type has three: the queries that name it in All, Any and None.
    const std::uint64_t* TypeRow(ComponentType type) const
    {
        return _typeRows.data() + std::size_t(type.Id()) * 3 * _words;
    }

    QueryList& List(int word, std::uint64_t bits) const { return *_lists[word * 64 + std::countr_zero(bits)]; }

    int _words = 1;
    std::vector<std::uint64_t> _rows;
    std::vector<std::uint64_t> _typeRows = std::vector<std::uint64_t>(std::size_t{ComponentType::Capacity} * 3);
    std::vector<std::unique_ptr<QueryList>> _lists;
    std::vector<std::size_t> _hashes;
};

}
