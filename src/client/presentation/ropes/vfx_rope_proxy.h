#pragma once

#include "engine/assets/ref.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

class Renderer;

}

namespace Mechanic::Battle::Impl::Client
{

// Stretches a rope of length 1 between two nodes.
class VfxRopeProxy final : public Lib::Engine::SceneBehaviour
{
public:
    void Bind(Lib::Engine::SceneNode& owner, Lib::Engine::SceneNode& target);

    // To be called in every frame. Without one of its ends the rope has no length.
    void UpdateRopeState();

    static void Describe(Lib::Engine::TypeBuilder<VfxRopeProxy>& type);

private:
    void OnDisabled() override;
    void SetLength(float length);

    Lib::Engine::Ref<Lib::Engine::SceneNode> _rope;
    Lib::Engine::Ref<Lib::Engine::Renderer> _ropeMeshRenderer; // its shader is told the length
    Lib::Engine::Ref<Lib::Engine::SceneNode> _owner;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _target;
};

}
