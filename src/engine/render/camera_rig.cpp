/*
 * Moves the node's position to what Source answers for the present position and the frame's time;
 * with UpdatesItself the late update does so, otherwise a caller.
 */
#include "engine/render/camera_rig.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/transform.h"

namespace Lib::Engine
{

void CameraRig::Update()
{
    if (!Source)
        return;
    auto& camera = GetTransform();
    camera.SetPosition(Source->Advance(camera.Position(), static_cast<float>(Clock::Delta())));
}

void CameraRig::OnLateUpdate()
{
    if (UpdatesItself)
        Update();
}

void CameraRig::Describe(TypeBuilder<CameraRig>& type)
{
    type.Define<SceneBehaviour>({FIELD(Source), FIELD(UpdatesItself)});
}

}
