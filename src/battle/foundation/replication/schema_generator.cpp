/*
 * Turns the component types of an entity into a bit mask over wire ids and keeps each such set as
 * a numbered Schema. The server asks GetSchemaId, which looks in two caches, by types and by mask,
 * before it adds a schema under the next number. The client adds schemas under the numbers it
 * received. Both ways end in Store, which works out the types to create and the fields to read or
 * write.
 */
#include "battle/foundation/replication/schema_generator.h"

#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/ecs/entity_manager.h"

#include <algorithm>
#include <limits>

namespace Lib::Engine::ECS::Serialization
{

using Basis::BitMask;

// The lowest number lets the first mask win the comparison in AddSchema.
SchemaGenerator::SchemaGenerator(EntityManager& entities, const ReplicatedTypes& types)
    : MaxSchemaSize(std::numeric_limits<std::int32_t>::min()),
      _entities(entities),
      _types(types)
{
    for (auto& type : types.All())
        _replicated.Add(type.Type);
    _allBits = MaskOf(_replicated);
}

std::uint32_t SchemaGenerator::GetSchemaId(Entity entity, const Archetype& accepted)
{
    // What the consumer doesn't accept is dropped first, so entities that differ only in such
    // components share an id.
    auto types = _entities.Types(entity);
    types.Keep(accepted);
    if (auto known = _idsOfTypes.find(types); known != _idsOfTypes.end())
        return known->second;

    auto mask = MaskOf(types);
    // The types can be new here while the mask is not, as when AddSchema was called with it
    // directly.
    auto known = _ids.find(mask);
    auto id = known != _ids.end() ? known->second : AddSchema(mask);
    _idsOfTypes.emplace(types, id);
    return id;
}

BitMask SchemaGenerator::CreateSchema(Entity entity) const { return MaskOf(_entities.Types(entity)); }

BitMask SchemaGenerator::CreateSchema(Entity entity, const ComponentTypePredicate& predicate) const
{
    auto types = _entities.Types(entity);
    types.Keep(predicate.Accepted());
    return MaskOf(types);
}

std::uint32_t SchemaGenerator::AddSchema(const BitMask& mask)
{
    // The count serves as the next id, which needs ids without gaps: three schemas hold 0 to 2, so
    // the next is 3. Ids given from outside must not be mixed in. The mask isn't looked up here,
    // that is for the caller to do.
    auto id = SchemaCount();
    Store(id, mask);
    MaxSchemaSize = std::max(MaxSchemaSize, mask.BitSize());
    return id;
}

void SchemaGenerator::AddSchema(std::uint32_t schemaId, const BitMask& mask)
{
    if (_schemas.contains(schemaId))
        return;
    if (!IsKnown(mask))
        throw FormatError("A schema has components that do not exist.");
    // Logged at this one id, not at each higher one, and the schema is stored all the same.
    // MaxSchemaSize is left to the caller.
    if (schemaId == TooManySchemas)
        Logging::DebugLogger::LogError("SchemaGenerator",
                                       "Schema count is too high! Three bytes per schema Id; 16384 total schemas");
    Store(schemaId, mask);
}

const Schema* SchemaGenerator::TryGetSchema(std::uint32_t schemaId) const
{
    auto found = _schemas.find(schemaId);
    return found == _schemas.end() ? nullptr : &found->second;
}

std::string SchemaGenerator::SchemaToString(const BitMask& mask) const
{
    std::string text;
    for (int id = 0; auto& type : _types.All())
        if (mask[id++])
            text += type.Name + " ";
    return text;
}

BitMask SchemaGenerator::MaskOf(const Archetype& types) const
{
    BitMask mask;
    // Components that aren't replicated have no bit and drop out. Types with the ids 0 and 3 give
    // a mask with the bits 0 and 3.
    for (auto type : types)
        if (int id = _types.IdOf(type); id != ReplicatedTypes::NoId)
            mask.Set(id, true);
    return mask;
}

void SchemaGenerator::Store(std::uint32_t schemaId, const BitMask& mask)
{
    Schema schema{.Mask = mask, .Types = {}, .Fields = {}};
    for (int id = 0; auto& type : _types.All())
    {
        // The id has to advance for skipped types too, or it would no longer match the position in
        // All().
        if (!mask[id++])
            continue;
        schema.Types.Add(type.Type);
        // Points into the list of ReplicatedTypes, which therefore must outlive this generator.
        if (type.Serialize)
            schema.Fields.push_back(&type);
    }
    _schemas.emplace(schemaId, std::move(schema));
    // If two received ids have the same mask, the mask keeps leading to the first.
    _ids.emplace(mask, schemaId);
}

}
