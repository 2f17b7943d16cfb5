#include "client/battle/intake/deserialization_system.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/lifetime/timer.h"
#include "battle/foundation/replication/schema_generator.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "core/logging/debug_logger.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Component;
using Events::Payload::AutoLootTimerEvent;
using Events::Payload::DestroyIdentityEvent;
using Lib::Engine::Streams::NativeBitInputStream;
using Shared::Component::Identity;
using Shared::Component::Snapshot::TagMainPlayer;

// What `read` answers; false with a log entry when the bytes are damaged.
template <class Read>
static bool TryRead(const Read& read)
{
    try
    {
        return read();
    }
    catch (const Lib::Engine::Error& error)
    {
        Lib::Engine::Logging::DebugLogger::LogError(
            "DeserializationSystem", Lib::Engine::Format("A damaged packet was dropped: {0}", error.what()));
        return false;
    }
}

DeserializationSystem::DeserializationSystem() = default;
DeserializationSystem::~DeserializationSystem() = default;

void DeserializationSystem::OnCreate()
{
    _schemas = std::make_unique<ECS::Serialization::SchemaGenerator>(EntityManager(), ReplicatedBattleTypes());
    _deserializer.emplace(*_schemas);

    for (auto type : ECS::Archetype::Of<Shared::Component::Timer::ServerTime, Shared::BattleRandomSeed,
                                        Shared::BattleStatus, Shared::Component::DeathZone::DeathZone, TagMainPlayer>())
        _singletons.push_back({type, MakeQuery().All<TagDataFromServer>().All({type})});

    _clientReplayTypes = ECS::Archetype::Of<TagDataFromServer, PacketFrameComponent,
                                            Shared::Component::Aiming::AutoAimRequest, TargetingSpoilerTimers>();
    _identified = MakeQuery().All<TagDataFromServer, Identity>();
}

bool DeserializationSystem::ProcessNewSchemas(std::span<const std::uint8_t> payload)
{
    return TryRead([&] {
        NativeBitInputStream stream(payload);
        _deserializer->DeserializeSchemas(stream);
        return true;
    });
}

void DeserializationSystem::AddSnapshot(Payload payload, std::int32_t frame)
{
    // an earlier packet of this frame may need its schemas
    if (!ProcessNewSchemas(payload))
        return;

    // A client that was started anew in mid-match gets snapshots before it has asked for the schemas.
    if (_schemas->TryGetSchema(0))
        _snapshots.push_back({std::move(payload), frame});
}

void DeserializationSystem::AddImportantEventsPacket(Payload payload)
{
    std::uint32_t id = 0;
    const bool isNew = TryRead([&] {
        NativeBitInputStream stream(payload);
        id = _deserializer->DeserializeImportantEventsHeader(stream);
        return std::ranges::find(_seenImportantIds, id) == _seenImportantIds.end();
    });
    if (!isNew)
        return;

    if (_seenImportantIds.size() == REMEMBERED_IMPORTANT_PACKETS)
        _seenImportantIds.erase(_seenImportantIds.begin());
    _seenImportantIds.push_back(id);
    Wait(_importantPackets, {std::move(payload), std::nullopt});
}

void DeserializationSystem::AddReliableEventsPacket(Payload payload, std::int32_t frame)
{
    Wait(_reliablePackets, {std::move(payload), frame});
}

void DeserializationSystem::Wait(std::vector<Packet>& queue, Packet packet)
{
    queue.push_back(std::move(packet));
    if (_reliablePackets.size() + _importantPackets.size() <= MOST_WAITING_EVENT_PACKETS)
        return;

    _reliablePackets.clear();
    _importantPackets.clear();
    _snapshots.clear();
    OnStalled.Raise();
}

void DeserializationSystem::OnUpdate()
{
    if (_snapshots.empty())
        return;

    _entitiesByIdentity.Clear();
    _identified.ForEach([&](Entity entity, Identity& identity) { _entitiesByIdentity.Set(identity.Value, entity); });

    bool isApplied = false;
    for (auto& snapshot : _snapshots)
        isApplied |= ProcessSerializedEntities(snapshot);
    _snapshots.clear();
    if (!isApplied)
        return;

    for (auto* queue : {&_reliablePackets, &_importantPackets})
    {
        for (auto& events : *queue)
            ProcessSerializedEntities(events);
        queue->clear();
    }
    OnSnapshotApplied.Raise();
}

bool DeserializationSystem::ProcessSerializedEntities(const Packet& packet)
{
    _added.clear();
    if (TryRead([&] { return ReadEntities(packet); }))
        return true;

    for (Entity entity : _added)
        EntityManager().DestroyEntity(entity);
    return false;
}

bool DeserializationSystem::ReadEntities(const Packet& packet)
{
    NativeBitInputStream stream(packet.Bytes);
    const std::int32_t frame = packet.Frame
                                   ? *packet.Frame
                                   : static_cast<std::int32_t>(_deserializer->DeserializeImportantEventsHeader(stream));
    _deserializer->DeserializeSchemas(stream);

    for (int left = _deserializer->DeserializeEntitiesHeader(stream); left > 0; --left)
    {
        Entity record = Entity::Null;
        if (!_deserializer->TryDeserializeEntity(EntityManager(), stream, record))
            return false;

        if (const Entity own = UpdateReplayEntity(record); own != Entity::Null)
        {
            OverrideOldEntities(own, frame);
            continue;
        }
        _added.push_back(record);
        OverrideOldEntities(record, frame);
        EntityManager().Add<TagDataFromServer>(record);
    }
    return true;
}

Entity DeserializationSystem::UpdateReplayEntity(Entity record)
{
    auto& entities = EntityManager();
    auto* identity = entities.Find<Identity>(record);
    if (!identity || !entities.Has<TagMainPlayer>(record))
        return Entity::Null;

    auto* known = _entitiesByIdentity.Find(identity->Value);
    if (!known || !entities.IsAlive(*known))
        return Entity::Null;
    const Entity own = *known;

    ECS::Archetype sent = entities.Types(record);
    sent.Remove(_clientReplayTypes);
    for (auto type : sent)
    {
        if (!entities.Has(own, type))
            entities.Add(own, type);
        entities.Copy(record, own, type);
    }

    ECS::Archetype gone = entities.Types(own);
    gone.Remove(sent);
    gone.Remove(_clientReplayTypes);
    for (auto type : gone)
        entities.Remove(own, type);

    entities.DestroyEntity(record);
    return own;
}

void DeserializationSystem::OverrideOldEntities(Entity entity, std::int32_t frame)
{
    auto& entities = EntityManager();
    auto destroyOther = [&](Entity other) {
        if (other != entity)
            entities.DestroyEntity(other);
    };

    auto* identity = entities.Find<Identity>(entity);
    if (identity)
        destroyOther(std::exchange(_entitiesByIdentity.GetOrAdd(identity->Value), entity));

    if (identity || entities.Has<DestroyIdentityEvent>(entity) || entities.Has<AutoLootTimerEvent>(entity))
        entities.Add(entity, PacketFrameComponent{frame});

    for (auto& singleton : _singletons)
        if (entities.Has(entity, singleton.Type))
            singleton.Holders.ForEach(destroyOther);
}

void DestroyDataFromServerSystem::OnCreate() { _old = MakeQuery().All<TagDataFromServer>().None<TagReplay>(); }

}
