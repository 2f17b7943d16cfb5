#pragma once

#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/match/loot/loot_spawn_data.h"
#include "config/forward.h"
#include "engine/ecs/entity_manager.h"
#include "engine/ecs/system.h"
#include "engine/ecs/system_schedule.h"

#include <map>
#include <span>
#include <unordered_map>
#include <vector>

namespace Mechanic::Battle::Events::Impl::Server
{
class EventComponentSystem;
}

namespace Mechanic::Battle::Impl::Server::Loot
{
struct DroppedItem;
class LootPositionSetter;
class LootRegistry;
}

namespace Mechanic::Battle::Impl::Shared::System
{

class LootDropSystem;
class LootExchangeSystem;

// Every drop goes through here. It is announced to the clients at once, flies for a while, and only then exists.
class LootSpawnSystem final : public ECS::System
{
public:
    using LootId = ResourceId<Configs::LootConfig>;

    static void Declare(ECS::SystemSchedule& runs) { runs.After<LootDropSystem, LootExchangeSystem>(); }

    LootSpawnSystem(Server::Loot::LootRegistry& lootRegistry, Component::IdentityFabric& identityFabric)
        : _lootRegistry(lootRegistry),
          _identityFabric(identityFabric)
    {}

    // how loot names the actor who dropped it
    static Component::Loot::LootOriginComponent OriginOf(const ECS::EntityManager& entities, Entity actor);

    // The flight starts at the spawner; with `addConfigDelay` only after the LootDelay of its origin.
    void SpawnLoot(const Server::Loot::LootSpawnData& drop, Entity spawner, bool addConfigDelay);

    // What a fighter has taken off falls down beside him.
    void DropItem(Entity fighter, const Server::Loot::DroppedItem& item,
                  const Server::Loot::LootPositionSetter& positions);

    // All that an actor has dropped so far, in order. Valid until the next drop.
    std::span<const LootId> GetLootByOrigin(Component::Identity originIdentity) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Server::Loot::LootRegistry& _lootRegistry;
    Component::IdentityFabric& _identityFabric;
    Events::Impl::Server::EventComponentSystem* _events = nullptr;

    // by the time of landing; equal times keep the order of their drops
    std::multimap<double, Server::Loot::LootSpawnData> _timers;
    std::unordered_map<Component::Identity, std::vector<LootId>> _originToLootId;
};

}
