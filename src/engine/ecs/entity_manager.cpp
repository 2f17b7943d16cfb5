/*
 * Stores entities as slots and their components in pools, with one cell per entity index. A handle
 * is valid while its version equals that of its slot. Creation runs through Reserve and
 * CreateReserved, which appends the handle to an order list; the place there, the rank, is what
 * the query lists record as bits. Changes to an entity's components are reported to the query
 * index. An ended index waits in a list of its own until ReuseEnded hands it to the free list.
 */
#include "engine/ecs/entity_manager.h"

#include "engine/base/error.h"
#include "engine/ecs/query.h"
#include "engine/ecs/structural_changes.h"

#include <algorithm>
#include <cstring>
#include <new>

namespace Lib::Engine::ECS
{

namespace
{

// Data that is still read after its removal is a fault, but a harmless one. Debug builds make it visible:
// they fill it with bytes of 1, which are valid for every kind of member.
#ifdef NDEBUG
constexpr bool IsMarkingEnded = false;
#else
constexpr bool IsMarkingEnded = true;
#endif

// Layouts are a cache. Their number is small in practice, but archetypes may come from a peer.
constexpr std::size_t MaximalLayouts = 1024;

// as many as a client has in a fight
constexpr std::size_t FirstEntities = 256;

}

alignas(64) std::byte EntityManager::NoData[PageSize];

EntityManager::EntityManager() : _singletons(ComponentType::Capacity)
{
    MakeRoomForEntities(FirstEntities);
    _order.reserve(_orderRoom);
    _snapshots.reserve(_orderRoom / 64 * 4);
}

EntityManager::~EntityManager() { Close(); }

Entity EntityManager::CreateEntity(const Archetype& types)
{
    auto entity = Reserve();
    CreateReserved(entity, types);
    return entity;
}

// Takes a free index, or a new slot at the end. A dead slot holds the next version negated: at -3
// the handle gets version 3, which differs from the slot's, so the entity does not exist until
// CreateReserved writes the version there.
Entity EntityManager::Reserve()
{
    if (_isClosed)
        throw DisposedError("World");

    auto index = _firstFree;
    if (index >= 0)
    {
        _firstFree = static_cast<std::int32_t>(_slots[index].Rank);
    }
    else
    {
        if (_slots.size() == _slots.capacity())
            MakeRoomForEntities(2 * _slots.capacity());
        index = static_cast<std::int32_t>(_slots.size());
        _slots.emplace_back();
    }
    return {index, -_slots[index].Version};
}

void EntityManager::MakeRoomForEntities(std::size_t count)
{
    _slots.reserve(count);
    _queries.ReserveEntities(count);
    for (auto& pool : _pools)
        if (!pool.Pages.empty())
            MakePages(pool);
}

// Adds the pages that are lacking for the slots' capacity and leaves the old ones where they are,
// which keeps component addresses valid. From 256 to 512 slots a pool goes from 4 pages to 8; with
// cells of 12 bytes each page takes 768.
void EntityManager::MakePages(Pool& pool) const
{
    for (auto made = pool.Pages.size(); made < _slots.capacity() / PageSize; ++made)
        pool.Pages.push_back(static_cast<std::byte*>(::operator new(PageSize * pool.Size, std::align_val_t(64))));
}

// The cells are zeroed before the slot gets its version and the queries hear of the entity, so
// nobody can meet it half made. The handle must come from Reserve.
void EntityManager::CreateReserved(Entity entity, const Archetype& types)
{
    auto& layout = LayoutOf(types);
    for (auto type : layout.StoredTypes)
        MakeCell(entity.Index, type);

    if (_order.size() == _orderRoom)
        MakeRoomInOrder();
    // Read after room was made, since closing the gaps shortens the order and so changes the next
    // rank.
    auto rank = static_cast<std::uint32_t>(_order.size());
    _order.push_back(entity);
    ++_entityCount;
    ++StructuralChanges;

    auto& slot = _slots[entity.Index];
    slot.Version = entity.Version;
    slot.Rank = rank;
    slot.Types = types;
    _queries.Created(entity.Index, rank, layout);
}

const CreationLayout& EntityManager::LayoutOf(const Archetype& types)
{
    // entities of one kind often come in a row
    if (!_lastLayout || _lastLayout->first != types)
    {
        auto found = _layouts.find(types);
        if (found == _layouts.end())
        {
            if (_layouts.size() == MaximalLayouts)
                _layouts.clear();
            found = _layouts.try_emplace(types).first;
            for (auto type : types)
                if (Detail::StoredTypes.Has(type))
                    found->second.StoredTypes.push_back(type);
        }
        _lastLayout = &*found;
    }
    // Queries declared since the layout was last used are not in it yet, so it is prepared anew.
    if (_lastLayout->second.QueryCount != _queries.QueryCount())
        _queries.Prepare(_lastLayout->second, types);
    return _lastLayout->second;
}

// Closes the gaps when at least half of the order is dead, as with 4096 places and 2048 entities;
// that frees 2048 places or more. Otherwise, or while a pass runs, the room doubles, and the query
// lists get one word per 64 ranks: 128 for 8192.
void EntityManager::MakeRoomInOrder()
{
    // a running pass knows entities by their place in the order
    if (_passes == 0 && std::size_t(_entityCount) * 2 <= _order.size())
    {
        CloseGaps();
        return;
    }
    _orderRoom *= 2;
    _order.reserve(_orderRoom);
    _queries.ReserveRanks(_orderRoom / 64);
}

// Moves the living together and keeps their sequence: A, a gone one and B at ranks 0, 1 and 2
// become A and B at 0 and 1. The bits in the query lists mean ranks, so the lists are emptied and
// filled again. No pass may be running.
void EntityManager::CloseGaps()
{
    std::uint32_t next = 0;
    _queries.EmptyLists();
    for (auto entity : _order)
    {
        // An index that was reused can stand in the order more than once; the version lets just
        // the current handle through.
        if (!Exists(entity))
            continue;
        _order[next] = entity;
        _slots[entity.Index].Rank = next;
        _queries.Enter(entity.Index, next);
        ++next;
    }
    _order.resize(next);
}

void EntityManager::DestroyEntity(Entity entity)
{
    if (!IsAlive(entity))
        return;

    if (!_slots[entity.Index].Types.HasAny(Detail::CleanupTypes))
    {
        End(entity);
        return;
    }
    auto others = _slots[entity.Index].Types;
    others.Remove(Detail::CleanupTypes);
    for (auto type : others)
        Remove(entity, type);
    _slots[entity.Index].Types.Add(Remnant);
}

void EntityManager::DestroyEntities(const Query& query)
{
    query.ForEach([&](Entity entity) { DestroyEntity(entity); });
}

void EntityManager::DestroyAllEntities()
{
    for (auto entity : _order)
        if (Exists(entity))
            End(entity);
}

// Version 3 becomes -4, so old handles fail at once and the next entity here gets version 4. The
// index goes to the front of the ended list, not the free one, so no new entity gets its cells
// before ReuseEnded.
void EntityManager::End(Entity entity)
{
    auto& slot = _slots[entity.Index];
    auto types = std::exchange(slot.Types, {});
    // Needs the old rank, which is overwritten below by the link to the next ended index.
    _queries.Destroyed(entity.Index, slot.Rank);
    --_entityCount;
    ++StructuralChanges;

    // versions start again at 1 after the largest
    slot.Version = entity.Version == INT32_MAX ? -1 : -entity.Version - 1;
    slot.Rank = static_cast<std::uint32_t>(_firstEnded);
    if (_firstEnded < 0)
        _lastEnded = entity.Index;
    _firstEnded = entity.Index;

    // Without buffers a release build has nothing to do for the cells; their bytes simply stay
    // until the next MakeCell.
    if (IsMarkingEnded || types.HasAny(Detail::BufferTypes))
    {
        types.Keep(Detail::StoredTypes);
        for (auto type : types)
            EndCell(entity.Index, type);
    }
}

void EntityManager::ReuseEnded()
{
    // a pass outside of all updates may still hold references
    if (_firstEnded < 0 || _passes > 0)
        return;
    // Puts the whole ended list before the free one in one step: 5 and 2 ended and 7 free become
    // 5, 2, 7.
    _slots[_lastEnded].Rank = static_cast<std::uint32_t>(_firstFree);
    _firstFree = _firstEnded;
    _firstEnded = _lastEnded = -1;

    // Where entities are created in passes only, as events are, the order would otherwise grow for ever.
    if (_order.size() > _orderRoom / 2 && std::size_t(_entityCount) * 2 <= _order.size())
        CloseGaps();
}

bool EntityManager::IsAlive(Entity entity) const { return Exists(entity) && !_slots[entity.Index].Types.Has(Remnant); }

Archetype EntityManager::Types(Entity entity) const
{
    if (!Exists(entity))
        return {};
    auto types = _slots[entity.Index].Types;
    types.Remove(Remnant);
    return types;
}

void* EntityManager::MakeCell(int index, ComponentType type)
{
    auto& pool = _pools[type.Id()];
    if (pool.Pages.empty())
    {
        pool.Size = type.Size();
        MakePages(pool);
    }
    auto* cell = Cell(index, type);
    std::memset(cell, 0, pool.Size);
    return cell;
}

void EntityManager::EndCell(int index, ComponentType type)
{
    if (!Detail::StoredTypes.Has(type))
        return;
    auto* cell = Cell(index, type);
    if (Detail::BufferTypes.Has(type))
    {
        Detail::TraitsOf(type).Release(cell);
        // who still holds it finds an empty one
        std::memset(cell, 0, type.Size());
    }
    else if (IsMarkingEnded && type.Kind() == ComponentKind::Data)
    {
        std::memset(cell, 1, type.Size());
    }
}

void* EntityManager::Find(Entity entity, ComponentType type) const
{
    return Has(entity, type) ? Cell(entity.Index, type) : nullptr;
}

void* EntityManager::Get(Entity entity, ComponentType type) const
{
    if (auto* cell = Find(entity, type))
        return cell;
    ThrowMissing(entity, type);
}

void* EntityManager::Add(Entity entity, ComponentType type)
{
    if (!IsAlive(entity))
        throw InvalidOperationError("Entity " + entity.ToString() + " is gone and can't get " + type.Name() + ".");

    auto& slot = _slots[entity.Index];
    auto hasData = Detail::StoredTypes.Has(type);
    if (slot.Types.Has(type))
    {
        // A buffer's old contents must be released before the cell is zeroed, or they would leak.
        // The entity's types stay the same, so no query is told.
        if (Detail::BufferTypes.Has(type))
            EndCell(entity.Index, type);
        return hasData ? MakeCell(entity.Index, type) : NoData;
    }

    auto* cell = hasData ? MakeCell(entity.Index, type) : NoData;
    slot.Types.Add(type);
    ++StructuralChanges;
    _queries.Added(entity.Index, slot.Rank, slot.Types, type);
    return cell;
}

void EntityManager::AddObject(Entity entity, Object& object)
{
    auto* type = FindObjectType(object);
    if (!type)
        throw InvalidOperationError("The class of " + object.Text() + " is not registered for entities.");
    *static_cast<ObjectHandle*>(Add(entity, *type)) = object.Handle();
}

// A remnant ends with its last cleanup component: {Remnant, A} without A leaves just Remnant, so A
// is put back and End does the rest, telling the queries and ending the cell.
bool EntityManager::Remove(Entity entity, ComponentType type)
{
    if (!Has(entity, type))
        return false;

    auto& slot = _slots[entity.Index];
    slot.Types.Remove(type);
    if (slot.Types.Has(Remnant) && slot.Types == Archetype{Remnant})
    {
        // its last data still has to end like the others
        slot.Types.Add(type);
        End(entity);
        return true;
    }
    ++StructuralChanges;
    _queries.Removed(entity.Index, slot.Rank, slot.Types, type);
    EndCell(entity.Index, type);
    return true;
}

void EntityManager::Remove(const Query& query, ComponentType type)
{
    query.ForEach([&](Entity entity) { Remove(entity, type); });
}

void EntityManager::Copy(Entity from, Entity to, ComponentType type)
{
    auto kind = type.Kind();
    if (kind == ComponentKind::Buffer || kind == ComponentKind::Object)
        throw InvalidOperationError(type.Name() + " is no plain data and can't be copied.");
    if (kind == ComponentKind::Tag)
        return;
    auto* source = Get(from, type);
    // Both may be the same entity, and then source and target overlap.
    std::memmove(Get(to, type), source, type.Size());
}

QueryBuilder EntityManager::MakeQuery() { return QueryBuilder(*this); }

// Queries with equal terms share one list. A new one is filled by going through the existing
// entities once; after that, the reported changes keep it up to date.
QueryList& EntityManager::ListOf(const QueryTerms& terms)
{
    if (auto* known = _queries.Find(terms))
        return *known;

    auto& list = _queries.Declare(*this, terms, _orderRoom / 64);
    for (auto entity : _order)
        if (Exists(entity))
            _queries.Consider(list, entity.Index, _slots[entity.Index].Rank, _slots[entity.Index].Types);
    return list;
}

bool EntityManager::Matches(const QueryList& list, Entity entity) const
{
    return Exists(entity) && list.Holds(_slots[entity.Index].Rank);
}

Query EntityManager::SingletonQuery(ComponentType type)
{
    auto*& list = _singletons[type.Id()];
    if (!list)
        list = &static_cast<Query>(MakeQuery().All(Archetype{type})).List();
    return Query(*list);
}

bool EntityManager::HasSingleton(ComponentType type) { return !SingletonQuery(type).IsEmpty(); }
Entity EntityManager::SingletonEntity(ComponentType type) { return SingletonQuery(type).Single(); }
Entity EntityManager::FindSingletonEntity(ComponentType type) { return SingletonQuery(type).FindSingle(); }

void EntityManager::Close()
{
    // Comes first, since releasing buffers needs the slots, the order and the pages that are
    // dropped next. A second call, as from the destructor, finds everything empty.
    DestroyAllEntities();
    _isClosed = true;
    _slots = {};
    _order = {};
    _firstFree = _firstEnded = _lastEnded = -1;
    _layouts.clear();
    _lastLayout = nullptr;
    for (auto& pool : _pools)
    {
        for (auto* page : pool.Pages)
            ::operator delete(page, std::align_val_t(64));
        pool.Pages = {};
    }
}

std::size_t EntityManager::MemoryUse() const
{
    auto bytes = sizeof(*this) + _slots.capacity() * sizeof(Slot) + _order.capacity() * sizeof(Entity) +
                 _snapshots.capacity() * sizeof(std::uint64_t) + _singletons.capacity() * sizeof(void*) +
                 _queries.MemoryUse();
    for (auto& pool : _pools)
        bytes += pool.Pages.capacity() * sizeof(void*) + pool.Pages.size() * PageSize * pool.Size;
    return bytes;
}

void EntityManager::ThrowMissing(Entity entity, ComponentType type) const
{
    throw InvalidOperationError("Entity " + entity.ToString() + (Exists(entity) ? " has no " : " is gone and has no ") +
                                type.Name() + ".");
}

}
