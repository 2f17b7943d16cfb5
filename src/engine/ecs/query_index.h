#pragma once

#include "engine/ecs/query_list.h"

#include <bit>
#include <cstdint>
#include <memory>
#include <vector>

namespace Lib::Engine::ECS
{

// What a new entity of one archetype starts with.
struct CreationLayout
{
    // declared so far when the layout was made
    int QueryCount = -1;
    std::vector<ComponentType> StoredTypes;
    std::vector<std::uint64_t> Row;
    std::vector<QueryList*> Lists;
};

// Knows for every entity which queries hold it, and for every type which queries name it. A change to an
// entity therefore costs only the queries that name the changed type.
class QueryIndex
{
public:
    QueryIndex();

    QueryList* Find(const QueryTerms& terms) const;
    // knows no entity yet
    QueryList& Declare(EntityManager& manager, const QueryTerms& terms, std::size_t rankWords);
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
    int QueryCount() const { return static_cast<int>(_declared.size()); }

private:
    struct Declared
    {
        Declared(EntityManager& manager, int number, const QueryTerms& terms, std::size_t rankWords);

        const QueryDefinition Definition;
        const std::size_t Hash;
        std::vector<std::uint64_t> Ranks;
    };

    // All rows hold one bit per query. An entity has two, `wanted` (All and Any hold) and `matching`.
    std::uint64_t* EntityRow(int index) { return _rows.data() + std::size_t(index) * 2 * _words; }
    // A type has three: the queries that name it in All, Any and None.
    const std::uint64_t* TypeRow(ComponentType type) const
    {
        return _typeRows.data() + std::size_t(type.Id()) * 3 * _words;
    }

    QueryList& List(int number) const { return _lists[number / 64][number % 64]; }

    const std::uint64_t* ExcludersOf(const Archetype& types);
    std::uint64_t WantedOf(int word, std::uint64_t lists, const Archetype& types) const;
    void EnterAll(int word, std::uint64_t lists, std::uint32_t rank);
    void LeaveAll(int word, std::uint64_t lists, std::uint32_t rank);

    int _words = 1;
    std::vector<std::uint64_t> _rows;
    std::vector<std::uint64_t> _typeRows = std::vector<std::uint64_t>(std::size_t{ComponentType::Capacity} * 3);
    std::vector<std::unique_ptr<Declared>> _declared;
    // 64 in each block, as in a word of a row; they never move
    std::vector<std::unique_ptr<QueryList[]>> _lists;
    // all types that queries name in None
    Archetype _excluded;
    // the last result of ExcludersOf
    std::vector<std::uint64_t> _excluders = std::vector<std::uint64_t>(1);
};

}
