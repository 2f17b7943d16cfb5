#pragma once

#include "engine/ecs/entity.h"
#include "engine/net/network_stream.h"

#include <cstdint>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Lib::Engine::ECS::Serialization
{

class SchemaGenerator;

// Reads the parts of packets. A damaged one throws, a FormatError or at its end an OutOfRangeError, and what
// was read of that part leaves no trace; the caller gives up the rest of the packet.
class SchemaDeserializer
{
public:
    explicit SchemaDeserializer(SchemaGenerator& schemas) : _schemas(schemas) {}

    std::uint32_t DeserializeImportantEventsHeader(Streams::NativeBitInputStream& stream);

    // registers the schemas that are new
    void DeserializeSchemas(Streams::NativeBitInputStream& stream);

    int DeserializeEntitiesHeader(Streams::NativeBitInputStream& stream);

    // Makes an entity of the next record. A record of an unknown schema is logged and answers false: it has no
    // length, so nothing behind it can be read either.
    bool TryDeserializeEntity(EntityManager& entities, Streams::NativeBitInputStream& stream, Entity& entity);

private:
    SchemaGenerator& _schemas;
};

}
