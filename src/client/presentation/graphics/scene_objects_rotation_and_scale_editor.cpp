/*
 * Gives the nodes that show a chosen mesh random turns and sizes. It finds the renderers in the
 * scene, drops those with another mesh, and overwrites the rotation and scale of the rest.
 */
#include "client/presentation/graphics/scene_objects_rotation_and_scale_editor.h"

#include "engine/describe/type_builder.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/transform.h"

namespace App::Client::Battle::Graphics::SceneTools
{

using namespace Lib::Engine;

void SceneObjectsRotationAndScaleEditor::UpdateSceneNodesWithMesh()
{
    std::vector<MeshRenderer*> renderers;
    FindAll(renderers);
    std::erase_if(renderers, [&](MeshRenderer* renderer) { return renderer->Mesh != _mesh; });

    for (std::size_t i = 0; i < renderers.size(); ++i)
    {
        // Each node rolls its own angle. Those at odd places in the search's order get 90 more, so
        // a roll of 10 becomes 100 there.
        const float yaw = _rotationY.RandomInRange() + (_add90ToEveryOtherObject && i % 2 == 1 ? 90.f : 0.f);
        const float width = _scaleXZ.RandomInRange();
        const float height = _scaleY.RandomInRange();
        // Set, not added, so repeated calls don't pile up; any tilt about x or z is lost. One
        // width serves both x and z, which keeps the footprint's proportions.
        renderers[i]->GetTransform().SetEuler({0, yaw, 0});
        renderers[i]->GetTransform().SetLocalScale({width, height, width});
    }
}

void SceneObjectsRotationAndScaleEditor::Describe(TypeBuilder<SceneObjectsRotationAndScaleEditor>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_mesh),
        FIELD(_rotationY, .Tooltip = "Min-Max Y rotation"),
        FIELD(_add90ToEveryOtherObject,
              .Tooltip = "Set to true, to add 90 degrees to every other object, to decrease pattern."),
        FIELD(_scaleY, .Tooltip = "Min-Max Y Scale"),
        FIELD(_scaleXZ, .Tooltip = "Min-Max XZ Scale"),
    });
}

}
