/*
 * Ties each notification group to the fixed text by which it is known outside the code.
 */
#include "config/meta/notification_group.h"

#include "engine/describe/type_builder.h"

namespace App::Notifications
{

void Describe(Lib::Engine::EnumBuilder<NotificationGroupEnum>& values)
{
    // The texts can't be derived from the enumerators: MicroLeagueWon is micro_leagues_won, with a
    // plural that the name lacks. A new group therefore needs an entry with its own text here.
    values.Define(
        {VALUE(DataDownloaded, "data_downloaded"), VALUE(FirstRun, "first_run"),
         VALUE(BattlePassSeasonStart, "battle_pass_season_start"), VALUE(BattlePassSeasonEnd, "battle_pass_season_end"),
         VALUE(BattlePassUnclaimedRewards, "battle_pass_unclaimed_rewards"),
         VALUE(BattlePassUnclaimedTasks, "battle_pass_unclaimed_tasks"),
         VALUE(BattlePassTasksUpdated, "battle_pass_tasks_updated"),
         VALUE(MicroLeagueSeasonEnd, "micro_leagues_season_end"),
         VALUE(MicroLeagueLostTop1, "micro_leagues_lost_top_1"), VALUE(MicroLeagueLostTop3, "micro_leagues_lost_top_3"),
         VALUE(MicroLeagueWon, "micro_leagues_won"), VALUE(MicroLeagueBattleMore, "micro_leagues_battle_more")});
}

}
