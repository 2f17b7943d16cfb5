/*
 * Enters the scene types into the given type table, then adds the node checks. Component comes
 * before SceneBehaviour, and Transform before RectTransform, so each base precedes what derives
 * from it.
 */
#include "engine/scene/register_types.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/layers.h"
#include "engine/scene/node_checks.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scene_settings.h"

namespace Lib::Engine
{

void RegisterSceneTypes(TypeTable& types)
{
    types.Add<SceneNode>();
    types.Add<Component>();
    types.Add<SceneBehaviour>();
    types.Add<Transform>();
    types.Add<RectAxis>();
    types.Add<RectTransform>();
    types.Add<SceneSettings>();
    types.Add<ProjectSettings>();

    AddNodeChecks();
}

}
