/*
 * Picks the deaths of fighters out of all death events and hands them on one by one. It remembers
 * nothing from tick to tick: what it learns goes out through the three interfaces it is given, and
 * into a timer for the systems that come later.
 */
#pragma once

#include "battle/foundation/model/i_battle_finish_handler.h"
#include "battle/foundation/model/i_player_notification_sender.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_group.h"
#include "engine/ecs/system_schedule.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Tells everybody who has killed a fighter, and starts the delay after which the death counts.
class PlayerDeathEventListenerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::LateSimulationSystemGroup>(); }

    // Only references are kept, so the three objects must outlive the system.
    PlayerDeathEventListenerSystem(Server::IBattleFinishHandler& deathHandler,
                                   Server::IPlayerNotificationSender& notificationSender,
                                   IPlayerStateHandler& playerStates)
        : _deathHandler(deathHandler),
          _notificationSender(notificationSender),
          _playerStates(playerStates)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void HandleDeath(Entity victim);

    Server::IBattleFinishHandler& _deathHandler;
    Server::IPlayerNotificationSender& _notificationSender;
    IPlayerStateHandler& _playerStates;
    ECS::Query _deaths;
    // Never iterated, only asked whether it contains the subject of an event.
    ECS::Query _players;
};

}
