/*
 * Holds the table that joins node classes to their menu titles, and looks a title up by class.
 * NodeMenu builds the table and MenuTitleOf searches it, so a new entry serves both. Classes are
 * told apart by the address of their ClassInfo, not by name. The titles are string literals, so
 * views of them stay valid after the vector that held them is gone.
 */
#include "battle/abilities/effects/node_menu.h"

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
#include "battle/abilities/nodes/motion/motion_nodes.h"
#include "battle/abilities/nodes/motion/rope_node.h"
#include "battle/abilities/nodes/shapes/circle_shape_node.h"
#include "battle/abilities/nodes/shapes/shape_nodes.h"
#include "battle/abilities/nodes/targets/specific_target_selector.h"
#include "battle/abilities/nodes/targets/trigger_filter_nodes.h"
#include "battle/abilities/nodes/values/component_data_nodes.h"
#include "battle/abilities/nodes/values/context_nodes.h"
#include "battle/abilities/nodes/values/get_position_node.h"
#include "battle/abilities/nodes/values/logic_nodes.h"
#include "battle/abilities/nodes/values/math_nodes.h"
#include "battle/abilities/nodes/values/parameter_node.h"
#include "battle/abilities/nodes/views/audio_node.h"
#include "battle/abilities/nodes/views/casting_spoiler_nodes.h"
#include "battle/abilities/nodes/views/circle_casting_spoiler_node.h"
#include "battle/abilities/nodes/views/vfx_node.h"
#include "battle/abilities/nodes/views/vfx_rope_node.h"
#include "engine/describe/type_table.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::Engine::TypeOf;

