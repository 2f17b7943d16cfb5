#pragma once

#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Views
{

// Marks the canvas of the battle's HUD.
class HudRoot final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<HudRoot>& type);
};

}
