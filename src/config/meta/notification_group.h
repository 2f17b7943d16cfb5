#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace App::Notifications
{

// What a notification is about. The device and telemetry know a group by its text.
enum class NotificationGroupEnum : std::int32_t
{
    DataDownloaded = 1,
    FirstRun = 10,
    BattlePassSeasonStart = 20,
    BattlePassSeasonEnd = 30,
    BattlePassUnclaimedRewards = 40,
    BattlePassUnclaimedTasks = 50,
    BattlePassTasksUpdated = 60,
    MicroLeagueSeasonEnd = 70,
    MicroLeagueLostTop1 = 80,
    MicroLeagueLostTop3 = 90,
    MicroLeagueWon = 100,
    MicroLeagueBattleMore = 110,
};
void Describe(Lib::Engine::EnumBuilder<NotificationGroupEnum>& values);

}
