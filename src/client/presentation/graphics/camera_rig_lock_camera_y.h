#pragma once

#include "engine/render/virtual_camera.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Graphics::Zarvik
{

// Holds a virtual camera at one height, whatever its target does: the ground's texture is cut to what is seen from
// there.
class CameraRigLockCameraY final : public Lib::Engine::SceneBehaviour, public Lib::Engine::ICameraExtension
{
public:
    static inline float CameraPositionY = 0;

    void AfterBody(Lib::Engine::Vector3& position) override { position.y = CameraPositionY = _positionY; }

    static void Describe(Lib::Engine::TypeBuilder<CameraRigLockCameraY>& type);

private:
    void OnCreated() override { CameraPositionY = _positionY; }

    float _positionY = 23.53416f;
};

}