// The list is made anew at each call and belongs to the caller, who may sort or filter it without
// changing what others get. The ClassInfo pointers in it are borrowed from TypeOf and are not to
// be deleted.
std::vector<NodeMenuItem> NodeMenu()
{
    // A slash in a title opens a submenu: "Selectors/Shapes/Circle" is Circle within Shapes within
    // Selectors, while "Rope" has no submenu. Entries belong together by the text before the
    // slash, so a prefix has to be spelled the same in all of them, as with "Math/Add" and
    // "Math/Clamp". Titles needn't match class names: RingSegmentShapeNode is listed as "Ring". A
    // new node needs its header included above and an entry here; without the entry, MenuTitleOf
    // gives an empty title for it.
    return {
        {&TypeOf<EffectNode>(), "Effect"},
        {&TypeOf<CasterNode>(), "Caster"},
        {&TypeOf<AimNode>(), "Aim"},
        {&TypeOf<ContextCharacterNode>(), "Context Character"},
        {&TypeOf<InteractiveCastingNode>(), "InteractiveCasting"},
        {&TypeOf<GetPositionNode>(), "Get Position"},
        {&TypeOf<WaitNode>(), "Wait"},
        {&TypeOf<ApplyStatus>(), "Status/Apply Status"},
        {&TypeOf<ConcentrationNode>(), "Status/Concentration"},

        {&TypeOf<MoveNode>(), "Animate/Move"},
        {&TypeOf<MoveLaterallyNode>(), "Animate/Move Laterally"},
        {&TypeOf<MoveToGoalNode>(), "Animate/Move To Goal"},
        {&TypeOf<RealThrowToGoalNode>(), "Animate/Throw To Goal"},
        {&TypeOf<MoveToClosestActorNode>(), "Animate/Move To Closest Actor"},
        {&TypeOf<RotateToGoalNode>(), "Animate/Rotate To Goal"},
        {&TypeOf<AnimateRadiusNode>(), "Animate/Animate Radius"},
        {&TypeOf<AnimateInnerRadiusNode>(), "Animate/Animate Inner Radius"},
        {&TypeOf<AnimateOuterRadiusNode>(), "Animate/Animate Outer Radius"},

        {&TypeOf<RopeNode>(), "Rope"},
        {&TypeOf<ActorSpawnNode>(), "SpawnActor"},
        {&TypeOf<VfxNode>(), "Vfx/Vfx"},
        {&TypeOf<VfxForDurationNode>(), "Vfx/Vfx for Duration"},
        {&TypeOf<VfxRopeNode>(), "Vfx/VfxRope"},
        {&TypeOf<AudioNode>(), "Audio"},

        {&TypeOf<GetHealthNode>(), "Component Data/Get Health"},
        {&TypeOf<GetSkillPowerNode>(), "Component Data/Get SkillPower aka Attack"},

        {&TypeOf<ParameterNode>(), "Parameters/ParameterInput"},
        {&TypeOf<SubEffectParametersNode>(), "Parameters/SubEffectParametersNode"},

        {&TypeOf<AndNode>(), "Logical/And"},
        {&TypeOf<OrNode>(), "Logical/Or"},
        {&TypeOf<RandomNode>(), "Logical/Random"},
        {&TypeOf<CompareFloatNode>(), "Logical/Compare (Float)"},
        {&TypeOf<CompareIntNode>(), "Logical/Compare (Int)"},
        {&TypeOf<IfNode>(), "Logical/If"},
        {&TypeOf<IfFloatNode>(), "Logical/If (float)"},
        {&TypeOf<IfIntNode>(), "Logical/If (int)"},
        {&TypeOf<ConvertToIntNode>(), "Logical/Convert Float->Int"},
        {&TypeOf<ConvertToFloatNullableNode>(), "Logical/Convert Float->Power"},

        {&TypeOf<AddNode>(), "Math/Add"},
        {&TypeOf<SubtractNode>(), "Math/Subtract"},
        {&TypeOf<MultiplyNode>(), "Math/Multiply"},
        {&TypeOf<DivideNode>(), "Math/Divide"},
        {&TypeOf<MinNode>(), "Math/Min"},
        {&TypeOf<MaxNode>(), "Math/Max"},
        {&TypeOf<LerpNode>(), "Math/Lerp"},
        {&TypeOf<ClampNode>(), "Math/Clamp"},
        {&TypeOf<DurationCalcNode>(), "Math/Duration Calc"},
        {&TypeOf<FloatNode>(), "Numeric/Float"},
        {&TypeOf<IntNode>(), "Numeric/Int"},

        {&TypeOf<SpecificTargetSelector>(), "Selectors/Specific Target"},
        {&TypeOf<ProjectileNode>(), "Selectors/Shapes/Projectile"},
        {&TypeOf<RectShapeNode>(), "Selectors/Shapes/Rect"},
        {&TypeOf<RingSegmentShapeNode>(), "Selectors/Shapes/Ring"},
        {&TypeOf<CircleShapeNode>(), "Selectors/Shapes/Circle"},
        {&TypeOf<ForceFieldNode>(), "Special/ForceField"},
        {&TypeOf<RectCastingSpoilerNode>(), "Spoiler/RectCastingSpoiler"},
        {&TypeOf<RingSegmentCastingSpoilerNode>(), "Spoiler/RingSegmentCastingSpoiler"},
        {&TypeOf<CircleCastingSpoilerNode>(), "Spoiler/CircleCastingSpoiler"},
        {&TypeOf<UniversalCastingSpoilerNode>(), "Spoiler/UniversalCastingSpoiler"},

        {&TypeOf<RepeaterNode>(), "Triggers/Repeater"},
        {&TypeOf<ConeSpreadEmitterNode>(), "Triggers/ConeSpreadEmitter"},
        {&TypeOf<SpawnEffectNode>(), "Triggers/Spawn Effect"},
        {&TypeOf<DecreaseCooldown>(), "Triggers/Decrease Cooldown"},
        {&TypeOf<TriggerTargetTypeFilterNode>(), "Triggers/Trigger Target Type Filter"},
        {&TypeOf<TriggerRandomFilterNode>(), "Triggers/Trigger Random Filter"},
        {&TypeOf<TriggerHitsPerEntityFilter>(), "Triggers/Trigger Hits Per Entity Filter"},
        {&TypeOf<ConvertTriggerToActionNode>(), "Triggers/Convert Trigger To Action"},
    };
}

// The view that is returned points at a literal and not into the local vector, so callers may keep
// it. A title put together at run time would not outlive this call.
std::string_view MenuTitleOf(const Lib::Engine::ClassInfo& node)
{
    // Kept in a named variable because the iterator found below points into it and is read on the
    // last line.
    auto menu = NodeMenu();
    // Compares addresses along the list. For AddNode it passes the entries before it, stops at the
    // one whose Node is &TypeOf<AddNode>() and so leads to "Math/Add". A class derived from a
    // listed one has a ClassInfo of its own and isn't found through its base. If a class were
    // listed twice, the first title would win.
    auto item = std::ranges::find(menu, &node, &NodeMenuItem::Node);
    // The end has to be tested before the title is read, since there is no entry behind it.
    return item == menu.end() ? std::string_view() : item->MenuTitle;
}

}
