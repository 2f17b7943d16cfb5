/*
 * Two small reports made in each update: the number of active players goes into the BattleStatus
 * singleton, and the real time since the previous update goes to telemetry.
 */
#include "server/world/report_systems.h"

#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "engine/ecs/entity_manager.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Shared::System
{

void BattleStatusUpdateSystem::OnCreate() { RequireSingleton<BattleStatus>(); }

void BattleStatusUpdateSystem::OnUpdate()
{
    EntityManager().GetSingleton<BattleStatus>().NumPlayersAlive = _playerStates.ActivePlayersCount();
}

void SimulationIntervalAnalyticsSystem::OnUpdate()
{
    double now = Lib::Engine::Clock::RealNow();
    // The first update has nothing to measure from and only stores its time. After that, times of
    // 10.00 and 10.05 seconds give 50 milliseconds.
    if (_previousTime)
        _statistics.RecordSimulationInterval(float((now - *_previousTime) * 1000));
    _previousTime = now;
}

}
