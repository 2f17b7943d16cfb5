#include "engine/animation/register_types.h"

#include "engine/animation/animation_checks.h"
#include "engine/animation/animator.h"
#include "engine/animation/director.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_table.h"

namespace Lib::Engine
{

void RegisterAnimationTypes(TypeTable& types)
{
    types.Add<SkinnedMeshRenderer>();
    types.Add<TrackKind>();
    types.Add<KeyBlend>();
    types.Add<ClipTrack>();
    types.Add<ClipEvent>();
    types.Add<AnimationClip>();
    types.Add<AnimationEvent>();

    types.Add<AnimatorParameterKind>();
    types.Add<AnimatorParameter>();
    types.Add<MotionKind>();
    types.Add<MotionPart>();
    types.Add<AnimatorMotion>();
    types.Add<ConditionTest>();
    types.Add<AnimatorCondition>();
    types.Add<AnimatorTransition>();
    types.Add<AnimatorState>();
    types.Add<AnimatorLayer>();
    types.Add<AnimatorController>();

    types.Add<AnimatorCulling>();
    types.Add<Animator>();
    types.Add<Director>();

    ContentChecks::Add("what clips drive", CheckAnimations);
}

}
