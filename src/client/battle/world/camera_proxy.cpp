#include "client/battle/world/camera_proxy.h"

#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine/render/camera_rig.h"

namespace Mechanic::Battle::Impl::Client
{

void CameraProxy::Describe(Lib::Engine::TypeBuilder<CameraProxy>& type)
{
    type.Define<Lib::Engine::SceneBehaviour>({FIELD(Camera), FIELD(CameraRig), FIELD(VirtualCamera)});
}

}
