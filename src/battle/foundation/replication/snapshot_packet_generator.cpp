#include "battle/foundation/replication/snapshot_packet_generator.h"

#include "battle/foundation/replication/player_battle_handler.h"
#include "battle/foundation/replication/schema_generator.h"
#include "battle/foundation/replication/schema_serializer.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/format.h"

#include <algorithm>
#include <limits>

namespace Lib::Engine::ECS::Serialization
{

using Mechanic::Battle::IPlayerBattleHandler;

namespace
{

// as many as the count in a packet can say
constexpr int MaxRecordsInPacket = std::numeric_limits<std::uint8_t>::max();

}

SnapshotPacketGenerator::SnapshotPacketGenerator(const EntityManager& entities, SchemaGenerator& schemas,
                                                 SchemaSerializer& serializer)
    : _entities(entities),
      _schemaGenerator(schemas),
      _schemaSerializer(serializer)
{
    _serializedEntities.Schemas.Reserve(MAX_ENTITIES_TO_SYNC);
    _serializedEntitiesEverySnapshot.Schemas.Reserve(MAX_ENTITIES_EVERY_SNAPSHOT_TO_SYNC);
    _serializedImportantEvents.Schemas.Reserve(MAX_IMPORTANT_EVENTS_TO_SYNC);
    _serializedReliableEvents.Schemas.Reserve(MAX_RELIABLE_EVENTS_TO_SYNC);
}

void SnapshotPacketGenerator::AddEntityWithEverySnapshotPacket(Entity entity)
{
    Add(_serializedEntitiesEverySnapshot, entity, nullptr);
}

void SnapshotPacketGenerator::AddEntity(Entity entity) { Add(_serializedEntities, entity, nullptr); }

void SnapshotPacketGenerator::AddEntity(Entity entity, const ComponentTypePredicate& predicate)
{
    Add(_serializedEntities, entity, &predicate);
}

void SnapshotPacketGenerator::AddImportantEvent(Entity entity) { Add(_serializedImportantEvents, entity, nullptr); }
void SnapshotPacketGenerator::AddReliableEvent(Entity entity) { Add(_serializedReliableEvents, entity, nullptr); }

void SnapshotPacketGenerator::Add(Records& records, Entity entity, const ComponentTypePredicate* predicate)
{
    if (records.Schemas.Contains(entity))
        return;
    records.Schemas.Add(entity, predicate ? _schemaGenerator.GetSchemaId(entity, *predicate)
                                          : _schemaGenerator.GetSchemaId(entity));
}

void SnapshotPacketGenerator::SendSchemasAndSnapshot(IPlayerBattleHandler& consumer, std::int32_t frame)
{
    while (auto schemas = TakeNewSchemas(consumer))
        consumer.HandleNewSchemas(std::move(*schemas));
    while (auto snapshot = TryTakeSnapshot())
        consumer.HandleSnapshot(std::move(*snapshot), frame);
}

std::optional<SnapshotPacketGenerator::Packet>
SnapshotPacketGenerator::TakeNewSchemas(const IPlayerBattleHandler& consumer)
{
    auto& firstUnknown = _consumerToFirstUnknownSchemaId[consumer.Number()];
    if (firstUnknown == _schemaGenerator.SchemaCount())
        return {};
    firstUnknown = _schemaSerializer.SerializeSchemas(firstUnknown);
    return _schemaSerializer.Finish();
}

std::optional<SnapshotPacketGenerator::Packet> SnapshotPacketGenerator::TryTakeSnapshot()
{
    return TakePacket({&_serializedEntitiesEverySnapshot, &_serializedEntities}, true);
}

std::optional<SnapshotPacketGenerator::Packet> SnapshotPacketGenerator::MakeImportantEventsPacket()
{
    if (_serializedImportantEvents.IsEmpty())
        return {};
    _schemaSerializer.SerializeImportantEventsHeader();
    auto packet = TakePacket({&_serializedImportantEvents}, true);
    _serializedImportantEvents.Clear();
    return packet;
}

std::optional<SnapshotPacketGenerator::Packet> SnapshotPacketGenerator::MakeReliableEventsPacket()
{
    return TakePacket({&_serializedReliableEvents}, false);
}

std::optional<SnapshotPacketGenerator::Packet>
SnapshotPacketGenerator::TakePacket(std::initializer_list<Records*> records, bool isUnreliable)
{
    if (std::ranges::all_of(records, &Records::IsEmpty))
        return {};

    _schemaSerializer.SerializeHotSchemas();
    auto countPosition = _schemaSerializer.SerializeEntitiesHeader(0);

    int count = 0;
    for (auto* part : records)
    {
        count = SerializeEntities(*part, count, isUnreliable);
        if (!part->IsEmpty())
            break;
    }

    if (count == 0)
    {
        _schemaSerializer.ShrinkPayload(0);
        return {};
    }
    _schemaSerializer.AmendByte(countPosition, static_cast<std::uint8_t>(count));
    return _schemaSerializer.Finish();
}

// Goes on until the packet is full, and returns how many records it has then.
int SnapshotPacketGenerator::SerializeEntities(Records& records, int count, bool isUnreliable)
{
    for (; !records.IsEmpty() && count < MaxRecordsInPacket; ++records.Written)
    {
        auto& record = records.Schemas.EntryAt(records.Written);
        if (TrySerialize(record, isUnreliable))
        {
            ++count;
            continue;
        }
        // it may fit into the next packet, but none has more room than an empty one
        if (count > 0)
            break;
        ReportTooBig(record.Value);
    }
    return count;
}

bool SnapshotPacketGenerator::TrySerialize(const Map<Entity, std::uint32_t>::Entry& record, bool isUnreliable)
{
    auto length = _schemaSerializer.GetPayloadLength();
    try
    {
        _schemaSerializer.SerializeEntity(_entities, record.Key, record.Value);
        if (!isUnreliable || _schemaSerializer.GetPayloadLength() <= MaxUnreliablePayloadSize)
            return true;
    }
    catch (const OutOfRangeError&)
    {
        // the stream is full
    }
    _schemaSerializer.ShrinkPayload(length);
    return false;
}

void SnapshotPacketGenerator::ReportTooBig(std::uint32_t schemaId)
{
    if (_isTooBigReported)
        return;
    _isTooBigReported = true;
    Logging::DebugLogger::LogError(
        "SnapshotPacketGenerator",
        Format("An entity is too big for a packet and is not sent: {0}",
               _schemaGenerator.SchemaToString(_schemaGenerator.TryGetSchema(schemaId)->Mask)));
}

void SnapshotPacketGenerator::ResetConsumer(const IPlayerBattleHandler& consumer)
{
    _consumerToFirstUnknownSchemaId[consumer.Number()] = 0;
}

void SnapshotPacketGenerator::Clear()
{
    _serializedEntities.Clear();
    _serializedEntitiesEverySnapshot.Clear();
    _serializedImportantEvents.Clear();
    _serializedReliableEvents.Clear();
    _schemaSerializer.ShrinkPayload(0);
}

void SnapshotPacketGenerator::Records::Clear()
{
    Schemas.Clear();
    Written = 0;
}

}
