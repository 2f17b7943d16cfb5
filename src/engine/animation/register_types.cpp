#include "engine/animation/register_types.h"

#include "engine/animation/animation_clip.h"
#include "engine/animation/skinned_mesh_renderer.h"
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
}

}
