#pragma once

#include "battle/foundation/world/system_groups.h"

// What contacts cause in the graph of the shape.
namespace Mechanic::Battle::Impl::Shared::System
{

class EffectSystem;

// Lets shapes hit those whom they touch for the first time.
class OneShotCollisionTriggerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _hits;
    EffectSystem* _effectSystem = nullptr;
};

// Lets shapes act on others for as long as they touch them. With the shape's entity the span ends untold.
class StatusTriggerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>().Always(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _enters;
    ECS::Query _exits;
    EffectSystem* _effectSystem = nullptr;
};

}
