#pragma once

#include "config/forward.h"
#include "config/meta/notification_group.h"
#include "engine/base/date_time.h"
#include "engine/base/ordered_map.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace App::Client::Meta
{

// The short league that the player is in. Only the points won since its start count.
struct MicroLeagueState
{
    struct Player
    {
        std::string Name;
        std::int32_t Points = 0;
        bool IsCurrentPlayer = false;
        std::int32_t StartPoints = 0;

        std::int32_t PointsFromStartOfMicroLeague() const { return Points - StartPoints; }
    };

    struct LeagueWithStage
    {
        std::string League;
        std::int32_t Stage = 0;
    };

    Lib::Engine::DateTime StartTimeUtc;
    Lib::Engine::DateTime EndTimeUtc;
    std::vector<Player> Competitors;
    std::int32_t CurrentPoints = 0;
    std::int32_t StartPoints = 0;
    std::string Name;
    bool IsRewardTaken = false;
    bool IsInitiated = false;
    bool Exists = false;
    LeagueWithStage CurrentMicroLeagueWithStage;
    LeagueWithStage NextMicroLeagueWithStage;
    Mechanic::Battle::Impl::Shared::Configs::CrateConfig* Reward = nullptr;
    Lib::Engine::Map<Notifications::NotificationGroupEnum, Lib::Engine::DateTime> ServerNotificationToUtcTime;

    // The first is 1. Ties go to the player.
    std::int32_t GetPlace() const
    {
        auto isAhead = [&](const Player& rival) {
            return rival.PointsFromStartOfMicroLeague() > CurrentPoints - StartPoints;
        };
        return 1 + static_cast<std::int32_t>(std::ranges::count_if(Competitors, isAhead));
    }
};

}
