/*
 * Writes the parts of a packet in the layout that SchemaDeserializer reads: blocks of schemas, a
 * count of entities, and records that each begin with a schema's id. It only reads the
 * SchemaGenerator, so a schema must be registered there before an entity is written with it. A
 * count can be corrected after the records by AmendByte, and ShrinkPayload takes back what was
 * written too much.
 */
#include "battle/foundation/replication/schema_serializer.h"

#include "battle/foundation/replication/schema_generator.h"
#include "engine/base/error.h"
#include "engine/ecs/entity_manager.h"

#include <algorithm>

namespace Lib::Engine::ECS::Serialization
{

namespace
{

// of an id and its mask, at most
constexpr std::uint32_t SchemaEntrySize = 5 + 16;
constexpr std::uint32_t SchemaHeaderSize = 5 + 1;

}

SchemaSerializer::SchemaSerializer(const SchemaGenerator& schemas, std::int32_t capacity)
    : _schemas(schemas),
      _capacity(static_cast<std::uint32_t>(capacity)),
      _stream(capacity)
{
    // Ensures that the hot schemas all fit into an empty stream, even at their largest size.
    if (_capacity < SchemaHeaderSize + SCHEMAS_CONSIDERED_HOT_COUNT * SchemaEntrySize)
        throw ArgumentError("The stream has no room for the hot schemas.", "capacity");
}

std::uint32_t SchemaSerializer::SerializeSchemas(std::uint32_t firstUnknownSchema)
{
    // Reckons with the largest entries: of 1200 bytes with 100 used, 1094 remain after the header,
    // room for 52 entries of 21. The inner minimum keeps a full stream from wrapping below zero.
    auto room = (_capacity - std::min(_capacity, GetPayloadLength() + SchemaHeaderSize)) / SchemaEntrySize;
    // The first unknown id must not exceed the number of schemas, as the difference is unsigned.
    // What finds no room is left for a later call, which starts at the returned id.
    auto count = std::min(_schemas.SchemaCount() - firstUnknownSchema, room);
    _stream.ProcessCompact(count);
    if (count == 0)
        return firstUnknownSchema;

    auto width = static_cast<std::uint8_t>(_schemas.MaxSchemaSize);
    _stream.Process(width);
    auto end = firstUnknownSchema + count;
    for (auto id = firstUnknownSchema; id < end; ++id)
    {
        // The stream takes its value by reference, so it gets a copy and not the loop's counter.
        auto written = id;
        _stream.ProcessCompact(written);
        _schemas.TryGetSchema(id)->Mask.WriteDataToStream(_stream, width);
    }
    return end;
}

void SchemaSerializer::SerializeHotSchemas()
{
    auto count = _schemas.SchemaCount();
    // With fewer schemas than the hot count it starts at 0 and writes them all.
    SerializeSchemas(count - std::min(count, SCHEMAS_CONSIDERED_HOT_COUNT));
}

std::uint32_t SchemaSerializer::SerializeEntitiesHeader(std::uint8_t count)
{
    // Taken before the count is written, so it is the count's own position, as AmendByte needs it.
    auto position = GetPayloadLength();
    _stream.Process(count);
    return position;
}

void SchemaSerializer::SerializeEntity(const EntityManager& entities, Entity entity, std::uint32_t schemaId)
{
    auto* schema = _schemas.TryGetSchema(schemaId);
    // Checked before anything is written, so an unknown id leaves the stream as it was.
    if (!schema)
        throw ArgumentError("There is no schema " + std::to_string(schemaId) + ".", "schemaId");
    _stream.ProcessCompact(schemaId);
    // The entity must still have each component of the schema, since the reader expects them all.
    for (auto* field : schema->Fields)
        field->Serialize(entities.Get(entity, field->Type), _stream);
}

void SchemaSerializer::SerializeImportantEventsHeader()
{
    auto id = GetImportantEventPacketId();
    _stream.Process(id);
}

void SchemaSerializer::ShrinkPayload(std::uint32_t length)
{
    // a full stream refuses its own length
    if (length != GetPayloadLength())
        _stream.RevertStreamPosition(length);
}

void SchemaSerializer::AmendByte(std::uint32_t position, std::uint8_t value)
{
    _stream.AmendByte(static_cast<std::int32_t>(position), value);
}

}
