#pragma once

#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/lifetime/timer_systems.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"
#include "engine/ecs/system_schedule.h"

#include <vector>

namespace Mechanic::Battle::Events::Impl::Server
{
class EventComponentSystem;
}

namespace Mechanic::Battle::Impl::Server::Loot
{
class LootRegistry;
}

// Fighters take what they want without being told to: after a short wait beside it, and some power-ups at once. These
// systems only ask; LootExchangeSystem decides.
namespace Mechanic::Battle::Impl::Shared::System
{

class CastingSystem;
class CooldownSystem;
class SpatialBucketSystem;

// Starts a fighter's timer for the first loot in reach that he wants, and stops it when that no longer holds. Of
// several weapons one of his class comes first.
class StartLootTimerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.Before<Timer::TimerSystemGroup>(); }

    explicit StartLootTimerSystem(const Server::Loot::LootRegistry& lootRegistry) : _lootRegistry(lootRegistry) {}

    // whether the fighter wants it
    bool IsAutoLootNeeded(const Component::Loot::LootComponent& loot, Entity player);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool MayGoOn(Entity player, Vector2 position, Entity timer);
    void Abort(Entity player, Entity timer);
    // Entity::Null for none
    Entity FindWantedLoot(Entity player, Vector2 position);
    void Start(Entity player, Entity loot);

    const Server::Loot::LootRegistry& _lootRegistry;
    CastingSystem* _casting = nullptr;
    SpatialBucketSystem* _buckets = nullptr;
    Events::Impl::Server::EventComponentSystem* _events = nullptr;
    ECS::Query _looting;
    ECS::Query _notLooting;
    ECS::Query _loot;
    // of one search, kept for its memory
    std::vector<Entity> _near;
};

// Asks for the loot of a timer that has run out.
class FinishLootTimerSystem final : public ECS::System
{
protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _finished;
};

// Asks for the power-ups in reach that act by themselves.
class InstantPowerUpsSystem final : public ECS::System
{
protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool CanPickupInstantPowerUp(const Component::Loot::LootComponent& loot, Entity player);

    CastingSystem* _casting = nullptr;
    CooldownSystem* _cooldowns = nullptr;
    SpatialBucketSystem* _buckets = nullptr;
    ECS::Query _players;
    ECS::Query _loot;
    std::vector<Entity> _near;
};

}
