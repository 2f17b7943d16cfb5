#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class DeactivationTimerSystem;
class EffectSystem;
class NodeLifecycleSystem;

// Lets repeaters fire when it is time, and finishes them after the last shot.
class RepeaterNodeSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<EffectSystemGroup>().After<LifecycleSystem, NodeLifecycleSystem>().Before<DeactivationTimerSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Fire(Entity entity);

    ECS::Query _repeaters;
    EffectSystem* _effectSystem = nullptr;
};

}
