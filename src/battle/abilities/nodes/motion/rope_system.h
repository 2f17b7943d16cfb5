#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::Component
{

namespace Effect
{

struct RopeComponent;

}

namespace Lifecycle
{

struct DeactivationTimer;

}

}

namespace Mechanic::Battle::Impl::Shared::System
{

class UpdateActualVelocitySystem;
class UpdateDesiredVelocitySystem;

// Lets ropes pull. They change where their targets want to go and are pushed, so they have a say only between the two
// systems that make a movement of it.
class RopeSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<StatsSystemGroup>().After<UpdateDesiredVelocitySystem>().Before<UpdateActualVelocitySystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Pull(const Component::Effect::RopeComponent& rope, Component::Lifecycle::DeactivationTimer& timer);
    // against the target's will
    void Drag(Entity target, Vector2 wayToOwner);
    // as far as it lets itself be drawn, but never out of the rope's reach
    void ReelIn(const Component::Effect::RopeComponent& rope, Vector2 wayToOwner);
    bool HasFallen(Entity entity);

    float _frameDuration = 0;
    float _maxPlayerSpeed = 0;
    ECS::Query _ropes;
};

}
