/*
 * Enters the behaviour that gives nodes their entities into the type table.
 */
#include "engine/ecs/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"

namespace Lib::Engine
{

void RegisterEcsTypes(TypeTable& types) { types.Add<ECS::SceneNodeEntity>(); }

}
