/*
 * Keeps the queries' lists of matching entities current while entities are created, changed and
 * destroyed. Two bit tables drive it: one notes per entity which queries want it and which it
 * matches, the other notes per type which queries name it. A change combines the two word by word,
 * 64 queries at a time, and touches only the lists whose matching bit flips. Matching bits and
 * list contents must move together, because the lists count entries without looking. A new query
 * is declared first and then shown the existing entities through Consider.
 */
#include "engine/ecs/query_index.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

namespace
{

// The weights make the same set count differently in All, Any and None. Unequal terms may still
// collide, so Find compares the terms as well.
std::size_t HashOf(const QueryTerms& terms)
{
    return terms.All.Hash() * 31 * 31 + terms.Any.Hash() * 31 + terms.None.Hash();
}

// Gives each run of `words` one more zero word at its end: with one word per run, {a, b} becomes
// {a, 0, b, 0}. Old bits keep their meaning and the new queries start unset.
std::vector<std::uint64_t> Widened(const std::vector<std::uint64_t>& rows, int words)
{
    std::vector<std::uint64_t> wide(rows.size() / words * (words + 1));
    for (std::size_t row = 0; row * words < rows.size(); ++row)
        std::copy_n(rows.begin() + row * words, words, wide.begin() + row * (words + 1));
    return wide;
}

}

QueryIndex::Declared::Declared(EntityManager& manager, int number, const QueryTerms& terms, std::size_t rankWords)
    : Definition(manager, number, terms),
      Hash(HashOf(terms)),
      Ranks(rankWords)
{}

QueryIndex::QueryIndex() { _lists.push_back(std::make_unique<QueryList[]>(64)); }

QueryList* QueryIndex::Find(const QueryTerms& terms) const
{
    auto hash = HashOf(terms);
    for (auto& declared : _declared)
        if (declared->Hash == hash && declared->Definition.Terms == terms)
            return &List(declared->Definition.Number);
    return nullptr;
}

QueryList& QueryIndex::Declare(EntityManager& manager, const QueryTerms& terms, std::size_t rankWords)
{
    auto number = QueryCount();
    // Query 64 is the first that no longer fits one word. Both tables are widened before its bit
    // is set, since row addresses are computed from _words. The older blocks of lists stay where
    // they are, so references to them hold.
    if (number == _words * 64)
    {
        _rows = Widened(_rows, _words);
        _typeRows = Widened(_typeRows, _words);
        ++_words;
        _excluders.resize(_words);
        _lists.push_back(std::make_unique<QueryList[]>(64));
    }

    auto& declared = *_declared.emplace_back(std::make_unique<Declared>(manager, number, terms, rankWords));
    auto& list = List(number);
    list.Ranks = declared.Ranks.data();
    list.Definition = &declared.Definition;

    _excluded.Add(terms.None);
    const Archetype* named[] = {&terms.All, &terms.Any, &terms.None};
    // Type 5 named in None (role 2) by query 70, with two words per row, sets bit 6 of word (5 * 3
    // + 2) * 2 + 1 = 35.
    for (int role = 0; role < 3; ++role)
        for (auto type : *named[role])
            _typeRows[(std::size_t(type.Id()) * 3 + role) * _words + number / 64] |= std::uint64_t{1} << number % 64;
    return list;
}

void QueryIndex::Consider(QueryList& list, int index, std::uint32_t rank, const Archetype& types)
{
    auto& definition = *list.Definition;
    if (!definition.Wants(types))
        return;
    auto bit = std::uint64_t{1} << definition.Number % 64;
    auto* wanted = EntityRow(index) + definition.Number / 64;
    *wanted |= bit;
    if (definition.Excludes(types))
        return;
    wanted[_words] |= bit;
    list.Enter(rank);
}

void QueryIndex::Prepare(CreationLayout& layout, const Archetype& types) const
{
    layout.QueryCount = QueryCount();
    layout.Row.assign(2 * _words, 0);
    layout.Lists.clear();
    for (int number = 0; number < QueryCount(); ++number)
    {
        auto& definition = *List(number).Definition;
        if (!definition.Wants(types))
            continue;
        auto bit = std::uint64_t{1} << number % 64;
        layout.Row[number / 64] |= bit;
        if (definition.Excludes(types))
            continue;
        layout.Row[_words + number / 64] |= bit;
        layout.Lists.push_back(&List(number));
    }
}

// The layout must come from Prepare at the present query count: its row is copied whole, and one
// of an older width would put matching bits into the wrong words.
void QueryIndex::Created(int index, std::uint32_t rank, const CreationLayout& layout)
{
    std::copy(layout.Row.begin(), layout.Row.end(), EntityRow(index));
    for (auto* list : layout.Lists)
        list->Enter(rank);
}

