#include "meta/leagues/micro_league_notifications.h"

#include "config/game_config/game_config.h"
#include "meta/leagues/micro_league_timeline.h"
#include "meta/notifications/i_notification_manager.h"

namespace Mechanic::MicroLeague
{

using Lib::Engine::DateTime;
using Meta::States::MicroLeagueState;
using Group = App::Notifications::NotificationGroupEnum;

namespace
{

// The time that a group is about. None removes it.
using Moment = std::optional<DateTime>;

Moment If(bool isDue, DateTime time) { return isDue ? Moment(time) : std::nullopt; }

class MicroLeagueNotifications
{
public:
    MicroLeagueNotifications(const MicroLeagueState& state, App::Notifications::INotificationManager& manager)
        : _state(state),
          _manager(manager)
    {}

    void RescheduleEnd() const { Plan(Group::MicroLeagueSeasonEnd, _settings.SeasonEndGroup, _state.EndTimeUtc); }

    void Reschedule() const
    {
        const MicroLeagueTimeline timeline(_state);
        auto lossOf = [&](std::int32_t place) {
            const auto time = timeline.GetProjectedPlaceLostTime(place);
            return If(time != TimeSpan(), _state.StartTimeUtc + time);
        };
        Plan(Group::MicroLeagueLostTop1, _settings.LostTop1, lossOf(1));
        Plan(Group::MicroLeagueLostTop3, _settings.LostTop3, lossOf(3));
        Plan(Group::MicroLeagueWon, _settings.Won, If(timeline.IsProjectedToWin(), _state.EndTimeUtc));
    }

    void RescheduleWithStages() const
    {
        auto& told = _state.ServerNotificationToUtcTime;
        auto timeOf = [&](Group group) { return told.Contains(group) ? Moment(told.At(group)) : std::nullopt; };
        Plan(Group::MicroLeagueLostTop1, _settings.LostTop1, timeOf(Group::MicroLeagueLostTop1));
        Plan(Group::MicroLeagueLostTop3, _settings.LostTop3, timeOf(Group::MicroLeagueLostTop3));
        Plan(Group::MicroLeagueWon, _settings.Won, If(told.IsEmpty() && _state.GetPlace() == 1, _state.EndTimeUtc));

        // from the lowest stage nobody can fall
        const auto tomorrowEvening = (DateTime::Now().Date() + TimeSpan::FromHours(24 + 20)).ToUtc();
        const bool canFall =
            !Meta::CurrentConfig().MicroLeagueWithStagesConfig->IsLowestStage(_state.CurrentMicroLeagueWithStage);
        Plan(Group::MicroLeagueBattleMore, _settings.BattleMore,
             If(canFall && tomorrowEvening < _state.EndTimeUtc, tomorrowEvening));
    }

private:
    void Plan(Group group, const App::Notifications::NotificationGroup& config, Moment timeUtc) const
    {
        if (timeUtc)
            RescheduleGroup(_manager, group, config, timeUtc->ToLocal());
        else
            _manager.RemoveByGroup(group);
    }

    const MicroLeagueState& _state;
    App::Notifications::INotificationManager& _manager;
    const Meta::Configs::NotificationConfig::MicroLeagueNotificationSettings& _settings =
        Meta::CurrentConfig().Notifications->MicroLeagues;
};

}

void RescheduleMicroLeagueNotifications(const MicroLeagueState& state, Meta::IMetaHost& host)
{
    if (!state.IsInitiated || !state.Exists || !state.IsActive() || state.Competitors.empty())
    {
        for (auto group : App::Notifications::GetAllMicroLeagueNotifications())
            host.Notifications().RemoveByGroup(group);
        return;
    }

    const MicroLeagueNotifications notifications(state, host.Notifications());
    notifications.RescheduleEnd();
    if (host.Features().MicroLeagueWithStagesEnabled())
        notifications.RescheduleWithStages();
    else
        notifications.Reschedule();
}

}
