// Checks what a server's tick of snapshots costs, and what reading them costs a client.

#include "allocations.h"
#include "bar.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/schema_deserializer.h"
#include "battle/foundation/replication/schema_generator.h"
#include "battle/foundation/replication/schema_serializer.h"
#include "battle/foundation/replication/snapshot_packet_generator.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/ecs/entity_manager.h"
#include "engine/ecs/query.h"
#include "tests/support/packets.h"

using namespace Lib::Engine::ECS;
using namespace Lib::Engine::ECS::Serialization;
using namespace Lib::Engine::ECS::Serialization::Tests;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Mechanic::Battle::ReplicatedBattleTypes;

namespace
{

std::vector<Entity> MakeFighters(EntityManager& entities, int count)
{
    std::vector<Entity> fighters;
    for (int i = 0; i < count; ++i)
        fighters.push_back(entities.CreateEntity(Archetype::Of<Identity, Teams::TeamId, Space::TransformComponent>()));
    return fighters;
}

// Only the packets themselves may allocate: they are given away.
bool CheckAllocations()
{
    Server server(ReplicatedBattleTypes());
    auto fighters = MakeFighters(server.Entities, 300);
    std::vector<PacketReceiver> consumers(30);

    std::size_t packets = 0, allocations = 0;
    for (int tick = 0; tick < 3; ++tick)
    {
        packets = 0;
        for (auto& consumer : consumers)
        {
            consumer.Snapshots.clear();
            consumer.Schemas.clear();
        }
        auto before = AllocationCount.load();
        for (auto& consumer : consumers)
        {
            for (auto fighter : fighters)
                server.Packets.AddEntity(fighter);
            server.Packets.SendSchemasAndSnapshot(consumer, tick);
            server.Packets.Clear();
            packets += consumer.Snapshots.size();
        }
        allocations = AllocationCount - before;
    }
    return PrintBar("allocations per packet, 30 consumers and 300 entities",
                    static_cast<double>(allocations) / static_cast<double>(packets), 1);
}

// nanoseconds, the best of some runs
double SchemaIdTime(int componentCount)
{
    Server server(ReplicatedBattleTypes());
    Archetype types;
    for (int i = 0; i < componentCount; ++i)
        types.Add(ReplicatedBattleTypes().All()[static_cast<std::size_t>(i) * 2].Type);
    auto entity = server.Entities.CreateEntity(types);

    std::uint32_t sum = 0;
    auto time = FastestCall(9, 200'000, [&] { sum += server.Schemas.GetSchemaId(entity); });
    return sum == 0 ? time * 1e9 : 1e9;
}

bool CheckSchemaIds()
{
    auto few = SchemaIdTime(8), many = SchemaIdTime(47);
    std::printf("GetSchemaId: %.1f ns with 8 components, %.1f ns with 47\n", few, many);
    return PrintBar("GetSchemaId with 47 components against 8", many / few, 1.5, "times");
}

// An entity that got its components one after another would match the queries for a part of them, and leave
// them with the next one.
bool CheckStructuralChanges()
{
    Server server(ReplicatedBattleTypes());
    Client client(ReplicatedBattleTypes());
    const Archetype types = Archetype::Of<Identity, Teams::TeamId, Space::TransformComponent>();
    std::vector<Query> partial;
    for (auto missing : types)
    {
        Archetype others = types;
        others.Remove(missing);
        partial.push_back(client.Entities.MakeQuery().Any(others).None({missing}));
    }

    auto fighters = MakeFighters(server.Entities, 20);
    for (auto fighter : fighters)
        server.Packets.AddEntity(fighter);
    auto read = client.Read(server.Packets.TryTakeSnapshot().value()).size();
    double changes = static_cast<double>(read);
    for (auto& query : partial)
        changes += query.List().Removals;
    return PrintBar("structural changes per decoded record", changes / static_cast<double>(read), 1);
}

}

int main()
{
    bool holds = CheckAllocations();
    holds &= CheckSchemaIds();
    holds &= CheckStructuralChanges();
    return holds ? 0 : 1;
}