void QueryIndex::Added(int index, std::uint32_t rank, const Archetype& types, ComponentType type)
{
    auto* wanted = EntityRow(index);
    auto* matching = wanted + _words;
    auto* inAll = TypeRow(type);
    auto* inAny = inAll + _words;
    auto* inNone = inAny + _words;
    const std::uint64_t* excluders = nullptr;

    for (int word = 0; word < _words; ++word)
    {
        if (auto lost = matching[word] & inNone[word])
        {
            matching[word] &= ~lost;
            LeaveAll(word, lost, rank);
        }

        // Only queries not yet wanted can be gained here; those already wanted stay so, as an
        // added type cannot break All or Any.
        auto named = (inAll[word] | inAny[word]) & ~wanted[word];
        if (named == 0)
            continue;
        auto found = WantedOf(word, named, types);
        if (!excluders)
            excluders = ExcludersOf(types);
        wanted[word] |= found;
        matching[word] |= found & ~excluders[word];
        EnterAll(word, found & ~excluders[word], rank);
    }
}

void QueryIndex::Removed(int index, std::uint32_t rank, const Archetype& types, ComponentType type)
{
    auto* wanted = EntityRow(index);
    auto* matching = wanted + _words;
    auto* inAll = TypeRow(type);
    auto* inAny = inAll + _words;
    auto* inNone = inAny + _words;
    const std::uint64_t* excluders = nullptr;

    for (int word = 0; word < _words; ++word)
    {
        auto lost = wanted[word] & inAll[word];
        // A query that names the type in Any may still be satisfied by another type of its Any, so
        // it is asked again. One that names it in All is lost for certain.
        if (auto inDoubt = wanted[word] & inAny[word] & ~lost)
            lost |= inDoubt & ~WantedOf(word, inDoubt, types);
        if (lost)
        {
            wanted[word] &= ~lost;
            LeaveAll(word, lost & matching[word], rank);
            matching[word] &= ~lost;
        }

        // Read after wanted was updated, so a query just lost is not entered again. The freed ones
        // may still be barred by another excluded type.
        auto freed = wanted[word] & inNone[word] & ~matching[word];
        if (freed == 0)
            continue;
        if (!excluders)
            excluders = ExcludersOf(types);
        matching[word] |= freed & ~excluders[word];
        EnterAll(word, freed & ~excluders[word], rank);
    }
}

void QueryIndex::Destroyed(int index, std::uint32_t rank)
{
    auto* wanted = EntityRow(index);
    auto* matching = wanted + _words;
    for (int word = 0; word < _words; ++word)
    {
        LeaveAll(word, matching[word], rank);
        wanted[word] = 0;
        matching[word] = 0;
    }
}

// Those of the lists whose All and Any hold.
std::uint64_t QueryIndex::WantedOf(int word, std::uint64_t lists, const Archetype& types) const
{
    std::uint64_t wanted = 0;
    auto* block = _lists[word].get();
    for (; lists; lists &= lists - 1)
        if (block[std::countr_zero(lists)].Definition->Wants(types))
            wanted |= lists & -lists;
    return wanted;
}

// The queries that exclude one of these types. Few of an entity's types are ever excluded, so this costs
// less than asking each query.
const std::uint64_t* QueryIndex::ExcludersOf(const Archetype& types)
{
    auto* excluders = _excluders.data();
    for (int word = 0; word < _words; ++word)
        excluders[word] = 0;

    for (int i = 0; i < Archetype::WordCount; ++i)
    {
        for (auto excluded = types.Words()[i] & _excluded.Words()[i]; excluded; excluded &= excluded - 1)
        {
            // Bit 3 of word 1 is type 67; the third of its rows holds the queries that name it in
            // None.
            auto* inNone = TypeRow(ComponentType(i * 64 + std::countr_zero(excluded))) + 2 * _words;
            for (int word = 0; word < _words; ++word)
                excluders[word] |= inNone[word];
        }
    }
    return excluders;
}

void QueryIndex::EnterAll(int word, std::uint64_t lists, std::uint32_t rank)
{
    auto* block = _lists[word].get();
    for (; lists; lists &= lists - 1)
        block[std::countr_zero(lists)].Enter(rank);
}

void QueryIndex::LeaveAll(int word, std::uint64_t lists, std::uint32_t rank)
{
    auto* block = _lists[word].get();
    for (; lists; lists &= lists - 1)
        block[std::countr_zero(lists)].Leave(rank);
}

// Relies on the matching bits, which EmptyLists leaves alone, so no query has to be tested again.
void QueryIndex::Enter(int index, std::uint32_t rank)
{
    auto* matching = EntityRow(index) + _words;
    for (int word = 0; word < _words; ++word)
        EnterAll(word, matching[word], rank);
}

void QueryIndex::ReserveRanks(std::size_t words)
{
    for (auto& declared : _declared)
    {
        // Resizing may move the bits, so the list's pointer is taken anew.
        declared->Ranks.resize(words);
        List(declared->Definition.Number).Ranks = declared->Ranks.data();
    }
}

void QueryIndex::EmptyLists()
{
    for (int number = 0; number < QueryCount(); ++number)
        List(number).Empty();
}

std::size_t QueryIndex::MemoryUse() const
{
    auto bytes =
        (_rows.capacity() + _typeRows.capacity()) * sizeof(std::uint64_t) + _lists.size() * 64 * sizeof(QueryList);
    for (auto& declared : _declared)
        bytes += sizeof(Declared) + declared->Ranks.capacity() * sizeof(std::uint64_t);
    return bytes;
}

}
