#pragma once

#include "battle/foundation/replication/schema_deserializer.h"
#include "battle/foundation/replication/schema_generator.h"
#include "battle/foundation/replication/schema_serializer.h"
#include "engine/ecs/world.h"
#include "tools/benchmarks/base_benchmark.h"

#include <cstdint>
#include <span>
#include <vector>

namespace App::Benchmarks
{

// Carries entities from one world to another in the format of snapshots: all schemas, then blocks of at most 255
// records, each behind its count.
class EntityTransfer
{
public:
    using Entity = Lib::Engine::ECS::Entity;

    EntityTransfer();

    Lib::Engine::ECS::EntityManager& Source() { return _source.EntityManager(); }
    Lib::Engine::ECS::EntityManager& Destination() { return _destination.EntityManager(); }

    // Replaces what the stream holds. There is at least one entity, and all have the same components.
    void Serialize(std::span<const Entity> entities, std::vector<std::uint8_t>& stream);

    // Replaces all entities of the destination.
    void Deserialize(std::span<const std::uint8_t> stream);

private:
    Lib::Engine::ECS::World _source{"Source Test World"};
    Lib::Engine::ECS::World _destination{"Destination Test World"};
    Lib::Engine::ECS::Serialization::SchemaGenerator _schemaGenerator;
    Lib::Engine::ECS::Serialization::SchemaSerializer _schemaSerializer;
    Lib::Engine::ECS::Serialization::SchemaDeserializer _schemaDeserializer;
};

class CustomSerializationBenchmark final : public BaseBenchmark
{
public:
    static void Describe(Lib::Engine::TypeBuilder<CustomSerializationBenchmark>& type);

private:
    void RunAllBenchmarks() override;

    std::vector<std::uint8_t> _simpleStream;
    std::vector<std::uint8_t> _complexStream;
};

}
