#include "tests/support/packets.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/space/transform_component.h"
#include "tests/support/recorded_log.h"

#include <fmt/ranges.h>

// The bytes that server and client exchange. Both are of one build, so nothing on the wire says which.

using namespace Lib::Engine;
using namespace Lib::Engine::ECS;
using namespace Lib::Engine::ECS::Serialization;
using namespace Lib::Engine::ECS::Serialization::Tests;
using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Events;
using namespace Mechanic::Battle::Events::Payload;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Mechanic::Battle::Events::Impl::Server::EventClientImportance;
using Mechanic::Battle::Events::Impl::Server::EventComponentSystem;

namespace
{

std::string Hex(const Packet& packet) { return fmt::format("{:02X}", fmt::join(packet, " ")); }

Entity MakeFighter(EntityManager& entities, std::uint32_t object)
{
    auto fighter = entities.CreateEntity(Archetype::Of<Identity, Teams::TeamId, Space::TransformComponent>());
    entities.Set(fighter, Identity(0, object));
    entities.Set(fighter, Teams::TeamId{3});
    auto& transform = entities.Get<Space::TransformComponent>(fighter);
    transform.Position = {1.15f, -0.019f};
    transform.Rotation = 1.5707964f;
    return fighter;
}

Packet Snapshot()
{
    Server server(ReplicatedBattleTypes());
    server.Packets.AddEntity(MakeFighter(server.Entities, 17));
    return server.Packets.TryTakeSnapshot().value();
}

Packet Equipment()
{
    using namespace Inventory;

    auto item = [](std::uint16_t number) {
        auto id = [&]<class T>(ResourceId<T>&, int part) { return ResourceId<T>(std::uint16_t(number * 16 + part)); };
        EquippedInventoryItem worn{};
        return EquippedInventoryItem{id(worn.ItemConfig, 0), number, id(worn.Model, 1), id(worn.Color, 2)};
    };
    Server server(ReplicatedBattleTypes());
    auto fighter = server.Entities.CreateEntity(Archetype::Of<EquippedItems>());
    server.Entities.Set(fighter, EquippedItems{item(1), item(2), item(3), item(4), item(5), true, item(6), item(7)});
    server.Packets.AddEntity(fighter);
    return server.Packets.TryTakeSnapshot().value();
}

Packet ImportantEvents()
{
    Server server(ReplicatedBattleTypes());
    auto event = EventComponentSystem::CreateEvent(
        server.Entities, LootPickedUpEvent{.ActorIdentity = 17, .LootConfigId = ResourceId<LootConfig>(0x102)},
        EventClientImportance::Important);
    server.Entities.Add(event, EventPosition{{2, -3}});
    server.Packets.AddImportantEvent(event);
    return server.Packets.MakeImportantEventsPacket().value();
}

Packet ReliableEvents()
{
    Server server(ReplicatedBattleTypes());
    server.Packets.AddReliableEvent(
        EventComponentSystem::CreateEvent(server.Entities, DestroyIdentityEvent{17}, EventClientImportance::Reliable));
    server.Packets.AddReliableEvent(EventComponentSystem::CreateEvent(
        server.Entities, HealthChangedEvent(Entity::Null, -5, {.IsCrit = true, .IsDps = true}),
        EventClientImportance::Reliable));
    return server.Packets.MakeReliableEventsPacket().value();
}

Packet Schemas(std::initializer_list<Lib::Basis::BitMask> masks)
{
    Server server(ReplicatedBattleTypes());
    for (auto& mask : masks)
        server.Schemas.AddSchema(mask);
    return server.Packets.TakeNewSchemas(PacketReceiver()).value();
}

}

TEST(PacketBytes, StayAsTheyAre)
{
    struct
    {
        const char* What;
        Packet Actual;
        const char* Expected;
    } cases[] = {
        {"no component", Schemas({{}}), "01 00 00 00"},
        {"8 bits", Schemas({{1, 7}}), "01 08 00 82"},
        {"16 bits", Schemas({{8}}), "01 09 00 00 01"},
        {"32 bits", Schemas({{0, 31}}), "01 20 00 01 00 00 80"},
        {"64 bits", Schemas({{0, 33}}), "01 22 00 02 00 00 00 01 00 00 00"},
        {"128 bits", Schemas({{0, 64}}), "01 41 00 00 00 00 00 01 00 00 00 00 00 00 00 01 00 00 00"},
        {"the widest sets the width of all", Schemas({{0}, {9}}), "02 0A 00 01 00 01 00 02"},
        {"snapshot", Snapshot(),
         "01 5A 00 00 04 00 00 00 00 00 00 00 00 00 00 00 00 10 02 01 "
         "00 11 00 00 00 03 00 00 00 73 00 00 00 FF FF FF FF 9D 00 00 00"},
        {"equipment", Equipment(),
         "01 21 00 01 00 00 00 00 "
         "00 00 00 01 00 10 00 01 00 11 00 12 00 20 00 02 00 21 00 22 00 30 00 03 00 31 00 32 00 "
         "40 00 04 00 41 00 42 00 50 00 05 00 51 00 52 00 01 60 00 06 00 61 00 62 00 70 00 07 00 71 00 72 00"},
        {"important events", ImportantEvents(),
         "01 00 00 00 01 33 00 06 00 04 00 00 00 00 00 01 "
         "00 C8 00 00 00 D4 FE FF FF 11 00 00 00 02 01"},
        {"reliable events", ReliableEvents(),
         "02 28 00 02 00 00 00 00 00 00 40 01 82 00 00 00 00 00 00 00 02 "
         "00 11 00 00 00 01 FB FF FF FF 05"},
    };
    for (auto& c : cases)
        EXPECT_EQ(Hex(c.Actual), c.Expected) << c.What;
}

