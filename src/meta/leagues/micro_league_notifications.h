#pragma once

#include "meta/i_meta_host.h"
#include "meta/notifications/i_notification_manager.h"
#include "telemetry/client/micro_league_state.h"

namespace Mechanic::MicroLeague
{

// Reminds the player of a running micro-league: of its end, lost places and a win. The host outlives it.
class MicroLeagueNotifications
{
public:
    using State = Meta::States::MicroLeagueState;

    explicit MicroLeagueNotifications(Meta::IMetaHost& host) : _host(host) {}

    // plans them all anew
    void OnStateChanged(const State& state) const;

private:
    void Reschedule(const State& state) const;
    void RescheduleWithStages(const State& state) const;
    void Plan(App::Notifications::NotificationGroupEnum group, const App::Notifications::NotificationGroup& config,
              std::optional<Lib::Engine::DateTime> timeUtc) const;

    Meta::IMetaHost& _host;
};

}
