#include "battle/abilities/nodes/register_types.h"

#include "battle/abilities/effects/effect_node.h"
#include "battle/abilities/nodes/transform_part.h"
#include "battle/abilities/nodes/wait_node.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

void RegisterNodeTypes(Lib::Engine::TypeTable& types)
{
    types.Add<ALifecycleNode>();
    types.Add<ACompositeEcsNode>();
    types.Add<NodePart>();
    types.Add<ALifecyclePart>();
    types.Add<LifecyclePart>();
    types.Add<TransformPart>();

    types.Add<EffectNode>();
    types.Add<WaitNode>();
}

}
