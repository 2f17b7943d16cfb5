#pragma once

#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Graphics
{

// Lets the terrain on its node be as coarse as the battle's camera can't tell.
class TerrainPixelError final : public Lib::Engine::SceneBehaviour
{
public:
    static constexpr float OPTIMAL_TERRAIN_PIXEL_ERROR = 30;

    static void Describe(Lib::Engine::TypeBuilder<TerrainPixelError>& type);

private:
    void OnCreated() override;
};

}
