#pragma once

#include "engine/render/virtual_camera.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

// Stands beside a camera and moves it to where a virtual camera wants it. The rotation stays as authored.
class CameraRig : public SceneBehaviour
{
public:
    Ref<VirtualCamera> Source;

    // In each late update. Otherwise whoever moves the target calls Update after that, so that the camera is no frame
    // behind.
    bool UpdatesItself = false;

    // by the frame's time
    void Update();

    static void Describe(TypeBuilder<CameraRig>& type);

private:
    void OnLateUpdate() override;
};

}
