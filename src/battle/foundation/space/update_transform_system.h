#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/system_group.h"

namespace Mechanic::Battle::Impl::Shared::Component::Space
{

struct TransformComponent;

}

namespace Mechanic::Battle::Impl::Shared::System::Transform
{

// Late in each tick, brings every child to its place beside its parent, parents first.
//
// - Roots stay where others have put them.
// - Disabled entities rest, except parents of enabled ones, which lead on.
// - A child whose parent has vanished becomes a root where it stands.
class UpdateTransformSystem final : public ECS::System
{
public:
    // Its entity has been disabled before, so its pose may be out of date.
    struct TagWasDisabled
    {};

    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::LateSimulationSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using TransformComponent = Component::Space::TransformComponent;

    void Process(Entity entity, TransformComponent& transform);
    void ResetFlags(TransformComponent& transform);
    void ReportNaN(Entity entity, const TransformComponent& transform);

    ECS::Query _enabled;
    ECS::Query _disabled;
    ECS::Query _wereDisabled;
    bool _nanLogged = false;
};

}
