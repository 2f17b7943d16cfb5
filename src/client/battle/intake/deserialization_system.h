#pragma once

#include "battle/foundation/replication/schema_deserializer.h"
#include "client/battle/world/client_system_groups.h"
#include "engine/base/event_list.h"
#include "engine/base/ordered_map.h"

#include <memory>
#include <span>

namespace Mechanic::Battle::Impl::Client::System
{

class CreateIdentitySystem;

// Turns the packets that have come since the last frame into entities with TagDataFromServer.
//
// - Of one identity, and of each thing that a battle has once, only the newest entity stays.
// - The own fighter's entity is overwritten in place, which takes away the marks of prediction.
// - Events wait for a frame in which a snapshot is applied.
// - A packet that can't be read is logged and dropped with the entities that it has added.
class DeserializationSystem final : public ECS::System
{
public:
    using Payload = std::vector<std::uint8_t>;

    // the server repeats each packet of important events for some ticks
    static constexpr std::size_t REMEMBERED_IMPORTANT_PACKETS = 25;
    static constexpr std::size_t MOST_WAITING_EVENT_PACKETS = 4096;

    Lib::Engine::EventList<> OnSnapshotApplied;

    // No snapshot has been of use for so long that the waiting events were thrown away.
    Lib::Engine::EventList<> OnStalled;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<SynchronizationSystemGroup>().Before<CreateIdentitySystem>().Always();
    }

    DeserializationSystem();
    ~DeserializationSystem() override;

    void AddSnapshot(Payload payload, std::int32_t frame);
    void AddImportantEventsPacket(Payload payload);
    void AddReliableEventsPacket(Payload payload, std::int32_t frame);

    // at once; returns whether they could be read
    bool ProcessNewSchemas(std::span<const std::uint8_t> payload);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct Packet
    {
        Payload Bytes;
        std::optional<std::int32_t> Frame; // none: important events, which begin with their own number
    };

    void Wait(std::vector<Packet>& queue, Packet packet);
    bool ProcessSerializedEntities(const Packet& packet);
    bool ReadEntities(const Packet& packet);

    // returns the entity that now has the record's components, or Null
    Entity UpdateReplayEntity(Entity record);
    void OverrideOldEntities(Entity entity, std::int32_t frame);

    std::unique_ptr<ECS::Serialization::SchemaGenerator> _schemas;
    std::optional<ECS::Serialization::SchemaDeserializer> _deserializer;

    std::vector<Packet> _snapshots;
    std::vector<Packet> _reliablePackets;
    std::vector<Packet> _importantPackets;
    std::vector<std::uint32_t> _seenImportantIds; // the oldest first

    struct Singleton
    {
        ECS::ComponentType Type;
        ECS::Query Holders;
    };

    std::vector<Singleton> _singletons;
    ECS::Archetype _clientReplayTypes;
    ECS::Query _identified;
    Lib::Engine::Map<std::uint32_t, Entity> _entitiesByIdentity; // of this frame
    std::vector<Entity> _added;                                  // by the packet that is being read
};

// Server data lives for one frame, but for the own fighter's while he is predicted.
class DestroyDataFromServerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<SynchronizationSystemGroup>().Before<DeserializationSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override { EntityManager().DestroyEntities(_old); }

private:
    ECS::Query _old;
};

}
