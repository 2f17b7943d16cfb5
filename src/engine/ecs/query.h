#pragma once

#include "engine/ecs/entity_manager.h"

#include <functional>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

namespace Lib::Engine::ECS
{

// The entities of one world that carry certain components, in the order of their creation, always current.
//
// Made by MakeQuery() of a system or an entity manager:
//
//     _poisoned = MakeQuery().All<Poison, Health>().None<TagDead>();
//     _poisoned.ForEach([&](Entity victim, Poison& poison, Health& health) { ... });
//
// Equal definitions in one world give equal queries. A query lives as long as its world.
class Query
{
public:
    Query() = default;
    explicit Query(QueryList& list) : _list(&list) {}

    bool IsEmpty() const { return List().Count == 0; }
    int Count() const { return List().Count; }
    bool Contains(Entity entity) const;
    std::vector<Entity> Entities() const;
    // replaces what the vector holds
    void CopyTo(std::vector<Entity>& entities) const;

    // Calls visit(Entity, T&...) or visit(T&...) for each entity that matches now, once each, and skips
    // those that no longer match when their turn comes. What starts to match meanwhile waits for the next
    // pass. The visitor may change anything, also start other passes. Each T must be one of All; an entity
    // whose object has ended is skipped.
    template <class Visitor>
    void ForEach(Visitor&& visit) const
    {
        Walk(visit, &std::remove_reference_t<Visitor>::operator());
    }

    // The only entity. None at all or two are an InvalidOperationError.
    Entity Single() const;
    // the same, but none gives Entity::Null
    Entity FindSingle() const;

    // the names of the components that it asks for
    std::string ToString() const;

    bool operator==(const Query&) const = default;

    QueryList& List() const
    {
        if (!_list) [[unlikely]]
            ThrowUnmade();
        return *_list;
    }

private:
    [[noreturn]] static void ThrowUnmade();

    template <class Visitor, class R, class C, class... T>
    void Walk(Visitor& visit, R (C::*)(Entity, T&...) const) const;
    template <class Visitor, class R, class C, class... T>
    void Walk(Visitor& visit, R (C::*)(Entity, T&...)) const;
    template <class Visitor, class R, class C, class... T>
    void Walk(Visitor& visit, R (C::*)(T&...) const) const;
    template <class Visitor, class R, class C, class... T>
    void Walk(Visitor& visit, R (C::*)(T&...)) const;

    QueryList* _list = nullptr;
};

class OwnQueries;

// Collects what a query asks for. Unless Disabled is named or IncludeDisabled is said, disabled entities
// do not match.
class QueryBuilder
{
public:
    // Queries made are also entered into `made`, if given.
    explicit QueryBuilder(EntityManager& manager, OwnQueries* made = nullptr);

    template <class... T>
    QueryBuilder& All()
    {
        return All({ComponentTypeOf<T>()...});
    }
    template <class... T>
    QueryBuilder& Any()
    {
        return Any({ComponentTypeOf<T>()...});
    }
    template <class... T>
    QueryBuilder& None()
    {
        return None({ComponentTypeOf<T>()...});
    }

    QueryBuilder& All(const Archetype& types);
    QueryBuilder& All(std::initializer_list<ComponentType> types);
    QueryBuilder& Any(const Archetype& types);
    QueryBuilder& Any(std::initializer_list<ComponentType> types);
    QueryBuilder& None(const Archetype& types);
    QueryBuilder& None(std::initializer_list<ComponentType> types);
    QueryBuilder& IncludeDisabled();

    operator Query() const;

private:
    EntityManager& _manager;
    OwnQueries* _made;
    QueryTerms _terms;
    bool _includesDisabled = false;
};

// One walk over a query's entities: blocks of neighbours in the order of creation, and who is in them.
// Only what runs for each entity is inline, because every system has such a walk compiled into it.
class Pass
{
public:
    // `visited` are the types whose data will be handed out
    Pass(QueryList& list, std::initializer_list<ComponentType> visited);
    ~Pass();
    Pass(const Pass&) = delete;
    Pass& operator=(const Pass&) = delete;

    bool NextBlock();

    bool Next()
    {
        while (_bits != 0)
        {
            auto rank = _rank + static_cast<std::uint32_t>(std::countr_zero(_bits));
            _bits &= _bits - 1;
            if (_list.Removals != _removals && !_list.Holds(rank)) [[unlikely]]
                continue;
            _entity = _manager._order[rank];
            return true;
        }
        return false;
    }

    Entity Current() const { return _entity; }

    // Asks for the pages only when they change, which makes long passes a third faster.
    bool IsOnNewPage() const { return static_cast<std::uint32_t>(_entity.Index) / EntityManager::PageSize != _page; }
    // where the visited types' data begins, for the current entity and its neighbours by index
    void FindPages(std::initializer_list<ComponentType> visited, std::byte** pages);

    template <class T>
    T* At(std::byte* page) const
    {
        return EntityManager::At<T>(page, _entity.Index);
    }

private:
    std::uint64_t _bits = 0;
    QueryList& _list;
    EntityManager& _manager;
    std::uint32_t _rank = 0;
    std::uint32_t _removals;
    Entity _entity = Entity::Null;
    std::uint32_t _page = 0xFFFFFFFF;
    std::uint32_t _word = 0;
    std::uint32_t _words;
    std::size_t _start;
};

namespace Detail
{

template <class... T, class Call, std::size_t... I>
void Visit(QueryList& list, const Call& call, std::index_sequence<I...>)
{
    const std::initializer_list<ComponentType> types = {ComponentTypeOf<T>()...};
    std::byte* pages[sizeof...(T) + 1];
    Pass pass(list, types);
    while (pass.NextBlock())
    {
        while (pass.Next())
        {
            if (pass.IsOnNewPage())
                pass.FindPages(types, pages);
            if constexpr ((IsObject<T> || ...))
                if (((IsObject<T> && !pass.template At<T>(pages[I])) || ...))
                    continue;
            call(pass.Current(), *pass.template At<T>(pages[I])...);
        }
    }
}

}

template <class Visitor, class R, class C, class... T>
void Query::Walk(Visitor& visit, R (C::*)(Entity, T&...) const) const
{
    Detail::Visit<T...>(List(), visit, std::index_sequence_for<T...>());
}

template <class Visitor, class R, class C, class... T>
void Query::Walk(Visitor& visit, R (C::*)(Entity, T&...)) const
{
    Detail::Visit<T...>(
        List(), [&](Entity entity, T&... data) { visit(entity, data...); }, std::index_sequence_for<T...>());
}

template <class Visitor, class R, class C, class... T>
void Query::Walk(Visitor& visit, R (C::*)(T&...) const) const
{
    Detail::Visit<T...>(List(), [&](Entity, T&... data) { visit(data...); }, std::index_sequence_for<T...>());
}

template <class Visitor, class R, class C, class... T>
void Query::Walk(Visitor& visit, R (C::*)(T&...)) const
{
    Detail::Visit<T...>(List(), [&](Entity, T&... data) { visit(data...); }, std::index_sequence_for<T...>());
}

}

template <>
struct std::hash<Lib::Engine::ECS::Query>
{
    std::size_t operator()(Lib::Engine::ECS::Query query) const { return query.List().Definition->Number; }
};
