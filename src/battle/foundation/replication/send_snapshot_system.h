#pragma once

#include "battle/foundation/replication/consumers_holder.h"
#include "battle/foundation/replication/schema_generator.h"
#include "battle/foundation/replication/schema_serializer.h"
#include "battle/foundation/replication/snapshot.h"
#include "battle/foundation/space/update_transform_system.h"

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

class PlayerDeathEventListenerSystem;

// Tells each connected player at the end of every tick what he may know.
//
// - Players are served one after the other, because they share the packet generator and the events. An error in one
//   turn is logged and ends this turn only.
// - Clients forget an object when they are told that it has left their view, not when it is missing in a snapshot,
//   which may get lost.
// - All packets of one update carry the same number.
class SendSnapshotSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::LateSimulationSystemGroup>()
            .After<Transform::UpdateTransformSystem, PlayerDeathEventListenerSystem>();
    }

    // The world must have its static data already, from which the radii are taken.
    SendSnapshotSystem(Server::IConsumersHolder& consumersHolder, bool isInAttackPreparation,
                       bool arePlayersTaggedAsBots);

    // The player's client has forgotten everything: the next tick tells him all afresh.
    void Invalidate(const Lib::Engine::Guid& playerId);

    bool IsInAttackPreparation() const { return _sources->IsInAttackPreparation; }
    void SetInAttackPreparation(bool value) { _sources->IsInAttackPreparation = value; }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using Packet = ECS::Serialization::SnapshotPacketGenerator::Packet;

    struct ImportantEventsPayload
    {
        std::int32_t Frame;
        Packet Payload;
    };

    // what a client has been told
    struct ConsumerState
    {
        // in ascending order
        std::vector<std::uint32_t> IdentitiesOnClient;
        // those that are still repeated
        std::vector<ImportantEventsPayload> ImportantEventsPackets;
    };

    // everything that needs the world
    struct Replication
    {
        explicit Replication(ECS::EntityManager& entities);

        ECS::Serialization::SchemaGenerator Schemas;
        ECS::Serialization::SchemaSerializer Serializer;
        ECS::Serialization::SnapshotPacketGenerator Packets;
    };

    void ServePlayer(Entity player, IPlayerBattleHandler& consumer);
    void GatherAndSend(Entity player, IPlayerBattleHandler& consumer, ConsumerState& state);
    Entity GetSpectated(Entity player);
    void AddDestroyEvents(const ConsumerState& state);
    void SendImportantEvents(IPlayerBattleHandler& consumer, ConsumerState& state);

    Server::IConsumersHolder& _consumersHolder;
    const bool _startsInAttackPreparation;
    const bool _arePlayersTaggedAsBots;

    std::optional<Replication> _replication;
    std::optional<SnapshotSources> _sources;
    std::int32_t _lastSnapshotNum = 0;

    // by the numbers of handlers
    std::unordered_map<std::uint64_t, ConsumerState> _consumers;

    // of the running turn
    std::vector<std::uint32_t> _addedIdentities;
    std::vector<Entity> _destroyEvents;
};

}
