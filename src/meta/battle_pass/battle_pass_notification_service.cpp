#include "meta/battle_pass/battle_pass_notification_service.h"

#include "config/game_config/game_config.h"
#include "engine_support/prefs/player_preference.h"
#include "meta/notifications/i_notification_manager.h"

namespace Mechanic::BattlePass
{

using namespace App::Notifications;
using namespace Lib::Engine;
using Group = NotificationGroupEnum;

static const Prefs::PlayerPreference<std::string> LastNotifiedSeason("BattlePassNotification#LastSeason", "");

static const auto& Settings() { return Meta::CurrentConfig().Notifications->BattlePass; }

BattlePassNotificationService::BattlePassNotificationService(const Meta::StateProperty<State>& state,
                                                             Meta::IMetaHost& host)
    : _state(state),
      _notificationManager(host.Notifications())
{
    _toDispose.Add(state.Follow({this, &BattlePassNotificationService::HandleState}));
    HandleState(state.Value());
    AddTo(_notificationManager.BeforeOutOfFocus.Add({this, &BattlePassNotificationService::OnBeforeOutOfFocus}),
          _toDispose);
}

void BattlePassNotificationService::HandleState(const std::shared_ptr<State>& state)
{
    auto* season = state->Season;
    if (!season)
        return;

    // every lap of a season that repeats has an end of its own
    const auto name = season->Repeats ? season->MetaUid + "#" + season->Start().ToText("yyyy-MM-dd") : season->MetaUid;
    if (LastNotifiedSeason.Value() == name)
        return;

    RescheduleGroup(_notificationManager, Group::BattlePassSeasonEnd, Settings().SeasonEndGroup,
                    season->End().ToLocal());
    LastNotifiedSeason.SetValue(name);
}

void BattlePassNotificationService::OnBeforeOutOfFocus()
{
    const auto state = _state.Value();
    if (state->NoSeason())
        return;

    auto remindOf = [&](std::int32_t count, Group group, const NotificationGroup& config) {
        RescheduleGroup(_notificationManager, group, config, count > 0 ? std::optional(DateTime::Now()) : std::nullopt);
    };
    remindOf(state->GetAvailableRewardCount(), Group::BattlePassUnclaimedRewards, Settings().UnclaimedRewardsGroup);
    remindOf(state->GetUnclaimedTaskCount(), Group::BattlePassUnclaimedTasks, Settings().UnclaimedTasksGroup);

    if (auto dayEnd = GetNextDayEndTimeWithinSeason(*state->Season))
        RescheduleGroup(_notificationManager, Group::BattlePassTasksUpdated, Settings().TasksUpdatedGroup, *dayEnd);
}

std::optional<DateTime> BattlePassNotificationService::GetNextDayEndTimeWithinSeason(const State::SeasonConfig& season)
{
    const auto now = DateTime::UtcNow();
    if (now > season.End())
        return std::nullopt;

    auto dayEnd = now.Date() + season.Start().TimeOfDay();
    if (dayEnd < now)
        dayEnd += TimeSpan::FromDays(1);
    return dayEnd.ToLocal();
}

}
