/*
 * Enters the node classes of the ability graph, with some of their bases, parts and nested types,
 * into the TypeTable that the caller passes. RegisterNodeTypes is the only way in: it adds the
 * common bases and a number of single nodes itself, then hands the same table to one helper per
 * family. The table is the only state they share, and nothing is returned. A new node needs its
 * header included here, since Add names the type, and one Add in the list it belongs to.
 */
#include "battle/abilities/nodes/register_types.h"

#include "battle/abilities/nodes/flow/actor_spawn_node.h"
#include "battle/abilities/nodes/flow/concentration_node.h"
#include "battle/abilities/nodes/flow/cone_spread_emitter_node.h"
#include "battle/abilities/nodes/flow/convert_trigger_to_action_node.h"
#include "battle/abilities/nodes/flow/decrease_cooldown.h"
#include "battle/abilities/nodes/flow/effect_node.h"
#include "battle/abilities/nodes/flow/if_node.h"
#include "battle/abilities/nodes/flow/repeater_node.h"
#include "battle/abilities/nodes/flow/spawn_effect_node.h"
#include "battle/abilities/nodes/flow/wait_node.h"
#include "battle/abilities/nodes/health/apply_status.h"
#include "battle/abilities/nodes/health/instant_health_nodes.h"
#include "battle/abilities/nodes/motion/motion_nodes.h"
#include "battle/abilities/nodes/motion/rope_node.h"
#include "battle/abilities/nodes/motion/throw_to_goal_node.h"
#include "battle/abilities/nodes/shapes/circle_shape_node.h"
#include "battle/abilities/nodes/shapes/shape_nodes.h"
#include "battle/abilities/nodes/targets/actor_death_node.h"
#include "battle/abilities/nodes/targets/specific_target_selector.h"
#include "battle/abilities/nodes/targets/trigger_filter_nodes.h"
#include "battle/abilities/nodes/values/component_data_nodes.h"
#include "battle/abilities/nodes/values/context_nodes.h"
#include "battle/abilities/nodes/values/get_position_node.h"
#include "battle/abilities/nodes/values/logic_nodes.h"
#include "battle/abilities/nodes/values/math_nodes.h"
#include "battle/abilities/nodes/views/audio_node.h"
#include "battle/abilities/nodes/views/casting_spoiler_nodes.h"
#include "battle/abilities/nodes/views/circle_casting_spoiler_node.h"
#include "battle/abilities/nodes/views/vfx_node.h"
#include "battle/abilities/nodes/views/vfx_rope_node.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

