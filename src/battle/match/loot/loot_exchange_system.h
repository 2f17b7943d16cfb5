#pragma once

#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "config/forward.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

namespace Mechanic::Battle::Events::Impl::Server
{
class EventComponentSystem;
}

namespace Mechanic::Battle::Impl::Server
{
class IBattlePassLootExchangeHandler;
class IBattleStatisticsEmitter;
class IConsumersHolder;
class IPlayerNotificationSender;
class StatisticsDataProvider;
}

namespace Mechanic::Battle::Impl::Server::Loot
{
class LootPositionSetter;
class LootRegistry;
}

namespace Mechanic::Battle::Impl::Shared::System
{

class CastingSystem;
class LootSpawnSystem;

// The one way to pick loot up, whoever has asked for it.
//
// - What can be worn replaces what is worn, which falls down. A consumable goes into a slot, a power-up is cast.
// - A request that fails changes nothing and tells nobody.
// - The loot is gone at once, so of several requests in one tick only one succeeds.
class LootExchangeSystem final : public ECS::System
{
public:
    // they outlive the world
    struct Services
    {
        Server::Loot::LootRegistry& Registry;
        const Server::Loot::LootPositionSetter& Positions;
        Server::IConsumersHolder& Consumers;
        Server::IPlayerNotificationSender& Notifications;
        Server::IBattleStatisticsEmitter& Statistics;
        Server::StatisticsDataProvider& StatisticsData;
        Server::IBattlePassLootExchangeHandler& BattlePass;
    };

    explicit LootExchangeSystem(const Services& services) : _services(services) {}

    static bool HasFreeSlotForConsumable(const ECS::EntityManager& entities, Entity actor,
                                         const Configs::ConsumableConfig& consumable);

    // Nobody reaches through a wall, but everybody over a fence.
    static bool IsBehindObstacle(Vector2 actor, Vector2 loot);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using Request = Events::Payload::LootExchangeEvent;
    using LootComponent = Component::Loot::LootComponent;

    void ExchangeLoot(const Request& request, Entity lootEntity);
    bool IsInReach(Entity actor, Vector2 loot);

    // These return whether the actor has taken it.
    bool Apply(const Request& request, const LootComponent& loot);
    bool ExchangeLootOfItem(const Request& request, const LootComponent& loot,
                            const Configs::AWearableItemConfig& item);
    bool AddLootOfConsumable(Entity actor, const Configs::ConsumableConfig& consumable);

    void Report(const Request& request, Entity lootEntity, const LootComponent& loot);

    const Services _services;
    float _collectingRadius = 0;
    CastingSystem* _casting = nullptr;
    LootSpawnSystem* _lootSpawnSystem = nullptr;
    Events::Impl::Server::EventComponentSystem* _events = nullptr;
    ECS::Query _requests;
};

}
