#include "tests/support/packets.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/identity/identity.h"
#include "tests/support/recorded_log.h"

#include <random>
#include <set>

using namespace Lib::Engine;
using namespace Lib::Engine::ECS;
using namespace Lib::Engine::ECS::Serialization;
using namespace Lib::Engine::ECS::Serialization::Tests;

namespace
{

// a record of any size
struct Cargo
{
    std::uint16_t Number;
    std::uint16_t Size;

    void Serialize(Streams::INetworkStream& stream)
    {
        stream.Process(Number);
        stream.Process(Size);
        for (std::uint8_t byte = 0, i = 0; i < Size / 8; ++i)
            for (int repeat = 0; repeat < 8; ++repeat)
                stream.Process(byte);
    }
};

// a record of one byte
struct Empty
{
    void Serialize(Streams::INetworkStream&) {}
};

const ReplicatedTypes& CutTypes()
{
    static const ReplicatedTypes types = [] {
        RegisterComponent<Cargo>("Cargo");
        RegisterComponent<Empty>("Empty");
        std::string_view names[] = {"Cargo", "Empty"};
        return ReplicatedTypes({ReplicatedType::Of<Cargo>(), ReplicatedType::Of<Empty>()}, names);
    }();
    return types;
}

// What arrived: the numbers of cargo, and how many empty ones.
struct Arrivals
{
    std::multiset<int> Cargo;
    int Empty = 0;

    bool operator==(const Arrivals&) const = default;

    void Add(EntityManager& entities, Entity entity)
    {
        if (auto* cargo = entities.Find<::Cargo>(entity))
            Cargo.insert(cargo->Number);
        else
            ++Empty;
    }
};

}

TEST(PacketCutting, SendsEveryRecordOnceWithinTheLimits)
{
    RecordedLog log;
    for (unsigned seed = 1; seed <= 40; ++seed)
    {
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        Server server(CutTypes());
        Client client(CutTypes());
        PacketReceiver receiver;

        // far more empty ones than a count of one byte can say, and some that fit nowhere
        const unsigned cargoShare = seed % 4 * 25;
        Arrivals sent, sentReliably, arrived, arrivedReliably;
        for (int i = 0; i < 900; ++i)
        {
            Entity entity;
            bool isTooBig = false;
            if (random() % 100 < cargoShare)
            {
                auto size = static_cast<std::uint16_t>(random() % 20 == 0 ? 560 : random() % 200);
                entity = server.Entities.CreateEntity(Archetype::Of<Cargo>());
                server.Entities.Set(entity, Cargo{static_cast<std::uint16_t>(i), size});
                isTooBig = size == 560;
            }
            else
                entity = server.Entities.CreateEntity(Archetype::Of<Empty>());

            if (i % 3 == 0)
            {
                server.Packets.AddReliableEvent(entity);
                sentReliably.Add(server.Entities, entity);
                continue;
            }
            if (i % 9 == 1)
                server.Packets.AddEntityWithEverySnapshotPacket(entity);
            else
                server.Packets.AddEntity(entity);
            if (!isTooBig)
                sent.Add(server.Entities, entity);
        }

        server.Packets.SendSchemasAndSnapshot(receiver, 0);
        for (auto& packet : receiver.Schemas)
            client.ReadSchemas(packet);
        for (auto& packet : receiver.Snapshots)
        {
            EXPECT_LE(packet.size(), SnapshotPacketGenerator::MaxUnreliablePayloadSize);
            for (auto entity : client.Read(packet))
                arrived.Add(client.Entities, entity);
        }
        while (auto packet = server.Packets.MakeReliableEventsPacket())
            for (auto entity : client.Read(*packet))
                arrivedReliably.Add(client.Entities, entity);

        EXPECT_TRUE(arrived == sent);
        EXPECT_TRUE(arrivedReliably == sentReliably);
    }
}

// What finds no room is not worth a second packet.
TEST(PacketCutting, MakesOnePacketOfImportantEvents)
{
    Server server(CutTypes());
    Client client(CutTypes());
    for (int i = 0; i < 300; ++i)
        server.Packets.AddImportantEvent(server.Entities.CreateEntity(Archetype::Of<Empty>()));
    EXPECT_EQ(client.Read(server.Packets.MakeImportantEventsPacket().value(), true).size(), 255u);
    EXPECT_FALSE(server.Packets.MakeImportantEventsPacket());
}

TEST(PacketCutting, TellsEachConsumerAllSchemasOnce)
{
    Server server(Mechanic::Battle::ReplicatedBattleTypes());
    Client client(Mechanic::Battle::ReplicatedBattleTypes());
    auto addSchemas = [&](int first) {
        for (int i = 0; i < 30; ++i)
            for (int j = 40; j < 60; ++j)
                server.Schemas.AddSchema({first + i, j});
    };
    auto schemasFor = [&](PacketReceiver& receiver) {
        receiver.Schemas.clear();
        server.Packets.SendSchemasAndSnapshot(receiver, 0);
        for (auto& packet : receiver.Schemas)
            client.ReadSchemas(packet);
        return receiver.Schemas.size();
    };

    addSchemas(0);
    auto receiver = std::make_unique<PacketReceiver>();
    EXPECT_GT(schemasFor(*receiver), 1u);
    EXPECT_EQ(client.Schemas.SchemaCount(), server.Schemas.SchemaCount());
    EXPECT_EQ(schemasFor(*receiver), 0u);

    server.Packets.ResetConsumer(*receiver);
    EXPECT_GT(schemasFor(*receiver), 1u);

    // the next connection, possibly at the same address
    receiver.reset();
    receiver = std::make_unique<PacketReceiver>();
    EXPECT_GT(schemasFor(*receiver), 1u);
}

TEST(PacketCutting, StartsAnewAfterAnError)
{
    Server server(CutTypes());
    Client client(CutTypes());
    auto gone = server.Entities.CreateEntity(Archetype::Of<Cargo>());
    server.Packets.AddEntity(gone);
    server.Entities.DestroyEntity(gone);
    EXPECT_THROW(server.Packets.TryTakeSnapshot(), Error);

    server.Packets.Clear();
    server.Packets.AddEntity(server.Entities.CreateEntity(Archetype::Of<Empty>()));
    EXPECT_EQ(client.Read(server.Packets.TryTakeSnapshot().value()).size(), 1u);
}
