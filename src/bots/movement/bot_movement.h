#pragma once

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "engine/ecs/entity_manager.h"

#include <optional>

namespace Mechanic::Battle::Impl::Server::Visibility::BakedVisibility
{

class VisibilityGrid;

}

namespace Mechanic::Battle::Impl::Server::Bots
{

struct BotBlackboard;

// Turns one bot's movement mode, for one tick, into the point that auto-navigation walks to.
//
// - A point stays until it is reached, the zone has taken it, or the mode's own rule wants another.
// - New points are drawn at random, on free ground. After ten tries the old one stays.
// - Who wants to walk and doesn't get on, beside a wall, goes elsewhere for two seconds.
struct BotMovement
{
    static constexpr float EPS = 0.01f;
    static constexpr int MAX_RANDOM_POSITION_GENERATION_TRIES = 10;
    static constexpr float CLOSE_RANGE_ABILITIES_DISTANCE = 3;
    static constexpr float CIRCLE_PART_DEGREES = 120;
    static constexpr float STAYING_IN_THE_SAME_POSITION_FOR_TOO_LONG_SEC = 1;
    static constexpr float MIN_DISTANCE_TO_ZONE_TO_RUN_AWAY = 50;
    static constexpr float DIRECTIONS_ARE_ALIGNED_COS = 0.75f;
    static constexpr float MINIMAL_INTERVAL_OF_DIRECTION_CHANGE_DURING_MOVING_ALONG = 3.5f;
    static constexpr float MINIMAL_INTERVAL_OF_DIRECTION_CHANGE_DURING_RUN_AWAY = 2;
    static constexpr float PLAYER_THREAT_FACTOR = 2;
    static constexpr float PLAYER_AS_CURRENT_THREAT_MAX_DISTANCE = 15;
    static constexpr float SAME_POSITION_DISTANCE = 0.01f;

    // the world
    const ECS::EntityManager& Entities;
    const Lib::Engine::Pathfinding::BakedGraphProvider& Ground;
    const Visibility::BakedVisibility::VisibilityGrid* Hideouts; // none: there are no buildings
    const Shared::Component::DeathZone::DeathZone& Zone;
    std::int32_t Walls; // their layers
    double Now;

    // the bot
    Entity Bot;
    Vector2 Place;
    const BotBlackboard& Blackboard;
    Entity MovementTarget;
    float MinAbilityRadius;
    Component::BotMovementModeData& Mode;
    Vector2& Goal;

    void Update();

private:
    bool DetectedStucking();
    bool FinishUnstucking();
    void FollowMode();

    // The modes that need more than a line.
    void MoveFrom(Vector2 threat);
    void MoveFromAllThreats();
    void MoveAlongWith(Vector2 companion);
    void RoamAround(Vector2 centre);

    bool ShouldChangeNavigationTargetPosition() const;
    Vector2 GetPositionWithConstrains(Vector2 target) const;
    Vector2 GetRandomTraversablePositionAroundTarget(Vector2 target) const;

    // The present goal when no try finds free ground.
    Vector2 GetRandomTraversablePositionInsideRadius(Vector2 centre, float radius) const;
    Vector2 GetRandomTraversablePositionInsideSafeZone() const;
    Vector2 GetRandomTraversablePositionAwayFromTarget(Vector2 botToTargetDirection) const;
    // none: the zone is too near there
    std::optional<Vector2> GetRandomTraversablePositionAwayFromTargetInDirection(Vector2 direction) const;
};

}
