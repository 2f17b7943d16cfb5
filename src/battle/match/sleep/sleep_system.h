#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_group.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Component
{

struct SleepRadius;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Keeps the cost of a large map down: what has a sleep radius is disabled while no fighter is within it, so that other
// systems don't see it.
//
// - Bots count as fighters, dummies and the long dead don't.
// - Each tick looks at a part of the entities, chosen by identity: at a fifth of those awake and a tenth of the
//   sleeping. New ones are born asleep and looked at in the next tick.
class SleepSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void LocatePlayers();
    void Wake(ECS::Entity entity);
    bool IsAnyPlayerNear(Vector2 position, const Component::SleepRadius& radius) const;

    ECS::Query _activePlayers;
    ECS::Query _sleeping;
    ECS::Query _awake;

    std::uint32_t _frameCount = 0;
    // of this tick
    std::vector<Vector2> _playerPositions;
    Vector2 _lowerCorner{};
    Vector2 _upperCorner{};
};

}
