#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

#include <span>
#include <vector>

// What is found out once for all bots.
namespace Mechanic::Battle::Impl::Shared::System
{

class SpatialBucketSystem;

// Lists the bosses and air drops in the safe circle.
class BotMapEntitiesSystem final : public ECS::System
{
public:
    static constexpr std::int32_t UPDATE_INTERVAL_IN_FRAMES = 10;

    struct ActorWithInfo
    {
        Entity Actor;
        // when the list was made
        Vector2 Position;
    };

    static void Declare(ECS::SystemSchedule& runs);

    std::vector<ActorWithInfo> Bosses;
    std::vector<ActorWithInfo> Airdrops;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Renew(std::vector<ActorWithInfo>& list, const ECS::Query& group);

    SpatialBucketSystem* _spatialBucketSystem = nullptr;
    ECS::Query _bossesGroup;
    ECS::Query _airdropGroup;
    std::int32_t _frameCount = 0;
    std::vector<Entity> _found;
};

// Knows in each tick which monsters chase or attack whom.
class PreyMobsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs);

    // valid until the next question
    std::span<const Entity> GetPreyingMobsOnTarget(Entity target);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct Hunt
    {
        Entity Prey;
        Entity Mob;
    };

    ECS::Query _preyingMobs;
    // A list, since there are few, and a map would allocate in each tick.
    std::vector<Hunt> _preysToMobs;
    std::vector<Entity> _answer;
};

}
