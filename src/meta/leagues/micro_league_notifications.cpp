#include "meta/leagues/micro_league_notifications.h"

#include "config/game_config/game_config.h"
#include "meta/leagues/micro_league_timeline.h"

namespace Mechanic::MicroLeague
{

using Lib::Engine::DateTime;
using Group = App::Notifications::NotificationGroupEnum;

// The time that a group is about. None removes it.
using Moment = std::optional<DateTime>;

static Moment If(bool isDue, DateTime time) { return isDue ? Moment(time) : std::nullopt; }
static const auto& Settings() { return Meta::CurrentConfig().Notifications->MicroLeagues; }

void MicroLeagueNotifications::OnStateChanged(const State& state) const
{
    if (!state.IsInitiated || !state.Exists || !state.IsActive() || state.Competitors.empty())
    {
        for (auto group : App::Notifications::GetAllMicroLeagueNotifications())
            _host.Notifications().RemoveByGroup(group);
        return;
    }

    Plan(Group::MicroLeagueSeasonEnd, Settings().SeasonEndGroup, state.EndTimeUtc);
    if (_host.Features().MicroLeagueWithStagesEnabled())
        RescheduleWithStages(state);
    else
        Reschedule(state);
}

void MicroLeagueNotifications::Reschedule(const State& state) const
{
    const MicroLeagueTimeline timeline(state);
    auto lossOf = [&](std::int32_t place) {
        const auto time = timeline.GetProjectedPlaceLostTime(place);
        return If(time != TimeSpan(), state.StartTimeUtc + time);
    };
    Plan(Group::MicroLeagueLostTop1, Settings().LostTop1, lossOf(1));
    Plan(Group::MicroLeagueLostTop3, Settings().LostTop3, lossOf(3));
    Plan(Group::MicroLeagueWon, Settings().Won, If(timeline.IsProjectedToWin(), state.EndTimeUtc));
}

void MicroLeagueNotifications::RescheduleWithStages(const State& state) const
{
    auto& told = state.ServerNotificationToUtcTime;
    auto timeOf = [&](Group group) { return told.Contains(group) ? Moment(told.At(group)) : std::nullopt; };
    Plan(Group::MicroLeagueLostTop1, Settings().LostTop1, timeOf(Group::MicroLeagueLostTop1));
    Plan(Group::MicroLeagueLostTop3, Settings().LostTop3, timeOf(Group::MicroLeagueLostTop3));
    Plan(Group::MicroLeagueWon, Settings().Won, If(told.IsEmpty() && state.GetPlace() == 1, state.EndTimeUtc));

    // from the lowest stage nobody can fall
    const auto tomorrowEvening = (DateTime::Now().Date() + TimeSpan::FromHours(24 + 20)).ToUtc();
    const bool canFall =
        !Meta::CurrentConfig().MicroLeagueWithStagesConfig->IsLowestStage(state.CurrentMicroLeagueWithStage);
    Plan(Group::MicroLeagueBattleMore, Settings().BattleMore,
         If(canFall && tomorrowEvening < state.EndTimeUtc, tomorrowEvening));
}

void MicroLeagueNotifications::Plan(Group group, const App::Notifications::NotificationGroup& config,
                                    Moment timeUtc) const
{
    RescheduleGroup(_host.Notifications(), group, config, timeUtc.transform(&DateTime::ToLocal));
}

}
