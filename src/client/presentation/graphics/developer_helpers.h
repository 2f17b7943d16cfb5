#pragma once

#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Graphics::Helpers
{

// Asks for the storage that a tool which captures frames writes to.
class RenderDocPermissionRequester final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<RenderDocPermissionRequester>& type);

private:
    void OnCreated() override;
};

// Moves its node over the ground while a finger or the mouse is held near an edge of the screen.
class SimpleCameraMove final : public Lib::Engine::SceneBehaviour
{
public:
    static constexpr float TOUCH_BORDER_SIZE = 200;
    static constexpr float SPEED = 50;

    static void Describe(Lib::Engine::TypeBuilder<SimpleCameraMove>& type);

private:
    void OnUpdate() override;
};

}
