#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/entity_manager.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Server::Bots
{

// What the members of a team know together. It is up to a second old.
struct BotTeamBlackboard
{
    // to any member, and how near
    Entity NearestEnemyPlayer = Entity::Null;
    float NearestEnemyPlayerDistance = 0;

    Entity BossOrMiniBossLeaderAttacked = Entity::Null;
    float BossOrMiniBossLeaderAttackedTime = 0;

    // the dead count too
    std::int32_t MinTeamWeaponGrade = 0;
    std::int32_t MaxTeamWeaponGrade = 0;
    std::int32_t WeaponGradeSum = 0;
};

struct BotTeam
{
    std::int32_t TeamId = 0;

    // in the order in which they came; the dead stay
    std::vector<Entity> Players{};
    std::vector<Entity> Bots{};
    std::vector<Entity> Humans{};

    // a human while one lives; also when he is knocked down
    Entity Leader = Entity::Null;
    BotTeamBlackboard Blackboard{};
    // for good
    bool TeamWiped = false;

    bool IsBotOnly() const { return Humans.empty(); }
    bool ContainsPlayer(Entity player) const;
    void AddPlayer(const ECS::EntityManager& entities, Entity player);

    // Changes the leader where that is due.
    void Update(const ECS::EntityManager& entities);
};

}
