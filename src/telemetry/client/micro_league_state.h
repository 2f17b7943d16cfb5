#pragma once

#include "config/meta/micro_league_with_stages_config.h"
#include "config/meta/notification_group.h"
#include "engine/base/date_time.h"
#include "engine/base/ordered_map.h"

#include <algorithm>
#include <string>
#include <vector>

namespace App::Client::Meta::States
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

        // puts the player above his equals
        float PointsForOrdering() const { return float(PointsFromStartOfMicroLeague()) + (IsCurrentPlayer ? 0.5f : 0); }
    };

    Lib::Engine::DateTime StartTimeUtc;
    Lib::Engine::DateTime EndTimeUtc;
    std::vector<Player> Competitors;
    std::int32_t CurrentPoints = 0;
    std::int32_t StartPoints = 0;
    std::string Name;
    bool IsRewardTaken = false;
    bool IsInitiated = false; // the server has answered
    bool Exists = false;
    Mechanic::MicroLeague::MicroLeagueWithStage CurrentMicroLeagueWithStage;
    Mechanic::MicroLeague::MicroLeagueWithStage NextMicroLeagueWithStage;
    Mechanic::Battle::Impl::Shared::Configs::CrateConfig* Reward = nullptr;
    Lib::Engine::Map<Notifications::NotificationGroupEnum, Lib::Engine::DateTime> ServerNotificationToUtcTime;

    bool IsActive() const
    {
        const auto now = Lib::Engine::DateTime::UtcNow();
        return StartTimeUtc <= now && now <= EndTimeUtc;
    }

    Lib::Engine::TimeSpan TimeFromMicroLeagueStart() const { return Lib::Engine::DateTime::UtcNow() - StartTimeUtc; }

    // The first is 1. Ties go to the player.
    std::int32_t GetPlace() const
    {
        auto isAhead = [&](const Player& rival) {
            return rival.PointsFromStartOfMicroLeague() > CurrentPoints - StartPoints;
        };
        return 1 + static_cast<std::int32_t>(std::ranges::count_if(Competitors, isAhead));
    }

    // the competitors, and last the player under the name of his profile
    std::vector<Player> AllPlayers(std::string playerName) const
    {
        auto players = Competitors;
        players.push_back({std::move(playerName), CurrentPoints - StartPoints, true, 0});
        return players;
    }
};

}
