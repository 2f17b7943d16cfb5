#pragma once

#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{
class Camera;
}

namespace App::Client::Battle::Graphics::Culling
{

// Marks the camera round whose view the ground is painted and props are streamed in.
class CullingCamera final : public Lib::Engine::SceneBehaviour
{
public:
    // Their late updates come after every one that may move it. Else a cut would show one empty frame.
    static constexpr int OrderOfFollowers = 1000;

    // that of the first marker, or none
    static Lib::Engine::Ref<Lib::Engine::Camera> Find();

    static void Describe(Lib::Engine::TypeBuilder<CullingCamera>& type);
};

// Marks what is culled by that camera.
class CullingRoot final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<CullingRoot>& type);
};

}
