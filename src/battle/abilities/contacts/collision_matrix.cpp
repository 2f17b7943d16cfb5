/*
 * Looks up, in the main collision scene's rules, which layers a layer collides with.
 */
#include "battle/abilities/contacts/collision_matrix.h"

#include "engine/physics2d/collision_scene2d.h"

namespace Mechanic::Battle::Impl::Shared
{

std::int32_t CollisionMatrix::GetCollisionMaskForLayer2D(int layer)
{
    return Lib::Engine::CollisionScene2D::Main().Rules().Layers.MaskOf(layer);
}

}
