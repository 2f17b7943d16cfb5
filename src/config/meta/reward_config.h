#pragma once

#include "battle/actors/monster_family.h"
#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/meta/meta_image.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Where a killer stands on the stage after a battle. Rotations are in degrees.
struct RewardKillerSettings
{
    Lib::Engine::Vector3 Position{0, 0, 0};
    Lib::Engine::Vector3 Rotation{0, 0, 0};

    static void Describe(Lib::Engine::TypeBuilder<RewardKillerSettings>& type);
};

// What players get for a battle, and how its result is staged.
class RewardConfig : public Lib::Engine::Asset
{
public:
    // Authors give the first place of each; it counts until the next one begins.
    struct PointsForPlace
    {
        std::int32_t FromPlace = 0;
        std::int32_t ToPlace = 0;
        std::int32_t Lootpoints = 0;

        static void Describe(Lib::Engine::TypeBuilder<PointsForPlace>& type);
    };

    struct LeagueReward
    {
        std::string League; // its id
        std::vector<PointsForPlace> Points;

        static void Describe(Lib::Engine::TypeBuilder<LeagueReward>& type);
    };

    struct GameModeRewards
    {
        std::int32_t SquadCapacity = 1;
        std::vector<PointsForPlace> LootpointRewards;
        std::vector<LeagueReward> LeagueRewards;

        std::string GameModeName() const;

        static void Describe(Lib::Engine::TypeBuilder<GameModeRewards>& type);
    };

    std::int32_t LootBoxCap = 500; // loot points in a day
    std::int32_t LootBoxCostInLootpoints = 100;
    float PremiumPassLootpointBonusMult = 1;
    std::vector<GameModeRewards> Rewards;

    Lib::Engine::Vector3 DeathZonePosition{0, 0, 0};
    Lib::Engine::Vector3 DeathZoneRotation{0, 0, 0};
    Template DeathZoneBlueprint;
    Lib::Engine::Vector3 PlayerPosition{0, 0, 0};
    Lib::Engine::Vector3 PlayerRotation{0, 0, 0};
    Configs::MannequinConfig* MannequinConfig = nullptr;
    Lib::Engine::Map<Actor::MonsterFamily, RewardKillerSettings> KillerSettings;
    RewardKillerSettings DefaultSettings; // of the other families

    // A squad size, league or place without an entry is an InvalidOperationError.
    std::int32_t GetLootpoints(int squadCapacity, int place) const;
    std::int32_t GetLeaguePoints(int squadCapacity, std::string_view leagueId, int place) const;

    // Each makes its model below the place, and puts the place where that model fills the stage.
    Lib::Engine::SceneNode& CreatePlayer(Lib::Engine::SceneNode& mannequinPlace, bool isMale) const;
    void CreateMonster(Lib::Engine::SceneNode& mannequinPlace, const Actor::ActorConfig& actorConfig) const;
    void CreateDeathZone(Lib::Engine::SceneNode& mannequinPlace) const;

    // Sorts the entries and lets them tile the places from 1 to 60.
    static void ValidatePoints(std::vector<PointsForPlace>& points);

    static void Describe(Lib::Engine::TypeBuilder<RewardConfig>& type);

private:
    void ValidateRewards();
};

}
