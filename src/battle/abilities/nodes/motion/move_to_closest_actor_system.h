#pragma once

#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class SpatialBucketSystem;

// Draws the subjects of nodes to whoever is closest to them, four times weaker at twice the distance.
class MoveToClosestActorSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<MotionSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using MoveToClosestActor = Component::Motion::Space::MoveToClosestActor;

    void Attract(Entity subject, const MoveToClosestActor& motion, Entity caster);

    ECS::Query _motions;
    ECS::Query _attractors;
    SpatialBucketSystem* _buckets = nullptr;
};

}
