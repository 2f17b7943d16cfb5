#pragma once

#include "battle/foundation/world/system_groups.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/query.h"

#include <cstdint>
#include <span>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

// Who fights together with a human. Bots are in it only when they fill up a human's team.
//
// Fighters are entered when they are first seen and stay for the whole match, dead or changed to another team.
class TeammateSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().Before<VisibilitySystemGroup>();
    }

    // The whole team, the asked one included; nobody for who has no team. Some may be gone by now.
    std::span<const Entity> GetTeammates(Entity origin);
    std::span<const Entity> GetTeammates(std::int32_t teamId) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _players;
    Lib::Engine::Map<Entity, std::int32_t> _playerToTeam;
    Lib::Engine::Map<std::int32_t, std::vector<Entity>> _teams;
};

}
