/*
 * Fills a type table with the port types of ability graphs and with EffectConfig, after the types
 * of the node graph library. The two templates expand a list of value or component types into the
 * ports for each.
 */
#include "battle/abilities/graph/register_types.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/graph/ab_input_port.h"
#include "battle/abilities/graph/action_ports.h"
#include "battle/abilities/graph/data_ports.h"
#include "battle/abilities/graph/entity_ports.h"
#include "battle/abilities/nodegraph/register_types.h"
#include "engine/describe/type_table.h"

#include <optional>

namespace Mechanic::Battle::Impl::Shared::Graph
{

namespace
{

using Component::Space::TransformComponent;

// The folds add all inputs before the outputs: for bool and int that is input bool, input int,
// output bool, output int.
template <class... TData>
void AddDataPorts(Lib::Engine::TypeTable& types)
{
    (types.Add<DataInputPort<TData>>(), ...);
    (types.Add<DataOutputPort<TData>>(), ...);
}

// Each component gets two input ports, one for a plain pair of entity and component and one
// ComponentInputPort. No output is added here.
template <class... TComponent>
void AddComponentPorts(Lib::Engine::TypeTable& types)
{
    (types.Add<DataInputPort<std::pair<Entity, TComponent>>>(), ...);
    (types.Add<ComponentInputPort<TComponent>>(), ...);
}

}

void RegisterGraphTypes(Lib::Engine::TypeTable& types)
{
    Lib::NodeGraph::RegisterNodeGraphTypes(types);

    types.Add<ActionInputPort>();
    types.Add<ActionOutputPort>();
    types.Add<InterruptInputPort>();
    types.Add<TriggerInputPort>();
    types.Add<TriggerOutputPort>();
    types.Add<WhileInputPort>();
    types.Add<WhileOutputPort>();

    AddDataPorts<bool, int, float, std::optional<float>, Entity, Configs::EffectConfig*>(types);
    types.Add<EntityOutputPort>();
    AddComponentPorts<TransformComponent>(types);
    types.Add<ABInputPort<Configs::EffectConfig>>();

    types.Add<Configs::EffectConfig>();
}

}
