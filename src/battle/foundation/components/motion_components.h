#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/components/collision_type.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/identity/subject.h"
#include "core/struct/component_registry.h"
#include "engine/ecs/system_environment.h"

#include <cstdint>

namespace Lib::Engine
{

class Curve;
class CurveConfig;

}

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

struct EffectComponent;

}

// Movements that an effect performs on its subject over the time of a DeactivationTimer.
namespace Mechanic::Battle::Impl::Shared::Component::Motion
{

// What every motion can be told: when it is made, activated, in each tick, and in the last one. A motion hides
// those that it answers. Its end value is set in the last tick, whatever rounding did before.
struct IMotion
{
    void Init(const Effect::EffectComponent&) {}
    void OnActivate(ECS::ISystemEnvironment&, const Subject&) {}
    void ProcessMotion(ECS::ISystemEnvironment&, float /*frameDuration*/, const Subject&,
                       const Lifecycle::DeactivationTimer&)
    {}
    void OnComplete(ECS::ISystemEnvironment&, const Subject&) {}
};

// Brings one radius of the subject's shape to its destination.
template <class TShape, float TShape::* Radius>
struct RadiusMotion : IMotion
{
    float Destination;
    float Start;

    void OnActivate(ECS::ISystemEnvironment& env, const Subject& subject);
    void ProcessMotion(ECS::ISystemEnvironment& env, float frameDuration, const Subject& subject,
                       const Lifecycle::DeactivationTimer& lifecycle);
    void OnComplete(ECS::ISystemEnvironment& env, const Subject& subject);
};

}

namespace Mechanic::Battle::Impl::Shared::Component::Motion::Circle
{

struct RadiusToDestination : RadiusMotion<ShapeData::CircleShapeData, &ShapeData::CircleShapeData::Radius>
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::Motion::Sector
{

struct MaxRadiusToDestination
    : RadiusMotion<ShapeData::RingSegmentShapeData, &ShapeData::RingSegmentShapeData::MaxRadius>
{};

struct MinRadiusToDestination
    : RadiusMotion<ShapeData::RingSegmentShapeData, &ShapeData::RingSegmentShapeData::MinRadius>
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::Motion::RingSegment
{

// of the local rotation, in radians
struct RotateToDestination : IMotion
{
    float Destination;
    float _angleStart;

    void OnActivate(ECS::ISystemEnvironment& env, const Subject& subject);
    void ProcessMotion(ECS::ISystemEnvironment& env, float frameDuration, const Subject& subject,
                       const Lifecycle::DeactivationTimer& lifecycle);
    void OnComplete(ECS::ISystemEnvironment& env, const Subject& subject);
};

}

namespace Mechanic::Battle::Impl::Shared::Component::Motion::Space
{

// Sways sideways along a curve.
struct LateralMotion : IMotion
{
    ResourceId<Lib::Engine::CurveConfig> _motionCurve;
    float TimeScale;
    float Amplitude;

    LateralMotion() = default;
    LateralMotion(const Lib::Engine::CurveConfig* motionCurve, float timeScale, float amplitude);

    const Lib::Engine::Curve& MotionCurve() const;

    void ProcessMotion(ECS::ISystemEnvironment& env, float frameDuration, const Subject& subject,
                       const Lifecycle::DeactivationTimer& lifecycle);
};

struct PositionMotion : IMotion
{
    // relative to where the subject looks
    Vector2 Velocity;

    void ProcessMotion(ECS::ISystemEnvironment& env, float frameDuration, const Subject& subject,
                       const Lifecycle::DeactivationTimer& lifecycle);
};

struct MoveToGoal
{
    enum class Mode : std::int32_t
    {
        MoveToPosition = 0,
        TrackGoalPosition = 1,
        MoveInDirection = 2,
    };

    Entity Goal;
    float Speed;
    Mode MoveMode;
};
void Describe(Lib::Engine::EnumBuilder<MoveToGoal::Mode>& values);

struct MoveToClosestActor
{
    float MaxSpeed;
    float Radius;
    ShapeData::CollisionType Selector;

    float RadiusSQ() const { return Radius * Radius; }
};

// Flies in an arc.
struct ThrowToGoal
{
    // seconds
    float TimeOfFlight;
    float MaxHeight;
    ResourceId<Lib::Engine::CurveConfig> ThrowAnimationCurve;
    // the share of the flight that has passed
    float ParamT;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(MaxHeight);
        stream.Process(ParamT);
        ThrowAnimationCurve.Serialize(stream);
    }
};

}

namespace Lib::Struct
{

template <>
struct ComponentRegistry<Mechanic::Battle::Impl::Shared::Component::Motion::IMotion>
    : ComponentList<Mechanic::Battle::Impl::Shared::Component::Motion::Circle::RadiusToDestination,
                    Mechanic::Battle::Impl::Shared::Component::Motion::RingSegment::RotateToDestination,
                    Mechanic::Battle::Impl::Shared::Component::Motion::Sector::MaxRadiusToDestination,
                    Mechanic::Battle::Impl::Shared::Component::Motion::Sector::MinRadiusToDestination,
                    Mechanic::Battle::Impl::Shared::Component::Motion::Space::LateralMotion,
                    Mechanic::Battle::Impl::Shared::Component::Motion::Space::PositionMotion>
{};

}
