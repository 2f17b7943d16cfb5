#pragma once

#include "core/bus/unsubscriber.h"
#include "meta/i_meta_host.h"
#include "meta/states/battle_pass_state.h"

namespace Mechanic::BattlePass
{

// Reminds the player of the season's end, of what he has not claimed, and of new tasks. State and host outlive it.
class BattlePassNotificationService final : public Lib::Engine::Receiver, public Lib::Engine::Disposable
{
public:
    using State = Meta::States::BattlePassState;

    BattlePassNotificationService(const Meta::StateProperty<State>& state, Meta::IMetaHost& host);

    void Dispose() override { _toDispose.UnsubscribeAll(); }

    // Daily tasks change at the time of day at which the season began. Local time; none after the season.
    static std::optional<Lib::Engine::DateTime> GetNextDayEndTimeWithinSeason(const State::SeasonConfig& season);

private:
    void HandleState(const std::shared_ptr<State>& state);
    void OnBeforeOutOfFocus();

    const Meta::StateProperty<State>& _state;
    App::Notifications::INotificationManager& _notificationManager;
    Lib::Basis::Unsubscriber _toDispose;
};

}
