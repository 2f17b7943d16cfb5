/*
 * Finds the culling camera by its marker and describes both marker types.
 */
#include "client/presentation/graphics/culling_camera.h"

#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine/scene/scene_search.h"

namespace App::Client::Battle::Graphics::Culling
{

using namespace Lib::Engine;

Ref<Camera> CullingCamera::Find()
{
    auto marker = FindFirst<CullingCamera>();
    // The camera is sought on the marker's own node, which is why Describe declares that the
    // marker needs one. Without a marker the result is null.
    return marker ? marker->Node().FindComponent<Camera>() : nullptr;
}

void CullingCamera::Describe(TypeBuilder<CullingCamera>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<Camera>();
}

void CullingRoot::Describe(TypeBuilder<CullingRoot>& type) { type.Define<SceneBehaviour>({}); }

}
