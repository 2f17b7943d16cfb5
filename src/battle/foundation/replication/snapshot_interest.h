#pragma once

#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/replication/component_type_predicate.h"
#include "engine/ecs/query.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// What a snapshot is gathered from.
struct SnapshotQueries
{
    explicit SnapshotQueries(ECS::EntityManager& entities);

    // searched around a point
    ECS::Query Players;
    ECS::Query MinimapActors;
    ECS::Query Monsters;
    ECS::Query Loot;
    ECS::Query Spoilers;
    ECS::Query LoopingFeedback;
    ECS::Query OneShotFeedback;
    ECS::Query StatusFeedback;
    ECS::Query AlwaysVisibleMinimapActors;
    ECS::Query Portals;
    ECS::Query AudioEffects;
    ECS::Query Team;
    ECS::Query CaptureTargets;

    ECS::Query DeathZones;

    ECS::Query EventsForAll;
    ECS::Query PositionedEvents;
    ECS::Query PersonalEvents;
};

// Which components are worth sending of whom. Less of what is far away or not one's own.
struct ComponentSelections
{
    explicit ComponentSelections(const ECS::Serialization::ReplicatedTypes& types);

    ECS::Serialization::ComponentTypePredicate CaptureTarget;
    ECS::Serialization::ComponentTypePredicate Players;
    ECS::Serialization::ComponentTypePredicate LootAndMobs;
    ECS::Serialization::ComponentTypePredicate MinimapActor;
};

struct InterestRadii
{
    // what an effect may reach beyond its own place
    static constexpr float MAX_FEEDBACK_AREA_RADIUS = 8;
    static constexpr float MAX_SPOILER_AREA_RADIUS = 8;
    static constexpr float MAX_LOOPING_FEEDBACK_AREA_RADIUS = 4;

    explicit InterestRadii(const SharedGlobalSettings& settings)
        : Small(settings.InterestRadius),
          Big(settings.MinimapInterestRadius),
          Max(settings.MaxRadius()),
          Spoiler(Small + MAX_SPOILER_AREA_RADIUS),
          LoopingFeedback(Small + MAX_LOOPING_FEEDBACK_AREA_RADIUS)
    {}

    float Small;
    float Big;
    float Max;
    float Spoiler;
    float LoopingFeedback;
};

}
