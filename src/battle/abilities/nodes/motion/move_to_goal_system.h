#pragma once

#include "battle/foundation/components/motion_components.h"
#include "engine/ecs/system.h"
#include "engine/ecs/system_group.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class EffectSystem;

// Moves the subjects of nodes to their goals, and tells the nodes of their arrival.
//
// - Who has arrived is kept at the goal until the node ends.
// - Subjects whose goal has vanished run on to where they look.
class MoveToGoalSystem final : public ECS::System
{
public:
    // On the node's entity from its first motion on. Later runs of the node keep them.
    struct MoveToPositionState
    {
        Vector2 GoalPosition;
        bool HasAlreadyReachedGoal;
    };
    struct MoveInDirectionState
    {
        // of any length
        Vector2 GoalDirection;
    };

    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using MoveToGoal = Component::Motion::Space::MoveToGoal;

    void StartMotion(Entity node, Entity subject, const MoveToGoal& motion);
    void MoveToPosition(Entity node, Entity subject, const MoveToGoal& motion, MoveToPositionState& state);
    void ReportArrival(Entity node);
    void Push(Entity subject, Vector2 velocity);

    bool CanMove(Entity subject);
    // or the middle of the map
    Vector2 PositionOf(Entity goal);

    float _frameDuration = 0;
    ECS::Query _newMotions;
    ECS::Query _positionMotions;
    ECS::Query _directionMotions;
    EffectSystem* _effectSystem = nullptr;
};

// Lets thrown objects fly on along their arcs.
class UpdateThrowTimeSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _thrown;
};

}
