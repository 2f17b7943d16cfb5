#pragma once

#include "engine/assets/pending_load.h"
#include "engine/scene/scene_behaviour.h"

namespace App::Client::Battle::Graphics
{

// Puts what is seen of a map below its node: ground, water, props and buildings. It waits for the files, so that the
// first frame is complete.
class MapScenery final : public Lib::Engine::SceneBehaviour
{
public:
    std::string Map; // none: the one whose scene is open

    // empty when none is
    static std::string OpenMap();

    static void Describe(Lib::Engine::TypeBuilder<MapScenery>& type);

private:
    void OnStarted() override;
    void OnDestroyed() override;

    Lib::Engine::PendingLoad<Lib::Engine::SceneNode> _load;
};

}
