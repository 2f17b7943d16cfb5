#pragma once

#include "battle/foundation/components/death_zone_components.h"
#include "bots/perception/bot_targets.h"
#include "bots/squads/bot_order.h"

#include <optional>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Server::Bots
{

struct BotTeam;

// Somebody as a bot last saw him.
struct ActorWithData
{
    Entity Actor = Entity::Null;
    float Health = 0;
    float DistanceToBot = 0;
    Vector2 Position{};

    ActorWithData() = default;
    ActorWithData(Entity actor, const ECS::EntityManager& entities, Vector2 botPosition);
};

// What a bot knows of his surroundings. It is up to ten ticks old: any entity on it may have vanished since.
struct BotBlackboard
{
    using Actor = std::optional<ActorWithData>;

    std::int32_t BotWeaponGrade = 0;
    float BotWeaponAverageDamage = 0;
    Vector2 BotPosition{};

    Actor NearestPriorityTarget;
    Actor NearestBiggestThreat;

    // by the world's clock
    double LastTimeNearestPlayerWasSeen = 0;
    // an enemy whom he sees, or has just lost sight of
    Actor NearestPlayer;
    std::vector<ActorWithData> VisiblePlayersNear;

    // any hostile actor, also a chest
    Actor NearestMob;
    // those that chase or attack him
    Actor NearestPreyingMob;
    std::vector<ActorWithData> PreyingMobs;
    Actor NearestMiniBoss;
    Actor NearestPreyingMiniBoss;
    Entity NearestBoss = Entity::Null;
    Entity NearestAirDrop = Entity::Null;

    Entity NearestBetterWeapon = Entity::Null;
    Entity NearestBetterEquipment = Entity::Null;
    Entity NearestHealConsumable = Entity::Null;
    Entity NearestMovementConsumable = Entity::Null;
    Entity NearestOtherConsumable = Entity::Null;

    Shared::Component::DeathZone::DeathZone DeathZone{};
    // positive inside the safe circle
    float DistanceToDeathZone = 0;
    // rises from stage to stage, and falls within one
    float TimePercentPassedFromBattleStart = 0;

    // ally or enemy
    Entity NearestHumanPlayer = Entity::Null;

    std::int32_t TeammatesAround = 0;
    float HealthOfTeamMatesNearby = 0;
    // none in solo battles
    const BotTeam* Team = nullptr;
    BotOrder CurrentOrder;

    Entity GetEntityByType(BotTargetType type) const;
    // none also for the types that have no such record
    const ActorWithData* GetActorWithDataByType(BotTargetType type) const;

    // `now` by the world's clock
    std::string GetDesc(ECS::EntityManager& entities, double now) const;
};

}
