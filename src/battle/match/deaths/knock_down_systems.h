#pragma once

#include "battle/foundation/replication/consumers_holder.h"
#include "battle/foundation/world/system_groups.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_schedule.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Events::Impl::Server
{
class EventComponentSystem;
}

namespace Mechanic::Battle::Impl::Server::Loot
{
class LootPositionSetter;
}

// What teams have in place of DeathTriggerSystem: a fighter without health lies on the ground until a teammate raises
// him, or nobody is left who could. Each of the four systems sees what those before it did in the same tick.
namespace Mechanic::Battle::Impl::Shared::System
{

class LootSpawnSystem;
class SpatialBucketSystem;

// Knocks down whoever would die in a match without teams, monsters and chests too.
class KnockDownSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _standing;
    ECS::Query _justKnockedDown;
};

// A fighter who falls loses his ring, the weapon in his hand and his wings.
class KnockDownDropSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>().After<KnockDownSystem>(); }

    KnockDownDropSystem(const Server::Loot::LootPositionSetter& lootPositionSetter,
                        Server::IConsumersHolder& consumersHolder)
        : _lootPositionSetter(lootPositionSetter),
          _consumersHolder(consumersHolder)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const Server::Loot::LootPositionSetter& _lootPositionSetter;
    Server::IConsumersHolder& _consumersHolder;
    LootSpawnSystem* _lootSpawnSystem = nullptr;
    ECS::Query _fallen;
};

// Raises a fighter with a fifth of his health when, for long enough, some teammate has stood beside him.
class KnockDownRaiseSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>().After<KnockDownDropSystem>(); }

    KnockDownRaiseSystem();

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // Entity::Null for nobody
    Entity FindRaiser(Entity fallen);
    void Raise(Entity fallen);
    void FinishAttempt(Entity fallen, bool isSuccessful, float duration);

    float _raiseRadius;
    float _raiseCountdownLength;
    SpatialBucketSystem* _spatialBucketSystem = nullptr;
    ECS::Query _fallen;
    ECS::Query _raisers;
    ECS::Query _finishedAttempts;
    // of one search, kept for its memory
    std::vector<Entity> _near;
};

// Lets the fallen die whom nobody will raise.
class KnockDownDeathTriggerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>().After<KnockDownRaiseSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool IsLost(Entity fallen, std::int32_t team, Vector2 position);

    Events::Impl::Server::EventComponentSystem* _eventGenerator = nullptr;
    ECS::Query _standing;
    ECS::Query _fallen;
};

}
