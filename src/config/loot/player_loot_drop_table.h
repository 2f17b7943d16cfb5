#pragma once

#include "config/ab/ab.h"
#include "config/loot/loot_drop_table.h"
#include "engine/ecs/entity.h"

#include <cstdint>
#include <vector>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A reward for killing somebody who has killed so many players himself.
struct PlayerKillsInterval
{
    std::uint8_t From = 0;
    std::uint8_t To = 0;
    AB<Configs::LootDropTable> LootDropTable;

    static void Describe(Lib::Engine::TypeBuilder<PlayerKillsInterval>& type);
};

// One draw of a dying player's drop, by the weights of what he wears and carries.
struct PlayerDropGroup
{
    std::uint32_t HeadWeight = 0;
    std::uint32_t BodyWeight = 0;
    std::uint32_t LegsWeight = 0;
    std::uint32_t WeaponWeight = 0; // of each weapon
    std::uint32_t RingWeight = 0;
    std::uint32_t WingsWeight = 0;
    std::uint32_t EmptyWeight = 0;
    std::uint32_t ConsumableWeight = 0;
    // the first that fits counts
    std::vector<PlayerKillsInterval> RewardPerVictimsKills;
    std::uint32_t RewardPerVictimKillsWeight = 0;

    static void Describe(Lib::Engine::TypeBuilder<PlayerDropGroup>& type);
};

// What a dying player drops.
class PlayerLootDropTable : public Lib::Engine::Asset
{
public:
    static constexpr int MAX_PLAYER_KILLS = 60;

    std::vector<PlayerDropGroup> DropGroups;
    AB<LootDropTable> AdditionalLoot;

    // Adds the drop to a list that the caller keeps. Takes the consumables from the player, but leaves him dressed.
    void RollPlayerDrop(Lib::Engine::ECS::EntityManager& entities, Lib::Engine::ECS::Entity player,
                        std::uint32_t category, std::vector<DropWithLevel<LootConfig>>& drop) const;

    static void Describe(Lib::Engine::TypeBuilder<PlayerLootDropTable>& type);
};

}
