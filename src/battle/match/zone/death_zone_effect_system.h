#pragma once

#include "battle/foundation/world/system_groups.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_schedule.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

class DestroyCollisionEventsSystem;

// Runs the stage's effect on fighters outside the safe circle: at once, then whenever more than a second has passed.
// The effect has no caster, so a kill of the zone goes to whoever hit the victim last.
class DeathZoneEffectSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<CollisionSystemGroup>().After<DestroyCollisionEventsSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct Hit
    {
        Entity Player;
        double Time;
    };

    ECS::Query _players;
    // of the last second
    std::vector<Hit> _lastTimes;
};

}