namespace
{

// Conditions, choices and arithmetic. Like the other helpers it has internal linkage, so it takes
// effect only through its call in RegisterNodeTypes; a new helper needs such a call too.
void RegisterValueNodes(Lib::Engine::TypeTable& types)
{
    types.Add<AndNode>();
    types.Add<OrNode>();
    types.Add<RandomNode>();
    types.Add<CompareType>();
    // Each instance of a template is a type of its own, so CompareNode needs one entry for float
    // and one for int. Each stands ahead of the named node for the same value type.
    types.Add<CompareNode<float>>();
    types.Add<CompareFloatNode>();
    types.Add<CompareNode<int>>();
    types.Add<CompareIntNode>();
    types.Add<IfValueNode<float>>();
    types.Add<IfFloatNode>();
    types.Add<IfValueNode<int>>();
    types.Add<IfIntNode>();

    // Shared types stand ahead of the nodes that go with them in these lists; a new one should
    // too.
    types.Add<ABinaryMathNode>();
    types.Add<AddNode>();
    types.Add<SubtractNode>();
    types.Add<MultiplyNode>();
    types.Add<DivideNode>();
    types.Add<MinNode>();
    types.Add<MaxNode>();
    types.Add<LerpNode>();
    types.Add<ClampNode>();
    types.Add<DurationCalcNode>();
    types.Add<FloatNode>();
    types.Add<IntNode>();
    types.Add<ConvertToIntNode>();
    types.Add<ConvertToFloatNullableNode>();
}

void RegisterRoutingNodes(Lib::Engine::TypeTable& types)
{
    // The types nested in IfNode get their own entries, as adding IfNode names only the outer
    // class.
    types.Add<IfNode::IfImpl>();
    types.Add<IfNode::ActionIf>();
    types.Add<IfNode::TriggerIf>();
    types.Add<IfNode>();

    types.Add<TriggerTargetTypeFilterNode>();
    types.Add<TriggerRandomFilterNode>();
    types.Add<TriggerHitsPerEntityFilter>();
    types.Add<ConvertTriggerToActionNode>();
}

// AShapeNode has no entry although shape nodes derive from it: DescribeShape names
// ACompositeEcsNode as their base, which RegisterNodeTypes adds before it calls this helper.
void RegisterShapeNodes(Lib::Engine::TypeTable& types)
{

    types.Add<ProjectileNode>();
    types.Add<CircleShapeNode>();
    types.Add<RectShapeNode>();
    types.Add<RingSegmentShapeNode>();
    types.Add<ForceFieldNode>();

    types.Add<CircleCastingSpoilerNode>();
    types.Add<RectCastingSpoilerNode>();
    types.Add<RingSegmentCastingSpoilerNode>();
    types.Add<UniversalCastingSpoilerNode>();
}

void RegisterMotionNodes(Lib::Engine::TypeTable& types)
{
    // Belongs to the components, not to the graph, but is entered here ahead of the motion parts
    // and nodes.
    types.Add<Component::Motion::Space::MoveToGoal::Mode>();
    types.Add<MotionPart>();
    types.Add<AttackingMotionPart>();
    types.Add<AThrowPart>();
    types.Add<RotatePart>();
    types.Add<AnimateRadiusPart>();
    types.Add<AnimateInnerRadiusPart>();
    types.Add<AnimateOuterRadiusPart>();

    types.Add<MoveNode>();
    types.Add<MoveLaterallyNode>();
    types.Add<MoveToGoalNode>();
    types.Add<MoveToClosestActorNode>();
    types.Add<ThrowToGoalNode>();
    types.Add<RealThrowToGoalNode>();
    types.Add<RotateToGoalNode>();
    types.Add<AnimateRadiusNode>();
    types.Add<AnimateInnerRadiusNode>();
    types.Add<AnimateOuterRadiusNode>();
    types.Add<RopeNode>();
}

// what clients show and play
void RegisterViewNodes(Lib::Engine::TypeTable& types)
{
    types.Add<VfxNode>();
    types.Add<VfxForDurationNode>();
    types.Add<VfxRopeNode>();
    types.Add<AudioNode>();
}

}

void RegisterNodeTypes(Lib::Engine::TypeTable& types)
{
    // ThrowToGoalNode and ActorDeathNode, for example, name ACompositeEcsNode as their base when
    // they describe themselves, and parts such as CircleShapePart name NodePart. These entries
    // come first so that the bases are in the table before what is built on them.
    types.Add<ALifecycleNode>();
    types.Add<ACompositeEcsNode>();
    types.Add<NodePart>();
    types.Add<ALifecyclePart>();
    // Another nested type with an entry of its own, ahead of ConeSpreadEmitterNode further down.
    types.Add<ConeSpreadEmitterPart::Origin>();

    types.Add<EffectNode>();
    types.Add<CasterNode>();
    types.Add<AimNode>();
    types.Add<ContextCharacterNode>();
    types.Add<InteractiveCastingNode>();
    types.Add<SubEffectParametersNode>();
    types.Add<GetHealthNode>();
    types.Add<GetSkillPowerNode>();
    types.Add<GetPositionNode>();
    types.Add<WaitNode>();
    types.Add<ConcentrationNode>();
    types.Add<ApplyStatus>();
    types.Add<InstantDamage>();
    types.Add<InstantHeal>();
    types.Add<InstantDeath>();
    types.Add<ActorDeathNode>();
    types.Add<SpawnEffectNode>();
    types.Add<RepeaterNode>();
    types.Add<ConeSpreadEmitterNode>();
    types.Add<SpecificTargetSelector>();
    types.Add<DecreaseCooldown>();
    types.Add<ActorSpawnNode>();

    // The helpers run after the bases above are in. A family whose call is left out would not get
    // into the table.
    RegisterValueNodes(types);
    RegisterRoutingNodes(types);
    RegisterShapeNodes(types);
    RegisterMotionNodes(types);
    RegisterViewNodes(types);
}

}