TEST(PacketBytes, GiveTheEntityBack)
{
    Client client(ReplicatedBattleTypes());
    auto read = client.Read(Snapshot());
    ASSERT_EQ(read.size(), 1u);
    EXPECT_EQ(client.Entities.Get<Identity>(read[0]).ToString(), "0:17");
    EXPECT_EQ(client.Entities.Get<Teams::TeamId>(read[0]).Id, 3);
    auto& transform = client.Entities.Get<Space::TransformComponent>(read[0]);
    EXPECT_EQ(transform.Position, Vector2(1.15f, -0.01f));
    EXPECT_EQ(transform.Rotation, 1.57f);
}

// The same fighters in the same packets, whatever the machine.
TEST(PacketBytes, ThreeHundredFightersTakeFourteenPackets)
{
    Server server(ReplicatedBattleTypes());
    for (std::uint32_t i = 1; i <= 300; ++i)
        server.Packets.AddEntity(MakeFighter(server.Entities, i));
    PacketReceiver receiver;
    server.Packets.SendSchemasAndSnapshot(receiver, 0);

    ASSERT_EQ(receiver.Snapshots.size(), 14u);
    for (std::size_t i = 0; i < 14; ++i)
        EXPECT_EQ(receiver.Snapshots[i].size(), i < 13 ? 482u : 314u);
}

// A damaged packet is decoded or refused; either way no entity stays that nobody knows of.
TEST(DamagedPackets, LeaveNothingBehind)
{
    RecordedLog log;
    struct
    {
        Packet Intact;
        bool HasPacketId;
    } packets[] = {{Snapshot(), false}, {ImportantEvents(), true}, {ReliableEvents(), false}};

    for (auto& [intact, hasPacketId] : packets)
    {
        auto check = [&](const Packet& packet) {
            Client client(ReplicatedBattleTypes());
            std::size_t known = 0;
            try
            {
                known = client.Read(packet, hasPacketId).size();
            }
            catch (const Error&)
            {}
            EXPECT_EQ(client.Entities.EntityCount(), static_cast<int>(known)) << Hex(packet);
            return known;
        };

        for (std::size_t length = 0; length < intact.size(); ++length)
            EXPECT_EQ(check(Packet(intact.begin(), intact.begin() + static_cast<std::ptrdiff_t>(length))), 0u);
        for (std::size_t i = 0; i < intact.size(); ++i)
            for (int flip : {1, 2, 4, 8, 16, 32, 64, 128, 255})
            {
                auto packet = intact;
                packet[i] ^= static_cast<std::uint8_t>(flip);
                check(packet);
            }
    }
}

TEST(DamagedPackets, RegisterNoSchemaOfABadBlock)
{
    auto twoSchemas = [](Lib::Basis::BitMask first, Lib::Basis::BitMask second) {
        Streams::NativeBitOutputStream stream(100);
        for (std::uint8_t byte : {2, 128, 0})
            stream.Process(byte);
        first.WriteDataToStream(stream, 128);
        std::uint8_t id = 1;
        stream.Process(id);
        second.WriteDataToStream(stream, 128);
        return stream.ToArrayAndFlush();
    };
    struct
    {
        const char* Fault;
        Packet Block;
        bool IsRefused;
    } cases[] = {
        {"none", {2, 8, 0, 1, 1, 2}, false},
        {"none, with wide masks", twoSchemas({92}, {93}), false},
        {"a huge id is only a number", {2, 8, 0, 1, 0xFF, 0xFF, 0xFF, 0xFF, 0x0F, 2}, false},
        {"width above 128", {1, 129, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}, true},
        {"a type that does not exist", twoSchemas({93}, {94}), true},
        {"fewer schemas than it says", {3, 8, 0, 1, 1, 2}, true},
        {"more schemas than there is memory", {0xFF, 0xFF, 0xFF, 0xFF, 0x0F, 8, 0, 1, 1, 2}, true},
    };
    for (auto& c : cases)
    {
        Client client(ReplicatedBattleTypes());
        if (c.IsRefused)
            EXPECT_THROW(client.ReadSchemas(c.Block), Error) << c.Fault;
        else
            EXPECT_NO_THROW(client.ReadSchemas(c.Block)) << c.Fault;
        EXPECT_EQ(client.Schemas.SchemaCount(), c.IsRefused ? 0u : 2u) << c.Fault;
    }
}
