/*
 * Measures how long a thousand entities take to become bytes and to be read back into a second
 * world. EntityTransfer owns both worlds and the schema tools. Its Serialize writes schemas and
 * then blocks, and its Deserialize reads them in the same order until the stream ends. Each
 * Deserialize case reads the stream that the Serialize case before it has left, so their order
 * matters.
 */
#include "tools/benchmarks/custom_serialization_benchmark.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/replication/test_components.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Component;

namespace App::Benchmarks
{

namespace
{

// It holds a block, but not a thousand complex entities.
constexpr std::int32_t StreamCapacity = 8096;
// The count goes out as one byte, so 255 is its largest value. A thousand entities make blocks of
// 255, 255, 255 and 235.
constexpr std::size_t MostRecordsInBlock = 255;

std::vector<ECS::Entity> MakeThousand(ECS::EntityManager& entities, const ECS::Archetype& types)
{
    std::vector<ECS::Entity> made(1000);
    for (auto& entity : made)
        entity = entities.CreateEntity(types);
    return made;
}

}

// Members are set up in the order in which the class declares them: the worlds, the generator that
// needs the source, then the two that need the generator.
EntityTransfer::EntityTransfer()
    : _schemaGenerator(Source(), Mechanic::Battle::ReplicatedBattleTypes()),
      _schemaSerializer(_schemaGenerator, StreamCapacity),
      _schemaDeserializer(_schemaGenerator)
{}

void EntityTransfer::Serialize(std::span<const Entity> entities, std::vector<std::uint8_t>& stream)
{
    // first, since this may add the schema
    const auto schemaId = _schemaGenerator.GetSchemaId(entities.front());
    _schemaSerializer.SerializeSchemas(0);

    // Clearing keeps the vector's memory, so later rounds can fill it without growing it again.
    stream.clear();
    while (!entities.empty())
    {
        const auto block = entities.first(std::min(entities.size(), MostRecordsInBlock));
        _schemaSerializer.SerializeEntitiesHeader(std::uint8_t(block.size()));
        // The first entity's schema serves for all, which is why they must have the same
        // components.
        for (auto entity : block)
            _schemaSerializer.SerializeEntity(Source(), entity, schemaId);

        const auto bytes = _schemaSerializer.Finish();
        stream.insert(stream.end(), bytes.begin(), bytes.end());
        entities = entities.subspan(block.size());
    }
}

void EntityTransfer::Deserialize(std::span<const std::uint8_t> stream)
{
    Streams::NativeBitInputStream input(stream);
    _schemaDeserializer.DeserializeSchemas(input);

    Destination().DestroyAllEntities();
    // this world is never updated, and would grow with each round
    Destination().ReuseEnded();

    // The stream has no total count: blocks are read until its end, and each header says how many
    // records follow.
    while (input.Position() < input.Length())
        for (int left = _schemaDeserializer.DeserializeEntitiesHeader(input); left > 0; --left)
            if (Entity entity; !_schemaDeserializer.TryDeserializeEntity(Destination(), input, entity))
                throw FormatError("A record has an unknown schema.");
}

void CustomSerializationBenchmark::Describe(TypeBuilder<CustomSerializationBenchmark>& type)
{
    type.Define<BaseBenchmark>({});
}

void CustomSerializationBenchmark::RunAllBenchmarks()
{
    // One transfer serves all four cases. Both sets live in its source world, but Serialize writes
    // only the entities it is given.
    EntityTransfer transfer;
    const auto simple = MakeThousand(transfer.Source(), ECS::Archetype::Of<TestComponent1>());
    const auto complex =
        MakeThousand(transfer.Source(), ECS::Archetype::Of<TestComponent1, TestComponent2, TestComponent3>());

    // The schema may be added in the first call, which is a warm-up round and isn't timed.
    RunBenchmark([&] { transfer.Serialize(simple, _simpleStream); }, "Serialize 1000 simple entities");
    RunBenchmark([&] { transfer.Deserialize(_simpleStream); }, "Deserialize 1000 simple entities");
    RunBenchmark([&] { transfer.Serialize(complex, _complexStream); }, "Serialize 1000 complex entities");
    RunBenchmark([&] { transfer.Deserialize(_complexStream); }, "Deserialize 1000 complex entities");
}

}
