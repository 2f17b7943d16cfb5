#pragma once

#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{
class Camera;
class CameraRig;
class VirtualCamera;
}

namespace Mechanic::Battle::Impl::Client
{

// The battle's camera, as a singleton of the client's world. Views are made only while it is there.
class CameraProxy final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Ref<Lib::Engine::Camera> Camera;
    Lib::Engine::Ref<Lib::Engine::CameraRig> CameraRig;
    Lib::Engine::Ref<Lib::Engine::VirtualCamera> VirtualCamera;

    static void Describe(Lib::Engine::TypeBuilder<CameraProxy>& type);
};

}
