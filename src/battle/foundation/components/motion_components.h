#pragma once

#include "battle/foundation/battle_types.h"

// Movements that an effect performs over its lifetime.
namespace Mechanic::Battle::Impl::Shared::Component::Motion::Circle
{

struct RadiusToDestination
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::Motion::Sector
{

struct MaxRadiusToDestination
{};

struct MinRadiusToDestination
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::Motion::RingSegment
{

struct RotateToDestination
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::Motion::Space
{

struct LateralMotion
{};

struct PositionMotion
{};

struct MoveToGoal
{};

struct MoveToClosestActor
{};

struct ThrowToGoal
{
    void Serialize(INetworkStream&) {}
};

}
