/*
 * Gives full-screen effects their materials and the matrix that lays a mesh across the camera's
 * view.
 */
#include "client/presentation/features/screen_effect.h"

#include "engine/render/camera.h"
#include "engine/scene/transform.h"

namespace App::Client::Battle::Graphics
{

using namespace Lib::Engine;

std::unique_ptr<Material> AScreenEffect::MaterialOf(std::string_view name)
{
    auto material = std::make_unique<Material>(Shader::Find("Hidden/Custom/" + std::string(name)));
    material->SetName(std::string(name) + "Material");
    return material;
}

Matrix4 AScreenEffect::BeforeCamera(const Camera& camera, Vector2 place, Vector2 size)
{
    // One unit past the near plane, so clipping spares the mesh. Doubling the corner's x and y
    // gives the view's full width and height at that depth, and a place of 0.5 means no offset
    // from its middle.
    const Vector3 topRight = camera.FrustumCorners(camera.Near + 1)[2];
    const Vector2 view = 2.f * Vector2(topRight);
    auto& eye = camera.GetTransform();
    return PoseMatrix(eye.Position() + eye.DirectionToWorld({(place - 0.5f) * view, topRight.z}), eye.Rotation(),
                      {size * view, 1});
}

}
