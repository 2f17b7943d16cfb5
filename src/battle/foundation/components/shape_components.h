#pragma once

#include "battle/foundation/battle_types.h"

// The area of an effect, and what clients need to draw it in its size.
namespace Mechanic::Battle::Impl::Shared::Component::ShapeData
{

struct CircleShapeData
{};

struct RectShapeData
{};

struct RingSegmentShapeData
{};

struct ProjectileComponent
{};

struct ShapeCommonComponent
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::ScalerData
{

struct CircleVfxScalerData
{
    void Serialize(INetworkStream&) {}
};

struct RectVfxScalerData
{
    void Serialize(INetworkStream&) {}
};

struct RingSegmentVfxScalerData
{
    void Serialize(INetworkStream&) {}
};

struct ProjectileVfxScalerData
{
    void Serialize(INetworkStream&) {}
};

}
