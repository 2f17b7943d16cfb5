#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/match/loot/scenario_loot_drop_manager.h"
#include "config/forward.h"
#include "config/loot/loot_drop_table.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Server::Loot
{
class LootPositionSetter;
}

// What a death leaves behind, in the tick after it.
namespace Mechanic::Battle::Impl::Shared::System
{

class LootSpawnSystem;

// Keeps the world's LootCategory at that of the zone's stage.
class UpdateLootCategorySystem final : public ECS::System
{
protected:
    void OnCreate() override;
    void OnUpdate() override;
};

// Monsters and chests drop from their tables, fighters from what they have. For the kills of humans the scenario may
// name other tables.
class LootDropSystem final : public ECS::System
{
public:
    LootDropSystem(const Server::Loot::LootPositionSetter& lootPositionSetter,
                   Server::Loot::ScenarioLootDropManager dropManager)
        : _lootPositionSetter(lootPositionSetter),
          _dropManager(std::move(dropManager))
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool IsKilledByHuman(Entity dead);
    void DropFromContainer(Entity dead, Configs::LootDropTable& table);
    void DropFromFighter(Entity dead);
    // empties _drop
    void Scatter(Entity dead);

    std::uint32_t Category();

    const Server::Loot::LootPositionSetter& _lootPositionSetter;
    Server::Loot::ScenarioLootDropManager _dropManager;
    LootSpawnSystem* _lootSpawnSystem = nullptr;
    ECS::Query _deaths;
    // of one roll, kept for its memory
    std::vector<Configs::DropWithLevel<Configs::LootConfig>> _drop;
};

// Starts the effect that an actor has for its death. It stays where the actor died.
class OnDeathEffectSystem final : public ECS::System
{
protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _deaths;
};

}
