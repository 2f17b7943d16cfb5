#pragma once

#include "config/forward.h"
#include "config/items/item_diff.h"

#include <string>
#include <vector>

// What the bus tells the feed of a battle. Keys in double braces are still to be localized.
namespace App::Client::Battle
{

struct KillMessage
{
    enum class EntityType
    {
        World = 0,
        Enemy = 1,
        Player = 2, // whom the camera follows
    };

    EntityType KillerType = EntityType::World;
    std::string KillerName;
    EntityType VictimType = EntityType::World;
    std::string VictimName;
    const Mechanic::Battle::Impl::Shared::Configs::AbilityConfig* Ability = nullptr;
};

// What picking up this loot has changed.
struct DiffMessage
{
    std::vector<App::Settings::Resource::ItemDiff> Diff;
    const Mechanic::Battle::Impl::Shared::Configs::LootConfig* LootId = nullptr;
};

struct MonsterSpawnedMessage
{
    std::string MonsterName; // a key
    std::uint32_t MonsterCount = 0;
};

struct ItemSpawnMessage
{
    std::string MessageKey;
};

struct DeathZoneMovementMessage
{};

}
