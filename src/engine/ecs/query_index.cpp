#include "engine/ecs/query_index.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

namespace
{

std::size_t HashOf(const QueryTerms& terms)
{
    return terms.All.Hash() * 31 * 31 + terms.Any.Hash() * 31 + terms.None.Hash();
}

std::vector<std::uint64_t> Widened(const std::vector<std::uint64_t>& rows, int words)
{
    std::vector<std::uint64_t> wide(rows.size() / words * (words + 1));
    for (std::size_t row = 0; row * words < rows.size(); ++row)
        std::copy_n(rows.begin() + row * words, words, wide.begin() + row * (words + 1));
    return wide;
}

}

QueryList::Mask::Mask(const Archetype& types)
{
    for (int i = 0; i < Archetype::WordCount; ++i)
    {
        if (types.Words()[i] == 0)
            continue;
        Word[Count] = static_cast<std::uint8_t>(i);
        Bits[Count++] = types.Words()[i];
    }
}

QueryList::QueryList(EntityManager& manager, int number, const QueryTerms& terms, std::size_t words)
    : Ranks(words),
      Manager(manager),
      Number(number),
      Terms(terms),
      _all(terms.All),
      _any(terms.Any),
      _none(terms.None)
{}

bool QueryList::Wants(const Archetype& types) const
{
    for (int i = 0; i < _all.Count; ++i)
        if ((types.Words()[_all.Word[i]] & _all.Bits[i]) != _all.Bits[i])
            return false;

    for (int i = 0; i < _any.Count; ++i)
        if (types.Words()[_any.Word[i]] & _any.Bits[i])
            return true;
    return _any.Count == 0;
}

bool QueryList::Excludes(const Archetype& types) const
{
    for (int i = 0; i < _none.Count; ++i)
        if (types.Words()[_none.Word[i]] & _none.Bits[i])
            return true;
    return false;
}

void QueryList::Empty()
{
    std::fill_n(Ranks.begin(), Words, 0);
    Words = 0;
    Count = 0;
}

QueryList* QueryIndex::Find(const QueryTerms& terms) const
{
    auto hash = HashOf(terms);
    for (std::size_t i = 0; i < _hashes.size(); ++i)
        if (_hashes[i] == hash && _lists[i]->Terms == terms)
            return _lists[i].get();
    return nullptr;
}

QueryList& QueryIndex::Declare(EntityManager& manager, const QueryTerms& terms, std::size_t listWords)
{
    auto number = QueryCount();
    if (number == _words * 64)
    {
        _rows = Widened(_rows, _words);
        _typeRows = Widened(_typeRows, _words);
        ++_words;
    }
    _lists.push_back(std::make_unique<QueryList>(manager, number, terms, listWords));
    _hashes.push_back(HashOf(terms));

    const Archetype* named[] = {&terms.All, &terms.Any, &terms.None};
    for (int role = 0; role < 3; ++role)
        for (auto type : *named[role])
            _typeRows[(std::size_t(type.Id()) * 3 + role) * _words + number / 64] |= std::uint64_t{1} << number % 64;
    return *_lists.back();
}

void QueryIndex::Consider(QueryList& list, int index, std::uint32_t rank, const Archetype& types)
{
    if (!list.Wants(types))
        return;
    auto bit = std::uint64_t{1} << list.Number % 64;
    auto* wanted = EntityRow(index) + list.Number / 64;
    *wanted |= bit;
    if (list.Excludes(types))
        return;
    wanted[_words] |= bit;
    list.Enter(rank);
}

void QueryIndex::Prepare(CreationLayout& layout, const Archetype& types) const
{
    layout.QueryCount = QueryCount();
    layout.Row.assign(2 * _words, 0);
    layout.Lists.clear();
    for (auto& list : _lists)
    {
        if (!list->Wants(types))
            continue;
        auto bit = std::uint64_t{1} << list->Number % 64;
        layout.Row[list->Number / 64] |= bit;
        if (list->Excludes(types))
            continue;
        layout.Row[_words + list->Number / 64] |= bit;
        layout.Lists.push_back(list.get());
    }
}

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

    for (int word = 0; word < _words; ++word)
    {
        auto lost = matching[word] & inNone[word];
        matching[word] &= ~lost;
        for (; lost; lost &= lost - 1)
            List(word, lost).Leave(rank);

        for (auto named = (inAll[word] | inAny[word]) & ~wanted[word]; named; named &= named - 1)
        {
            auto& list = List(word, named);
            if (!list.Wants(types))
                continue;
            auto bit = named & -named;
            wanted[word] |= bit;
            if (list.Excludes(types))
                continue;
            matching[word] |= bit;
            list.Enter(rank);
        }
    }
}

void QueryIndex::Removed(int index, std::uint32_t rank, const Archetype& types, ComponentType type)
{
    auto* wanted = EntityRow(index);
    auto* matching = wanted + _words;
    auto* inAll = TypeRow(type);
    auto* inAny = inAll + _words;
    auto* inNone = inAny + _words;

    for (int word = 0; word < _words; ++word)
    {
        auto lost = wanted[word] & inAll[word];
        for (auto named = wanted[word] & inAny[word] & ~lost; named; named &= named - 1)
            if (!List(word, named).Wants(types))
                lost |= named & -named;
        wanted[word] &= ~lost;

        lost &= matching[word];
        matching[word] &= ~lost;
        for (; lost; lost &= lost - 1)
            List(word, lost).Leave(rank);

        for (auto named = wanted[word] & inNone[word] & ~matching[word]; named; named &= named - 1)
        {
            auto& list = List(word, named);
            if (list.Excludes(types))
                continue;
            matching[word] |= named & -named;
            list.Enter(rank);
        }
    }
}

void QueryIndex::Destroyed(int index, std::uint32_t rank)
{
    auto* wanted = EntityRow(index);
    auto* matching = wanted + _words;
    for (int word = 0; word < _words; ++word)
    {
        auto lost = matching[word];
        wanted[word] = 0;
        matching[word] = 0;
        for (; lost; lost &= lost - 1)
            List(word, lost).Leave(rank);
    }
}

void QueryIndex::Enter(int index, std::uint32_t rank)
{
    auto* matching = EntityRow(index) + _words;
    for (int word = 0; word < _words; ++word)
        for (auto held = matching[word]; held; held &= held - 1)
            List(word, held).Enter(rank);
}

void QueryIndex::ReserveRanks(std::size_t words)
{
    for (auto& list : _lists)
        list->Ranks.resize(words);
}

void QueryIndex::EmptyLists()
{
    for (auto& list : _lists)
        list->Empty();
}

std::size_t QueryIndex::MemoryUse() const
{
    auto bytes = (_rows.capacity() + _typeRows.capacity()) * sizeof(std::uint64_t);
    for (auto& list : _lists)
        bytes += sizeof(QueryList) + list->Ranks.capacity() * sizeof(std::uint64_t);
    return bytes;
}

}
