#pragma once

#include "battle/foundation/replication/component_type_predicate.h"
#include "battle/foundation/replication/replicated_types.h"
#include "core/basis/bit_mask.h"
#include "engine/ecs/archetype.h"
#include "engine/ecs/entity.h"

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Lib::Engine::ECS::Serialization
{

// A set of replicated types that some entity has shown to a consumer.
struct Schema
{
    // over the types' ids on the wire
    Basis::BitMask Mask;
    Archetype Types;
    // those that write something, in the order of their ids
    std::vector<const ReplicatedType*> Fields;
};

// Numbers the schemas of one world: a record then needs only its schema's number to say what follows.
//
// - The server numbers schemas in the order in which it meets them, for all consumers together.
// - The client learns them from the server, with gaps, and in any order.
class SchemaGenerator
{
public:
    // so many schemas that ids take three bytes: components come and go in too many combinations
    static constexpr std::uint32_t TooManySchemas = 16384;

    SchemaGenerator(EntityManager& entities, const ReplicatedTypes& types);

    // Of what the entity has now and the predicate accepts; without one, of all its replicated types. A new
    // schema is registered.
    std::uint32_t GetSchemaId(Entity entity) { return GetSchemaId(entity, _replicated); }
    std::uint32_t GetSchemaId(Entity entity, const ComponentTypePredicate& predicate)
    {
        return GetSchemaId(entity, predicate.Accepted());
    }

    Basis::BitMask CreateSchema(Entity entity) const;
    Basis::BitMask CreateSchema(Entity entity, const ComponentTypePredicate& predicate) const;

    // on the server; returns the id
    std::uint32_t AddSchema(const Basis::BitMask& mask);
    // On the client. An id that is known keeps its schema. A mask with other bits than those of types is an
    // error.
    void AddSchema(std::uint32_t schemaId, const Basis::BitMask& mask);

    // none for an unknown id
    const Schema* TryGetSchema(std::uint32_t schemaId) const;
    std::uint32_t SchemaCount() const { return static_cast<std::uint32_t>(_schemas.size()); }

    // whether all its bits stand for types
    bool IsKnown(const Basis::BitMask& mask) const { return _allBits.Has(mask); }

    // each name followed by a blank
    std::string SchemaToString(const Basis::BitMask& mask) const;

    // How many bits a mask needs on the wire: on the server the most of all schemas, on the client as many as
    // the last block had.
    int MaxSchemaSize;

    const ReplicatedTypes& Types() const { return _types; }

private:
    std::uint32_t GetSchemaId(Entity entity, const Archetype& accepted);
    Basis::BitMask MaskOf(const Archetype& types) const;
    void Store(std::uint32_t schemaId, const Basis::BitMask& mask);

    EntityManager& _entities;
    const ReplicatedTypes& _types;
    Archetype _replicated;
    Basis::BitMask _allBits;

    // by id; a received id may be any number
    std::unordered_map<std::uint32_t, Schema> _schemas;
    std::unordered_map<Basis::BitMask, std::uint32_t> _ids;
    // the same by the types themselves, which saves going through an entity's components
    std::unordered_map<Archetype, std::uint32_t> _idsOfTypes;
};

}
