/*
 * Registers the ports, parameters and config types that effect graphs are made of.
 * RegisterGraphTypes adds the types of the node graph library first, then the ports, then the
 * parameter node with its kinds. The templates above it spell out the families of types that one
 * value or component needs.
 */
#include "battle/abilities/effects/register_types.h"

#include "battle/abilities/effects/ab_config_parameter.h"
#include "battle/abilities/effects/ab_input_port.h"
#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/abilities/nodegraph/register_types.h"
#include "battle/abilities/nodes/values/parameter_node.h"
#include "battle/actors/summon_actor_config.h"
#include "battle/foundation/audio/audio_key.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/stats/status/status_config.h"
#include "config/ab/curve_config.h"
#include "config/loot/loot_drop_table.h"
#include "engine/describe/type_builder.h"

#include <optional>

namespace Mechanic::Battle::Impl::Shared::Graph
{

namespace
{

using App::Client::Battle::Audio::AudioKey;
using Component::Space::TransformComponent;
using Configs::EffectConfig;
using Configs::FeedbackView;
using Configs::StatusConfig;
using Configs::Actor::ASummonActorConfig;
using Lib::Engine::TypeTable;
using Lib::NodeGraph::Parameter;
using Lib::NodeGraph::ParameterBag;

// Adds all inputs and then all outputs: for bool and int that is input bool, input int, output
// bool, output int.
template <class... TData>
void AddDataPorts(TypeTable& types)
{
    (types.Add<DataInputPort<TData>>(), ...);
    (types.Add<DataOutputPort<TData>>(), ...);
}

// Adds the plain pair input before the ComponentInputPort that is derived from it. No output of
// pairs is added, as a component input can read from an EntityOutputPort.
template <class... TComponent>
void AddComponentPorts(TypeTable& types)
{
    (types.Add<DataInputPort<std::pair<Entity, TComponent>>>(), ...);
    (types.Add<ComponentInputPort<TComponent>>(), ...);
}

// A kind has a value type and the parameter class that holds it, which is Parameter<TValue> unless
// another is given.
template <class TValue, class TParameter = Parameter<TValue>>
void AddParameterKind(TypeTable& types)
{
    types.Add<Parameter<TValue>>();
    // For a kind with the default class, such as bool, this is the same type as on the line
    // before.
    types.Add<TParameter>();
    types.Add<ParameterNode::ParameterImpl<TValue>>();
    // Goes to ParameterBag itself and not to `types`: the value type is the key by which the
    // parameter class is found, so EffectConfig* leads to ABConfigParameter<EffectConfig>.
    ParameterBag::AddKind(*Lib::Engine::TypePointer<TValue>, Lib::Engine::TypeOf<TParameter>());
}

}

void RegisterGraphTypes(TypeTable& types)
{
    Lib::NodeGraph::RegisterNodeGraphTypes(types);
    types.Add<EffectConfig>();

    types.Add<ActionInputPort>();
    types.Add<ActionOutputPort>();
    types.Add<InterruptInputPort>();
    types.Add<TriggerInputPort>();
    types.Add<TriggerOutputPort>();
    types.Add<WhileInputPort>();
    types.Add<WhileOutputPort>();

    AddDataPorts<bool, int, float, std::optional<float>, Entity>(types);
    AddDataPorts<Component::ScalerData::IVfxScalerData>(types);
    AddDataPorts<AudioKey*, FeedbackView*, EffectConfig*, StatusConfig*, ASummonActorConfig*>(types);
    // Its base, DataOutputPort<Entity>, has come with the data ports above.
    types.Add<EntityOutputPort>();
    AddComponentPorts<TransformComponent, Component::Stats::Health, Component::Trigger::TriggerHitsLimiter>(types);
    AddComponentPorts<Component::ShapeData::CircleShapeData, Component::ShapeData::RingSegmentShapeData>(types);
    types.Add<ABInputPort<EffectConfig>>();
    types.Add<ABInputPort<StatusConfig>>();
    types.Add<ABInputPort<ASummonActorConfig>>();
    // Curves, loot tables and the two enums below get inputs only; no output port for them is
    // added here.
    types.Add<DataInputPort<Lib::Engine::CurveConfig*>>();
    types.Add<ABInputPort<Lib::Engine::CurveConfig>>();
    types.Add<DataInputPort<Configs::LootDropTable*>>();
    types.Add<ABInputPort<Configs::LootDropTable>>();
    types.Add<DataInputPort<Component::ShapeData::CollisionType>>();
    types.Add<DataInputPort<Component::Motion::Space::MoveToGoal::Mode>>();

    // The implementations for real value types follow with each kind below, through
    // AddParameterKind.
    types.Add<ParameterNode::IParameterImpl>();
    types.Add<ParameterNode::PlaceholderParameterImpl>();
    types.Add<ParameterNode>();

    // in the order in which authors choose from them
    AddParameterKind<bool>(types);
    AddParameterKind<float>(types);
    AddParameterKind<std::optional<float>>(types);
    AddParameterKind<int>(types);
    // Configs name their own parameter class, while AudioKey* and FeedbackView* keep the default
    // one.
    AddParameterKind<EffectConfig*, ABConfigParameter<EffectConfig>>(types);
    AddParameterKind<StatusConfig*, ABConfigParameter<StatusConfig>>(types);
    AddParameterKind<AudioKey*>(types);
    AddParameterKind<FeedbackView*>(types);
    AddParameterKind<ASummonActorConfig*, ABConfigParameter<ASummonActorConfig>>(types);
}

}
