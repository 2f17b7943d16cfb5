#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/system_group.h"

namespace Mechanic::Battle::Impl::Shared::System::Transform
{

class UpdateTransformSystem;

}

// Ends every entity with a ReferenceCounter in the tick in which no SmartReference points at it any more. Counting anew
// in each tick needs no care from those who drop references, or who are destroyed with theirs.
namespace Mechanic::Battle::Impl::Shared::System::RefCounting
{

class RefCountingGroup final : public ECS::SystemGroup
{
public:
    // ahead of the snapshots too, which follow the transforms: clients never hear of what ends here
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::LateSimulationSystemGroup>().Before<Transform::UpdateTransformSystem>();
    }
};

class ResetReferenceCount final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<RefCountingGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _counted;
};

class IncrementReferencesSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<RefCountingGroup>().After<ResetReferenceCount>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Count(Entity referred);

    ECS::Query _referring;
    ECS::Query _starting;
    ECS::Query _sleeping;
};

class DestroyUnusedReferences final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<RefCountingGroup>().After<IncrementReferencesSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _counted;
};

}
