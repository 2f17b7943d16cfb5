#pragma once

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared
{

struct CollisionMatrix
{
    // the layers that collide with this one, a bit each
    static std::int32_t GetCollisionMaskForLayer2D(int layer);
};

}
