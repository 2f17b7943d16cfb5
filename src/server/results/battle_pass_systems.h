#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_group.h"
#include "engine/ecs/system_schedule.h"

namespace Mechanic::Battle::Impl::Server
{
class BattlePassEventManager;
class HumanPlayerGuidExtractor;
}

namespace Mechanic::Battle::Impl::Shared::System
{

// Counts for the battle pass what humans kill, themselves or by the creatures that fight for them.
class BattlePassDeathEventHandlingSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::LateSimulationSystemGroup>().Always(); }

    BattlePassDeathEventHandlingSystem(Server::BattlePassEventManager& events,
                                       const Server::HumanPlayerGuidExtractor& humans)
        : _events(events),
          _humans(humans)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using Guid = Lib::Engine::Guid;

    void HandleDeath(Entity victim);
    void CountFrag(const Guid& killer);
    void CountMonster(const Guid& killer, Entity monster);

    Server::BattlePassEventManager& _events;
    const Server::HumanPlayerGuidExtractor& _humans;
    ECS::Query _deaths;
    float _timeSinceStartInMinutes = 0;
    Lib::Engine::Map<Guid, std::int32_t> _playerFrags;
};

// Counts for the battle pass the attacks that humans dodge.
class BattlePassMissEventHandlingSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::LateSimulationSystemGroup>().Always(); }

    BattlePassMissEventHandlingSystem(Server::BattlePassEventManager& events,
                                      const Server::HumanPlayerGuidExtractor& humans)
        : _events(events),
          _humans(humans)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Server::BattlePassEventManager& _events;
    const Server::HumanPlayerGuidExtractor& _humans;
    ECS::Query _misses;
};

}
