#pragma once

#include "battle/foundation/model/i_battle_finish_handler.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "battle/match/deaths/death_notification_timer.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/system_group.h"
#include "engine/ecs/system_schedule.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Mechanic::Battle::Model
{
class IBattleParams;
}

namespace Mechanic::Battle::Impl::Shared::System
{

class PlayerDeathEventListenerSystem;

// Gives places to teams.
//
// - Nothing is reported for a dead fighter while somebody of his team lives. Then all share one place.
// - The last team wins, with its dead. A winner's later death changes nothing.
// - Everybody in the battle's parameters counts as alive, also before he has a fighter.
class PlayerTeamDeathHandlerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::LateSimulationSystemGroup>().After<PlayerDeathEventListenerSystem>();
    }

    PlayerTeamDeathHandlerSystem(Server::IBattleFinishHandler& battleFinishHandler,
                                 const Server::IConsumersHolder& consumersHolder,
                                 const Model::IBattleParams& battleParams)
        : _battleFinishHandler(battleFinishHandler),
          _consumersHolder(consumersHolder),
          _battleParams(battleParams)
    {}

protected:
    void OnUpdate() override;

private:
    using Death = Server::Component::DeathNotificationTimer;

    struct PlayerEntry
    {
        Lib::Engine::Guid PlayerId;
        // none while he counts as alive
        std::optional<Death> DeathDetails;
    };
    using Team = std::vector<PlayerEntry>;

    static bool IsAlive(const Team& team);

    void ActualizeTeams();
    void Enrol(const Lib::Engine::Guid& playerId, std::int32_t teamId);
    void HandlePlayerDeath(const Death& death);
    std::int32_t AliveTeamsRemain() const;
    void NotifyDeathsForTeamMembers(const Team& team);
    void CheckIfThereIsAWinnerTeam();
    void NotifyPlayerWin(std::uint32_t identity);

    Server::IBattleFinishHandler& _battleFinishHandler;
    const Server::IConsumersHolder& _consumersHolder;
    const Model::IBattleParams& _battleParams;

    Lib::Engine::Map<std::int32_t, Team> _playerEntries;
    // how many the parameters named at the last look
    std::size_t _participantCount = 0;
    std::vector<std::uint32_t> _winners;
};

}
