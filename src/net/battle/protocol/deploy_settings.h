#pragma once

#include "config/battle_rules/teammate_color.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Mechanic::Deploy::Model
{

// A place where a player may enter the battle.
struct StartPositionInfo
{
    std::int32_t Id = 0;
    std::string Name;
    Lib::Engine::Vector2 Coords{};
    // how many have chosen it
    std::int32_t PlayersDeployed = 0;

    static void Describe(Lib::Engine::TypeBuilder<StartPositionInfo>& type);
};

// What one player sees while he chooses his start position.
struct DeploySettings
{
    struct TeammateState
    {
        Lib::Engine::Guid Guid{};
        std::string Name;
        // the meta server's id
        std::string ClassUid;
        // -1: none yet
        std::int32_t SelectedPoint = 0;
        bool IsDeployed = false;
        App::Settings::Resource::TeammateColor Color;

        static void Describe(Lib::Engine::TypeBuilder<TeammateState>& type);
    };

    Lib::Engine::Guid PlayerGuid{};
    std::optional<Lib::Engine::Map<std::int32_t, StartPositionInfo>> StartPositionIdToInfo;
    // the player included
    std::optional<std::vector<TeammateState>> Teammates;
    float DeathZoneCurrentRadius = 0;
    float DeathZonePositionX = 0;
    float DeathZonePositionY = 0;
    // seconds
    float TimeLeftUntilAutoDeploy = 0;

    // his own entry among the teammates, or none
    const TeammateState* GetCurrentPlayer() const;

    static void Describe(Lib::Engine::TypeBuilder<DeploySettings>& type);
};

}
