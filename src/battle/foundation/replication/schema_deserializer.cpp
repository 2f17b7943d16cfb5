/*
 * Reads what SchemaSerializer writes, field by field in the same order. Schemas have to be read
 * before the entities that use them, because a record carries only a schema's id, and the schema
 * tells which components follow. New schemas go into the shared SchemaGenerator, entities into the
 * given EntityManager.
 */
#include "battle/foundation/replication/schema_deserializer.h"

#include "battle/foundation/replication/schema_generator.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/ecs/entity_manager.h"

#include <utility>
#include <vector>

namespace Lib::Engine::ECS::Serialization
{

std::uint32_t SchemaDeserializer::DeserializeImportantEventsHeader(Streams::NativeBitInputStream& stream)
{
    std::uint32_t packetId = 0;
    stream.Process(packetId);
    return packetId;
}

void SchemaDeserializer::DeserializeSchemas(Streams::NativeBitInputStream& stream)
{
    std::uint32_t count = 0;
    stream.ProcessCompact(count);
    // An empty block ends after its count and has no width byte, so reading on would eat into the
    // next part.
    if (count == 0)
        return;

    std::uint8_t width = 0;
    stream.Process(width);

    // The count is only believed as far as schemas really follow, and none is registered before the last.
    std::vector<std::pair<std::uint32_t, Basis::BitMask>> read;
    for (std::uint32_t i = 0; i < count; ++i)
    {
        std::uint32_t id = 0;
        stream.ProcessCompact(id);
        Basis::BitMask mask;
        mask.ReadDataFromStream(stream, width);
        if (!_schemas.IsKnown(mask))
            throw FormatError(Format("Schema {0} has components that do not exist.", id));
        // A known schema may be sent again. It is skipped only now, after its mask was read, so
        // that the stream stands at the next entry.
        if (_schemas.TryGetSchema(id))
            continue;

        // Those that a sound server can name are always taken, others only while there is room.
        if (id >= SchemaGenerator::TooManySchemas &&
            _schemas.SchemaCount() + read.size() >= SchemaGenerator::TooManySchemas)
            throw FormatError(Format("Schema {0} is one too many.", id));
        // An id that comes twice in one block is gathered twice; AddSchema then keeps the first.
        read.emplace_back(id, mask);
    }

    // From here on the whole block has been read and checked, so a damaged one changes neither the
    // width nor the schemas.
    _schemas.MaxSchemaSize = width;
    for (auto& [id, mask] : read)
        _schemas.AddSchema(id, mask);
}

int SchemaDeserializer::DeserializeEntitiesHeader(Streams::NativeBitInputStream& stream)
{
    std::uint8_t count = 0;
    stream.Process(count);
    return count;
}

bool SchemaDeserializer::TryDeserializeEntity(EntityManager& entities, Streams::NativeBitInputStream& stream,
                                              Entity& entity)
{
    entity = Entity::Null;
    std::uint32_t schemaId = 0;
    stream.ProcessCompact(schemaId);
    auto* schema = _schemas.TryGetSchema(schemaId);
    if (!schema)
    {
        Logging::DebugLogger::LogError(Format("No schema {0} for entity in the snapshot!", schemaId));
        return false;
    }

    auto made = entities.CreateEntity(schema->Types);
    try
    {
        // The fields follow without any marks between them, so they must be read in the order in
        // which SerializeEntity wrote them. Tags are already there by the creation and read
        // nothing.
        for (auto* field : schema->Fields)
            field->Serialize(entities.Get(made, field->Type), stream);
    }
    catch (...)
    {
        // A record that breaks off would otherwise leave a half-filled entity in the world.
        entities.DestroyEntity(made);
        throw;
    }
    entity = made;
    return true;
}

}
