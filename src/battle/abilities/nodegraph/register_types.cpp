/*
 * Adds the general classes of node graphs to the given table: ports, nodes, edges, the graph and
 * the base of parameters. Parameter kinds are not added here.
 */
#include "battle/abilities/nodegraph/register_types.h"

#include "battle/abilities/nodegraph/graph_config.h"
#include "battle/abilities/nodegraph/serializable_object.h"
#include "engine/describe/type_builder.h"

namespace Lib::NodeGraph
{

void RegisterNodeGraphTypes(Engine::TypeTable& types)
{
    types.Add<NodePort>();
    types.Add<InputPort>();
    types.Add<OutputPort>();
    types.Add<PortContainer>();
    types.Add<NodeConfig>();
    types.Add<EdgeConfig>();
    types.Add<SerializableObject>();
    types.Add<IParameter>();
    types.Add<GraphConfig>();
}

}
