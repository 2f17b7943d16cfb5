#pragma once

#include "engine/scene/scene_instance.h"

#include <memory>
#include <vector>

namespace Lib::Engine
{

// Holds the open scenes and the trees that stand in them. Program code uses scenes.h.
class SceneList
{
public:
    static inline std::vector<std::shared_ptr<SceneInstance>> Open;
    static inline SceneInstance* Active = nullptr;

    // The nodes that survive all scenes. For others they are in no scene.
    static SceneInstance& Kept();

    // As the last root of the active scene, or as a kept node. Its callbacks are up to the caller.
    static void AddRoot(std::unique_ptr<SceneNode> root);

private:
    friend class SceneChange;

    static void Put(std::unique_ptr<SceneNode> root, SceneInstance& scene);
};

}
