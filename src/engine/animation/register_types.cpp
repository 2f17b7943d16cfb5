/*
 * Enters the animation classes into the type table that it is given, and adds a check of what
 * clips drive to the content checks, under the name that faults can be grouped by.
 */
#include "engine/animation/register_types.h"

#include "engine/animation/animation_checks.h"
#include "engine/animation/animator.h"
#include "engine/animation/director.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void RegisterAnimationTypes(TypeTable& types)
{
    types.Add<SkinnedMeshRenderer>();
    types.Add<AnimationClip>();
    types.Add<AnimationEvent>();

    types.Add<AnimatorController>();

    types.Add<Animator>();
    types.Add<Director>();

    ContentChecks::Add("what clips drive", CheckAnimations);
}

}
