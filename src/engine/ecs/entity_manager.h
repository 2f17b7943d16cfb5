#pragma once

#include "engine/ecs/archetype.h"
#include "engine/ecs/entity.h"
#include "engine/ecs/query_index.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace Lib::Engine::ECS
{

class Query;
class QueryBuilder;

// The entities of one world and what they carry. All changes take effect at once.
//
// - Questions (Exists, Has, Find) may be put about any handle. Get, Set and Add throw an
//   InvalidOperationError when there is nothing to work on.
// - A component keeps its address for as long as its entity has it. After its removal no other entity gets
//   that memory before the running system update ends.
// - An entity with cleanup components stays after its destruction as a remnant, which exists and has these
//   components only. The removal of the last one ends it, and nothing can be added to it.
//
// Main thread only. Queries are made here too; query.h has what they can do.
class EntityManager
{
public:
    EntityManager();
    ~EntityManager();
    EntityManager(const EntityManager&) = delete;
    EntityManager& operator=(const EntityManager&) = delete;

    // One step: no query sees the entity with a part of its components. They start as zeros, empty buffers
    // and references to no object.
    Entity CreateEntity(const Archetype& types = {});

    // no effect on one that is gone
    void DestroyEntity(Entity entity);
    void DestroyEntities(const Query& query);
    // leaves nothing, remnants included
    void DestroyAllEntities();

    bool Exists(Entity entity) const { return entity.Version > 0 && SlotOf(entity) != nullptr; }
    // also disabled ones and remnants
    int EntityCount() const { return _entityCount; }

    // none for an entity that is gone
    Archetype Types(Entity entity) const;

    template <class T>
    bool Has(Entity entity) const
    {
        return Has(entity, ComponentTypeOf<T>());
    }

    // none when the entity or its component is missing; also for an object that has ended
    template <class T>
    T* Find(Entity entity) const
    {
        auto type = ComponentTypeOf<T>();
        if (!Has(entity, type))
            return nullptr;
        return At<T>(Page(entity.Index, type), entity.Index);
    }

    template <class T>
    T& Get(Entity entity) const
    {
        if (auto* component = Find<T>(entity)) [[likely]]
            return *component;
        ThrowMissing(entity, ComponentTypeOf<T>());
    }

    template <class T>
    void Set(Entity entity, T value)
    {
        Get<T>(entity) = std::move(value);
    }

    // A component that is already there starts anew.
    template <class T>
    T& Add(Entity entity)
    {
        static_assert(!Detail::IsObject<T>, "Use AddObject.");
        return *static_cast<T*>(Add(entity, ComponentTypeOf<T>()));
    }

    template <class T>
    T& Add(Entity entity, T value)
    {
        return Add<T>(entity) = std::move(value);
    }

    // Enters the object under its exact class. It is not kept alive.
    void AddObject(Entity entity, Object& object);

    // Returns whether it was there.
    template <class T>
    bool Remove(Entity entity)
    {
        return Remove(entity, ComponentTypeOf<T>());
    }

    template <class T>
    void Remove(const Query& query)
    {
        Remove(query, ComponentTypeOf<T>());
    }

    // The same by run-time type. A component's memory holds a T, for an object its ObjectHandle.
    bool Has(Entity entity, ComponentType type) const
    {
        auto* slot = SlotOf(entity);
        return slot != nullptr && slot->Types.Has(type);
    }
    void* Find(Entity entity, ComponentType type) const;
    void* Get(Entity entity, ComponentType type) const;
    void* Add(Entity entity, ComponentType type);
    bool Remove(Entity entity, ComponentType type);
    void Remove(const Query& query, ComponentType type);

    // Copies a data component's value; both entities must have it. Does nothing for a tag. Buffers and
    // objects are refused.
    void Copy(Entity from, Entity to, ComponentType type);

    QueryBuilder MakeQuery();

    // A singleton is a component that exactly one enabled entity has. Two or more are an error for all but
    // HasSingleton, which asks for at least one.
    template <class T>
    bool HasSingleton()
    {
        return HasSingleton(ComponentTypeOf<T>());
    }
    template <class T>
    Entity SingletonEntity()
    {
        return SingletonEntity(ComponentTypeOf<T>());
    }
    template <class T>
    T& GetSingleton()
    {
        return Get<T>(SingletonEntity(ComponentTypeOf<T>()));
    }
    template <class T>
    T* FindSingleton()
    {
        return Find<T>(FindSingletonEntity(ComponentTypeOf<T>()));
    }
    template <class T>
    void SetSingleton(T value)
    {
        GetSingleton<T>() = std::move(value);
    }
    bool HasSingleton(ComponentType type);
    Entity SingletonEntity(ComponentType type);
    // Entity::Null when there is none
    Entity FindSingletonEntity(ComponentType type);

    // For command buffers: a handle that starts to exist with CreateReserved.
    Entity Reserve();
    void CreateReserved(Entity entity, const Archetype& types);
    // exists and is no remnant
    bool IsAlive(Entity entity) const;

    // For the world: lets new entities have the memory of those that ended.
    void ReuseEnded();
    // For the world's end: frees everything. Afterwards nothing exists, nothing can be created and queries
    // stay empty.
    void Close();

    // bytes held for entities and queries
    std::size_t MemoryUse() const;

private:
    friend class Pass;
    friend class Query;
    friend class QueryBuilder;

    // marks a remnant; never registered
    static constexpr ComponentType Remnant = ComponentType(ComponentType::Capacity);

    // 64 entity indexes share a page of each pool; an entity keeps its place in it for life.
    static constexpr std::uint32_t PageSize = 64;

    struct alignas(128) Slot
    {
        // while dead: the next entity's version, negative
        std::int32_t Version = -1;
        // the place in creation order; while dead: the next free index
        std::uint32_t Rank = 0;
        Archetype Types;
    };
    static_assert(sizeof(Slot) == 128);

    // A component's first use makes its room for as many entities as there is room for, so none allocates when it gets
    // one that only others had.
    struct Pool
    {
        std::vector<std::byte*> Pages;
        int Size = 0;
    };

    const Slot* SlotOf(Entity entity) const
    {
        if (static_cast<std::uint32_t>(entity.Index) >= _slots.size())
            return nullptr;
        auto& slot = _slots[entity.Index];
        return slot.Version == entity.Version ? &slot : nullptr;
    }

    template <class T>
    static T* At(std::byte* page, int index)
    {
        if constexpr (Detail::IsObject<T>)
            return static_cast<T*>(reinterpret_cast<ObjectHandle*>(page)[std::uint32_t(index) % PageSize].Find());
        else
            return reinterpret_cast<T*>(page) + std::uint32_t(index) % PageSize;
    }

    // tags have none, but a place to point to
    std::byte* Page(int index, ComponentType type) const
    {
        auto& pages = _pools[type.Id()].Pages;
        return pages.empty() ? NoData : pages[std::uint32_t(index) / PageSize];
    }
    void* Cell(int index, ComponentType type) const
    {
        return Page(index, type) + std::uint32_t(index) % PageSize * _pools[type.Id()].Size;
    }

    void MakeRoomForEntities(std::size_t count);
    void MakePages(Pool& pool) const;
    void* MakeCell(int index, ComponentType type);
    void EndCell(int index, ComponentType type);
    const CreationLayout& LayoutOf(const Archetype& types);
    void MakeRoomInOrder();
    void CloseGaps();
    void End(Entity entity);
    QueryList& ListOf(const QueryTerms& terms);
    bool Matches(const QueryList& list, Entity entity) const;
    Query SingletonQuery(ComponentType type);
    [[noreturn]] void ThrowMissing(Entity entity, ComponentType type) const;

    alignas(64) static std::byte NoData[PageSize];

    std::vector<Slot> _slots;
    std::array<Pool, ComponentType::Capacity> _pools;
    QueryIndex _queries;

    // who was created, in order, with gaps
    std::vector<Entity> _order;
    std::size_t _orderRoom = 4096;
    int _entityCount = 0;

    // Lists of dead indexes, linked through Rank. The ended ones are not to be taken yet.
    std::int32_t _firstFree = -1;
    std::int32_t _firstEnded = -1;
    std::int32_t _lastEnded = -1;

    std::unordered_map<Archetype, CreationLayout> _layouts;
    std::pair<const Archetype, CreationLayout>* _lastLayout = nullptr;
    std::vector<QueryList*> _singletons;

    // what the running passes walk through
    std::vector<std::uint64_t> _snapshots;
    int _passes = 0;
    bool _isClosed = false;
};

}
