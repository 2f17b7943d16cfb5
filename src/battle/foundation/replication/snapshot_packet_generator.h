#pragma once

#include "battle/foundation/replication/component_type_predicate.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/entity.h"

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle
{

class IPlayerBattleHandler;

}

namespace Lib::Engine::ECS::Serialization
{

class SchemaGenerator;
class SchemaSerializer;

// Cuts what one consumer may know in one tick into packets: gather with the Add functions, take the packets,
// then Clear for the next consumer.
//
// - Snapshots and important events never exceed 488 bytes, headers included, so that each travels in one
//   datagram. Reliable events fill the serializer's stream.
// - A record that would cross the limit, or be the 256th, is cut off again and opens the next packet. One that
//   is too big for any packet is dropped, and the first of them logged.
// - Equal ticks give equal bytes: entities keep the order in which they were added.
class SnapshotPacketGenerator
{
public:
    using Packet = std::vector<std::uint8_t>;

    // the smallest datagram that every network carries, less a GUID and a number in front of the payload
    static constexpr std::uint32_t MaxUnreliablePayloadSize = 508 - 16 - 4;

    static constexpr std::size_t MAX_ENTITIES_TO_SYNC = 500;
    static constexpr std::size_t MAX_ENTITIES_EVERY_SNAPSHOT_TO_SYNC = 10;
    static constexpr std::size_t MAX_IMPORTANT_EVENTS_TO_SYNC = 100;
    static constexpr std::size_t MAX_RELIABLE_EVENTS_TO_SYNC = 500;

    SnapshotPacketGenerator(const EntityManager& entities, SchemaGenerator& schemas, SchemaSerializer& serializer);

    // An entity that was added before keeps its first selection of components. Those of every snapshot lead
    // the first packet.
    void AddEntityWithEverySnapshotPacket(Entity entity);
    void AddEntity(Entity entity);
    void AddEntity(Entity entity, const ComponentTypePredicate& predicate);
    void AddImportantEvent(Entity entity);
    void AddReliableEvent(Entity entity);

    void SendSchemasAndSnapshot(Mechanic::Battle::IPlayerBattleHandler& consumer, std::int32_t frame);

    // Each gives nothing when there is nothing left to tell. Important events that find no room in their one
    // packet stay unsent; of the others, call until nothing comes.
    std::optional<Packet> TakeNewSchemas(const Mechanic::Battle::IPlayerBattleHandler& consumer);
    std::optional<Packet> TryTakeSnapshot();
    std::optional<Packet> MakeImportantEventsPacket();
    std::optional<Packet> MakeReliableEventsPacket();

    // The consumer gets all schemas again.
    void ResetConsumer(const Mechanic::Battle::IPlayerBattleHandler& consumer);

    // Also after an error in a consumer's turn, which may have left half a packet.
    void Clear();

private:
    // Entities with their schemas; those before Written are in a packet.
    struct Records
    {
        Map<Entity, std::uint32_t> Schemas;
        std::size_t Written = 0;

        bool IsEmpty() const { return Written == Schemas.Count(); }
        void Clear();
    };

    void Add(Records& records, Entity entity, const ComponentTypePredicate* predicate);

    // Each packet's records follow the hot schemas and their count.
    std::optional<Packet> TakePacket(std::initializer_list<Records*> records, bool isUnreliable);
    int SerializeEntities(Records& records, int count, bool isUnreliable);
    bool TrySerialize(const Map<Entity, std::uint32_t>::Entry& record, bool isUnreliable);
    void ReportTooBig(std::uint32_t schemaId);

    const EntityManager& _entities;
    SchemaGenerator& _schemaGenerator;
    SchemaSerializer& _schemaSerializer;

    Records _serializedEntities;
    Records _serializedEntitiesEverySnapshot;
    Records _serializedImportantEvents;
    Records _serializedReliableEvents;

    // by the numbers of handlers
    std::unordered_map<std::uint64_t, std::uint32_t> _consumerToFirstUnknownSchemaId;
    bool _isTooBigReported = false;
};

}
