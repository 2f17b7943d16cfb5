#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::ShapeData
{

// Whom a shape meets, seen from the caster.
enum class CollisionType : std::int32_t
{
    Any = 0,
    Enemy = 1,
    Friend = 2,
    Players = 3,
};
void Describe(Lib::Engine::EnumBuilder<CollisionType>& values);

// What stops a projectile; a set of flags.
enum class ProjectileCollision : std::int32_t
{
    StaticObstacles = 1,
    Characters = 2,
    ForceFields = 4,
};
void Describe(Lib::Engine::EnumBuilder<ProjectileCollision>& values);

struct SkipBlockEnumToLayerConverter
{
    // The layers of these flags. An unknown flag is an OutOfRangeError.
    static std::uint32_t ConvertToLayerMask(ProjectileCollision flags);
};

}
