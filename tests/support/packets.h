/*
 * Gives tests the two ends of replication without a network between them. Server writes packets
 * from its own world and Client reads them into another, so only the bytes connect the two. A
 * client must know a schema before it meets a record of it, either from the head of the same
 * packet or from an earlier ReadSchemas. RecordSize compares two snapshots to weigh one entity,
 * and PacketReceiver sorts a player's payloads by kind.
 */
#pragma once

#include "battle/foundation/replication/player_battle_handler.h"
#include "battle/foundation/replication/replicated_types.h"
#include "battle/foundation/replication/schema_deserializer.h"
#include "battle/foundation/replication/schema_generator.h"
#include "battle/foundation/replication/schema_serializer.h"
#include "battle/foundation/replication/snapshot_packet_generator.h"
#include "engine/base/error.h"
#include "engine/ecs/entity_manager.h"

#include <vector>

namespace Lib::Engine::ECS::Serialization::Tests
{

using Packet = std::vector<std::uint8_t>;

struct Server
{
    explicit Server(const ReplicatedTypes& types) : Schemas(Entities, types) {}

    // The members below are built from the ones above them, so their order must stay.
    EntityManager Entities;
    SchemaGenerator Schemas;
    SchemaSerializer Serializer{Schemas, 8096};
    SnapshotPacketGenerator Packets{Entities, Schemas, Serializer};
};

struct Client
{
    explicit Client(const ReplicatedTypes& types) : Schemas(Entities, types) {}

    // Makes the entities of a packet of records. None when the packet is refused; an error goes through.
    std::vector<Entity> Read(const Packet& packet, bool hasPacketId = false)
    {
        // Declared outside the try block, so the handler can still undo what was made.
        std::vector<Entity> made;
        Streams::NativeBitInputStream stream(packet);
        try
        {
            // Such a packet has a header in front of its schemas. It has to be read past, or
            // everything behind it would be read from the wrong place.
            if (hasPacketId)
                Deserializer.DeserializeImportantEventsHeader(stream);
            Deserializer.DeserializeSchemas(stream);
            for (int count = Deserializer.DeserializeEntitiesHeader(stream); count > 0; --count)
            {
                Entity entity;
                // One record of an unknown schema refuses the whole packet, even if the records
                // before it were read.
                if (!Deserializer.TryDeserializeEntity(Entities, stream, entity))
                    throw FormatError("unknown schema");
                made.push_back(entity);
            }
            // Every announced record was read by now. Bytes left over mean that the writer and the
            // reader disagree about the layout.
            if (stream.Position() != packet.size())
                throw FormatError("bytes behind the last record");
        }
        catch (const Error&)
        {
            // Takes back the entities of the earlier records, so a refused packet leaves none of
            // them in the world. The bare throw then passes on the same error with its own type.
            for (auto entity : made)
                Entities.DestroyEntity(entity);
            throw;
        }
        return made;
    }

    // For packets that hold schemas alone. The deserializer keeps its state between calls, so a
    // later Read can build on them.
    void ReadSchemas(const Packet& packet)
    {
        Streams::NativeBitInputStream stream(packet);
        Deserializer.DeserializeSchemas(stream);
        if (stream.Position() != packet.size())
            throw FormatError("bytes behind the last schema");
    }

    EntityManager Entities;
    SchemaGenerator Schemas;
    SchemaDeserializer Deserializer{Schemas};
};

// What one more entity of a kind adds to a snapshot. `create` makes one in the given world.
template <class Create>
std::size_t RecordSize(const ReplicatedTypes& types, const ComponentTypePredicate& sent, const Create& create)
{
    // Holds the sizes with one and with two entities. What both snapshots share drops out of the
    // difference: 40 and 52 bytes would give 12 for a record.
    std::size_t sizes[2];
    for (int count : {1, 2})
    {
        // A new server for each count, so the second snapshot owes nothing to the first.
        Server server(types);
        for (int i = 0; i < count; ++i)
            server.Packets.AddEntity(create(server.Entities), sent);
        // Throws if there is no snapshot to take, instead of counting it as size zero.
        sizes[count - 1] = server.Packets.TryTakeSnapshot().value().size();
    }
    return sizes[1] - sizes[0];
}

// Keeps the packets of one player.
class PacketReceiver : public Mechanic::Battle::IPlayerBattleHandler
{
public:
    // One element for each call, in the order of arrival. The numbers that come with snapshots and
    // reliable events aren't kept.
    std::vector<Packet> Schemas;
    std::vector<Packet> Snapshots;
    std::vector<Packet> ImportantEvents;
    std::vector<Packet> ReliableEvents;

    void HandleSnapshot(Payload payload, std::int32_t) override { Snapshots.push_back(std::move(payload)); }
    void HandleNewSchemas(Payload payload) override { Schemas.push_back(std::move(payload)); }

    void HandleImportantEvents(Payload payload) override { ImportantEvents.push_back(std::move(payload)); }
    void HandleReliableEvents(Payload payload, std::int32_t) override { ReliableEvents.push_back(std::move(payload)); }

    // The interface demands the calls from here on; they leave no trace.
    void HandleBattleState(Mechanic::Battle::PlayerBattleState) override {}
    void HandleDeploySettings(const Mechanic::Deploy::Model::DeploySettings&) override {}
    void HandleBattleSettings(const Mechanic::Battle::Model::BattleSettings&) override {}
    void HandleInventory(const Mechanic::Battle::BattleInventoryData&) override {}
    void HandlePlayerInfoMapping(const Map<Mechanic::Battle::Impl::Shared::Component::Identity,
                                           Mechanic::Battle::Impl::Server::BattlePlayerInfo>&) override
    {}
    void HandleBattleResult(const Mechanic::Battle::Model::BattlePlayerFinishData&) override {}
    void HandleIdentityFabricEvent(std::uint32_t) override {}
    void OnReconnect() override {}
    void HandleNotification(const Api::Protocol::Message::Events::INotificationEvent&) override {}
};

}
