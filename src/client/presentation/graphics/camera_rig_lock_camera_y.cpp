/*
 * Describes the camera lock's height as its one field; the shared static copy is left out.
 */
#include "client/presentation/graphics/camera_rig_lock_camera_y.h"

#include "engine/describe/type_builder.h"

namespace App::Client::Battle::Graphics::Zarvik
{

using namespace Lib::Engine;

void CameraRigLockCameraY::Describe(TypeBuilder<CameraRigLockCameraY>& type)
{
    type.Define<SceneBehaviour>({FIELD(_positionY)});
}

}
