/*
 * Turns a builder's terms into a query on a shared list and walks such lists. A pass copies the
 * list's rank bits to the manager's snapshot stack when it starts, so entities that come to match
 * during the walk are not added to it. The caller then alternates NextBlock, which finds the next
 * word with bits, and Next, which goes through that word.
 */
#include "engine/ecs/query.h"

#include "engine/base/error.h"
#include "engine/ecs/own_queries.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

namespace
{

std::string NamesOf(const Archetype& types)
{
    std::string names;
    for (auto type : types)
        names += (names.empty() ? "" : ", ") + type.Name();
    return names;
}

}

std::string Query::ToString() const { return NamesOf(List().Definition->Terms.All); }

void Query::ThrowUnmade() { throw InvalidOperationError("A query is used before it was made."); }

bool Query::Contains(Entity entity) const { return List().Definition->Manager.Matches(List(), entity); }

std::vector<Entity> Query::Entities() const
{
    std::vector<Entity> entities;
    CopyTo(entities);
    return entities;
}

void Query::CopyTo(std::vector<Entity>& entities) const
{
    entities.clear();
    entities.reserve(Count());
    Pass pass(List(), {});
    while (pass.NextBlock())
        while (pass.Next())
            entities.push_back(pass.Current());
}

Entity Query::Single() const
{
    auto entity = FindSingle();
    if (entity == Entity::Null)
        throw InvalidOperationError("No entity has " + ToString() + ", but one must.");
    return entity;
}

// With a count of 0 the pass has no words, NextBlock fails at once and the result is Entity::Null.
Entity Query::FindSingle() const
{
    if (Count() > 1)
        throw InvalidOperationError(std::to_string(Count()) + " entities have " + ToString() + ", but only one may.");
    Pass pass(List(), {});
    return pass.NextBlock() && pass.Next() ? pass.Current() : Entity::Null;
}

QueryBuilder::QueryBuilder(EntityManager& manager, OwnQueries* made) : _manager(manager), _made(made) {}

QueryBuilder& QueryBuilder::All(std::initializer_list<ComponentType> types) { return All(Archetype(types)); }
QueryBuilder& QueryBuilder::Any(std::initializer_list<ComponentType> types) { return Any(Archetype(types)); }
QueryBuilder& QueryBuilder::None(std::initializer_list<ComponentType> types) { return None(Archetype(types)); }

QueryBuilder& QueryBuilder::All(const Archetype& types)
{
    _terms.All.Add(types);
    return *this;
}

QueryBuilder& QueryBuilder::Any(const Archetype& types)
{
    _terms.Any.Add(types);
    return *this;
}

QueryBuilder& QueryBuilder::None(const Archetype& types)
{
    _terms.None.Add(types);
    return *this;
}

QueryBuilder& QueryBuilder::IncludeDisabled()
{
    _includesDisabled = true;
    return *this;
}

QueryBuilder::operator Query() const
{
    // The exclusion of disabled entities goes into a copy, so the builder can be extended and
    // converted again.
    auto terms = _terms;
    auto disabled = ComponentTypeOf<Disabled>();
    // no other code knows about disabling
    if (!_includesDisabled && !terms.All.Has(disabled) && !terms.Any.Has(disabled))
        terms.None.Add(disabled);

    Query query(_manager.ListOf(terms));
    if (_made)
        _made->Add(query);
    return query;
}

Pass::Pass(QueryList& list, std::initializer_list<ComponentType> visited)
    : _list(list),
      _manager(list.Definition->Manager),
      _removals(list.Removals),
      _words(list.Count == 0 ? 0 : list.Words),
      _start(_manager._snapshots.size())
{
    // An entity that matched without such a type has no cell of its own for it, so the page found
    // for the visitor would mean nothing.
    for (auto type : visited)
        if (!list.Definition->Terms.All.Has(type))
            throw InvalidOperationError("A pass reads " + type.Name() + ", but its query only asks for " +
                                        NamesOf(list.Definition->Terms.All) + ".");

    auto& snapshots = _manager._snapshots;
    snapshots.insert(snapshots.end(), list.Ranks, list.Ranks + _words);
    // While this is above zero, the manager neither closes gaps in the order nor reuses ended
    // entities, so ranks and cells stay in place.
    ++_manager._passes;
}

// Cuts the stack back to where this pass began, so passes must end in the reverse order of their
// start.
Pass::~Pass()
{
    _manager._snapshots.resize(_start);
    --_manager._passes;
}

bool Pass::NextBlock()
{
    // nested passes may have moved the snapshots
    auto* snapshot = _manager._snapshots.data() + _start;
    // most are empty where many entities sleep
    auto* block = std::find_if(snapshot + _word, snapshot + _words, [](std::uint64_t bits) { return bits != 0; });
    _word = static_cast<std::uint32_t>(block - snapshot);
    if (_word == _words)
        return false;

    _bits = *block;
    // Word 2 stands for ranks 128 to 191, so the block starts at rank 128, and _word moves on to 3
    // for the next call.
    _rank = _word++ * 64;
    return true;
}

void Pass::FindPages(std::initializer_list<ComponentType> visited, std::byte** pages)
{
    // Index 200 lies on page 3. The caller's array must have room for one pointer per visited
    // type.
    _page = static_cast<std::uint32_t>(_entity.Index) / EntityManager::PageSize;
    for (auto type : visited)
        *pages++ = _manager.Page(_entity.Index, type);
}

}
