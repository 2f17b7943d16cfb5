#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/space/space_components.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_group.h"

#include <array>
#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

// Keeps the cost of a large map down: what has a sleep radius is disabled while no fighter is within it, so that other
// systems don't see it.
//
// - Bots count as fighters, dummies and the long dead don't.
// - Each tick looks at a part of the entities, chosen by identity: at a fifth of those awake and a tenth of the
//   sleeping. New ones are born asleep and looked at in the next tick.
// - Who sleeps stays where he fell asleep: wake him to move him.
class SleepSystem final : public ECS::System
{
public:
    // Its entity stands in the lists of sleepers.
    struct TagListed
    {};

    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>().Always(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    static constexpr std::uint32_t WAKEUP_FRAME_SPAN = 10;

    struct Sleeper
    {
        ECS::Entity Entity;
        Vector2 Position;
        Component::SleepRadius Radius;
    };

    void LocatePlayers();
    void UpdateLists();
    void WakeIfNear(const Sleeper& sleeper);
    bool IsAnyPlayerNear(Vector2 position, const Component::SleepRadius& radius) const;

    ECS::Query _activePlayers;
    ECS::Query _newSleepers;
    ECS::Query _woken;
    ECS::Query _awake;

    std::uint32_t _frameCount = 0;
    // by their turns, so that a tick touches no entity that sleeps on
    std::array<std::vector<Sleeper>, WAKEUP_FRAME_SPAN> _sleepers;
    // of this tick
    std::vector<Vector2> _playerPositions;
    Vector2 _lowerCorner{};
    Vector2 _upperCorner{};
};

}
