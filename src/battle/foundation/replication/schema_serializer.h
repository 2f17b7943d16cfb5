#pragma once

#include "engine/ecs/entity.h"
#include "engine/net/network_stream.h"

#include <cstdint>
#include <vector>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Lib::Engine::ECS::Serialization
{

class SchemaGenerator;

// Writes the parts of packets into one stream, which all packets of a world share: each begins with an empty
// stream and ends with Finish.
//
// What finds no room in the stream throws an OutOfRangeError and may leave a piece of itself, which the caller
// cuts off with ShrinkPayload.
class SchemaSerializer
{
public:
    static constexpr std::uint32_t SCHEMAS_CONSIDERED_HOT_COUNT = 5;

    SchemaSerializer(const SchemaGenerator& schemas, std::int32_t capacity);

    // Writes a block of the schemas from this id on, as many as fit, and returns the id after the last one. A
    // caller that gets less than the number of schemas goes on in the next packet.
    std::uint32_t SerializeSchemas(std::uint32_t firstUnknownSchema);
    // The newest schemas lead every packet of entities, as packets overtake each other.
    void SerializeHotSchemas();

    // Returns the position of the count, to be amended when it is known.
    std::uint32_t SerializeEntitiesHeader(std::uint8_t count);
    void SerializeEntity(const EntityManager& entities, Entity entity, std::uint32_t schemaId);

    void SerializeImportantEventsHeader();
    // 1, 2, 3... for all consumers together
    std::uint32_t GetImportantEventPacketId() { return ++_lastImportantEventPacketId; }

    std::uint32_t GetPayloadLength() const { return _stream.Length(); }
    void ShrinkPayload(std::uint32_t length);
    void AmendByte(std::uint32_t position, std::uint8_t value);

    // the packet; the stream is empty again
    std::vector<std::uint8_t> Finish() { return _stream.ToArrayAndFlush(); }

private:
    const SchemaGenerator& _schemas;
    const std::uint32_t _capacity;
    Streams::NativeBitOutputStream _stream;
    std::uint32_t _lastImportantEventPacketId = 0;
};

}
