#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class EffectSystem;

// Advances all timelines and ends what has reached the end of its span: without it no status ends.
class LifecycleSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().After<EffectSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _lifecycleGroup;
    ECS::Query _timelineGroup;
    ECS::Query _activatedGroup;
};

}
