#pragma once

#include "battle/actors/chest_config.h"
#include "battle/match/loot/loot_registry.h"
#include "battle/match/spawning/a_spawn_system.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Makes monsters, and tells all players how many of each kind have come.
class MonsterSpawnSystem final : public ASpawnSystem<Configs::Actor::MonsterConfig>
{
public:
    MonsterSpawnSystem(Server::IPlayerNotificationSender& notifications, Component::IdentityFabric& identities,
                       const Configs::ScenarioConfig& scenario);

private:
    void SpawnObjects(std::span<const Point> points) override;

    Component::IdentityFabric& _identities;
};

// Makes previews, of which SpawnProcessSystem makes chests once a player is near.
class ChestSpawnSystem final : public ASpawnSystem<Configs::Actor::ChestConfig>
{
public:
    ChestSpawnSystem(Server::IPlayerNotificationSender& notifications, Component::IdentityFabric& identities,
                     const Configs::ScenarioConfig& scenario);

private:
    void SpawnObjects(std::span<const Point> points) override;

    Component::IdentityFabric& _identities;
};

// Lays loot on the ground.
class LootDropSpawnSystem final : public ASpawnSystem<Configs::LootConfig>
{
public:
    LootDropSpawnSystem(Server::IPlayerNotificationSender& notifications, Server::Loot::LootRegistry& loot,
                        Component::IdentityFabric& identities, const Configs::ScenarioConfig& scenario);

private:
    void SpawnObjects(std::span<const Point> points) override;

    Server::Loot::LootRegistry& _loot;
    Component::IdentityFabric& _identities;
};

}
