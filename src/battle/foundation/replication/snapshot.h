#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/replication/snapshot_interest.h"
#include "battle/foundation/replication/snapshot_packet_generator.h"
#include "battle/foundation/space/spatial_bucket_system.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

class TeammateSystem;

// What the snapshots of all players of a world share.
struct SnapshotSources
{
    ECS::EntityManager& Entities;
    SpatialBucketSystem& Buckets;
    TeammateSystem& Teams;
    ECS::Serialization::SnapshotPacketGenerator& Packets;

    SnapshotQueries Queries;
    ComponentSelections Selections;
    InterestRadii Radii;

    // then everybody sees all warnings on the ground
    bool ArePlayersTaggedAsBots;
    bool IsInAttackPreparation;

    // of the latest search
    std::vector<Entity> Found;
};

// Decides what one player may know in one tick, and hands it to the packet generator.
//
// - The centre is his own fighter, or the one that he watches. Who is his friend, and what is hidden from him, is
//   always asked about his own.
// - What several steps find is sent once, as the first of them wants it. So their order matters.
class Snapshot
{
public:
    // `identities` receives those of all that is sent, events aside, some of them several times.
    Snapshot(SnapshotSources& sources, Entity consumer, Entity spectated, std::vector<std::uint32_t>& identities);

    void Gather();

private:
    using Selection = ECS::Serialization::ComponentTypePredicate;

    void AddEntityWithEverySnapshotPacket(Entity entity);
    // without a selection, all components
    void AddGroupToSnapshotByRadius(const ECS::Query& group, Vector2 centre, float radius, EntityFilterTest filter,
                                    const Selection* selection);
    void AddIdentity(Entity entity);

    void AddAllEvents();
    void AddPositionedEvent(Entity event);
    void AddPersonalEvent(Entity event);
    void AddEvents(Entity event);

    bool FilterOtherActors(Entity entity) const;
    bool FilterOnlyPlayerTeammates(Entity entity) const;
    bool IsFeedbackReachable(Entity entity) const;
    bool IsStatusFeedbackVisible(Entity entity) const;
    bool IsSpoilerVisible(Entity entity) const;

    bool IsEntityVisible(Entity entity) const;
    bool IsInTheSameTeam(Entity entity) const;
    bool IsInAstralWhenConsumerInReal(Entity entity) const;

    SnapshotSources& _sources;
    ECS::EntityManager& _entities;
    const Entity _consumerEntity;
    const Vector2 _snapshotCenter;
    std::vector<std::uint32_t>& _addedIdentities;
};

}
