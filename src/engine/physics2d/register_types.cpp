/*
 * Enters the 2D and the 3D scene collider in the type table that the caller passes in.
 */
#include "engine/physics2d/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/physics2d/scene_collider2d.h"
#include "engine/physics2d/scene_collider3d.h"

namespace Lib::Engine
{

void RegisterPhysicsTypes(TypeTable& types)
{
    types.Add<SceneCollider2D>();
    types.Add<SceneCollider3D>();
}

}
