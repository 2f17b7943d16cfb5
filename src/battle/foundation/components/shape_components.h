#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/components/collision_type.h"

#include <cstdint>
#include <variant>

// The area of an effect, and what clients need to draw it in its size. Angles are degrees.
namespace Mechanic::Battle::Impl::Shared::Component::ShapeData
{

struct CircleShapeData
{
    float Radius;
    CollisionType TriggeredBy;
};

struct RectShapeData
{
    float Width;
    float Height;
    CollisionType TriggeredBy;
};

struct RingSegmentShapeData
{
    CollisionType TriggeredBy;
    float Angle;
    float MinRadius;
    float MaxRadius;
};

struct ProjectileComponent
{
    float Radius;
    CollisionType TriggeredBy;
    bool DieOnContact;
    // the layers that stop it
    std::int32_t StoppedByCollisionMask;
    // against these layers
    float CollisionRadius;
};

struct ShapeCommonComponent
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::ScalerData
{

struct CircleVfxScalerData
{
    float StartRadius;
    float EndRadius;
    float AnimationDuration;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(StartRadius);
        stream.Process(EndRadius);
        stream.Process(AnimationDuration);
    }
};

struct RectVfxScalerData
{
    float Width;
    float Height;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(Width);
        stream.Process(Height);
    }
};

struct RingSegmentVfxScalerData
{
    float Angle;
    float MinRadius;
    float MaxRadius;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(Angle);
        stream.Process(MinRadius);
        stream.Process(MaxRadius);
    }
};

struct ProjectileVfxScalerData
{
    float Radius;

    void Serialize(INetworkStream& stream) { stream.Process(Radius); }
};

// The size of a shape of any kind; empty for none.
struct IVfxScalerData : std::variant<std::monostate, CircleVfxScalerData, RectVfxScalerData, RingSegmentVfxScalerData,
                                     ProjectileVfxScalerData>
{
    using variant::variant;
};

}
