#pragma once

#include "battle/abilities/nodes/motion/motion_parts.h"
#include "engine/assets/ref.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Throws its target to a goal. The node's own entity carries the way along the ground, another one the arc: clients
// draw that one as high as the arc says.
//
// Derived classes tell how long the flight takes.
class AThrowPart : public MotionPart
{
public:
    ComponentInputPort<Component::Space::TransformComponent> Target;
    ComponentInputPort<Component::Space::TransformComponent> VerticalTarget;
    // from where the way is measured
    ComponentInputPort<Component::Space::TransformComponent> Start;
    ComponentInputPort<Component::Space::TransformComponent> Goal;
    DataInputPort<float> MaxDistance = 1000;
    // gravity, which makes the arc higher the longer the flight is
    DataInputPort<float> G = 9.8f;
    // the arc, from 0 to 1 in time and height
    Lib::Engine::Ref<Lib::Engine::CurveConfig> ThrowAnimationCurve;

    void Init(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<AThrowPart>& type);

protected:
    struct Flight
    {
        float Seconds;
        float Speed;
    };

    // The distance is 0 when one of the ends is gone.
    virtual Flight GetFlight(const EffectContext& context, float distance, float nodeDuration) const = 0;

    // No flight is shorter than a tick.
    static float AtLeastOneTick(float seconds);
};

// Flies for as long as the node runs. Goals beyond MaxDistance are not reached.
class ThrowToGoalPart final : public AThrowPart
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ThrowToGoalPart>& type) { type.Define<AThrowPart>({}); }

protected:
    Flight GetFlight(const EffectContext& context, float distance, float nodeDuration) const override;
};

// Flies with a given speed to any goal. MaxDistance only keeps the arc low; it also counts where there is no way to go.
class RealThrowToGoalPart final : public AThrowPart
{
public:
    DataInputPort<float> Speed = 10;
    ActionOutputPort OnReachedGoal;

    static void Describe(Lib::Engine::TypeBuilder<RealThrowToGoalPart>& type)
    {
        type.Define<AThrowPart>({FIELD(Speed), FIELD(OnReachedGoal)});
    }

protected:
    Flight GetFlight(const EffectContext& context, float distance, float nodeDuration) const override;
};

}
