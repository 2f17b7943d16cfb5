#include "engine/ecs/query.h"

#include "engine/base/error.h"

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

void Query::ThrowUnmade() { throw InvalidOperationError("A query is used before it was made."); }

bool Query::Contains(Entity entity) const { return List().Manager.Matches(List(), entity); }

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
    for (Pass pass(List(), {}); pass.Next();)
        entities.push_back(pass.Current());
}

Entity Query::Single() const
{
    auto entity = FindSingle();
    if (entity == Entity::Null)
        throw InvalidOperationError("No entity has " + NamesOf(List().Terms.All) + ", but one must.");
    return entity;
}

Entity Query::FindSingle() const
{
    if (Count() > 1)
        throw InvalidOperationError(std::to_string(Count()) + " entities have " + NamesOf(List().Terms.All) +
                                    ", but only one may.");
    Pass pass(List(), {});
    return pass.Next() ? pass.Current() : Entity::Null;
}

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
    auto terms = _terms;
    auto disabled = TypeOf<Disabled>();
    // no other code knows about disabling
    if (!_includesDisabled && !terms.All.Has(disabled) && !terms.Any.Has(disabled))
        terms.None.Add(disabled);

    Query query(_manager.ListOf(terms));
    if (_made && std::ranges::find(*_made, query) == _made->end())
        _made->push_back(query);
    return query;
}

Pass::Pass(QueryList& list, std::span<const ComponentType> visited)
    : _manager(list.Manager),
      _list(list),
      _words(list.Count == 0 ? 0 : list.Words),
      _removals(list.Removals),
      _start(_manager._snapshots.size())
{
    for (auto type : visited)
        if (!list.Terms.All.Has(type))
            throw InvalidOperationError("A pass reads " + type.Name() + ", but its query only asks for " +
                                        NamesOf(list.Terms.All) + ".");

    auto& snapshots = _manager._snapshots;
    snapshots.insert(snapshots.end(), list.Ranks.begin(), list.Ranks.begin() + _words);
    ++_manager._passes;
}

Pass::~Pass()
{
    _manager._snapshots.resize(_start);
    --_manager._passes;
}

}
