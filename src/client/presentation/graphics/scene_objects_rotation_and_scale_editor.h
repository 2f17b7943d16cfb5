#pragma once

#include "core/struct/ranges.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{
class Mesh;
}

namespace App::Client::Battle::Graphics::SceneTools
{

// For scenes that are made by hand: varies all nodes that show one mesh, so that their pattern doesn't show.
class SceneObjectsRotationAndScaleEditor final : public Lib::Engine::SceneBehaviour
{
public:
    void UpdateSceneNodesWithMesh();

    static void Describe(Lib::Engine::TypeBuilder<SceneObjectsRotationAndScaleEditor>& type);

private:
    Lib::Engine::Ref<Lib::Engine::Mesh> _mesh;
    Lib::Struct::FloatRange _rotationY;
    bool _add90ToEveryOtherObject = false;
    Lib::Struct::FloatRange _scaleY;
    Lib::Struct::FloatRange _scaleXZ;
};

}
