#pragma once

#include "engine/base/receiver.h"
#include "engine/ecs/entity.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine::ECS
{

class World;

// Gives its node an entity of the default world for as long as the node is active: a new one each time, with
// the node's own components as objects. So what queries find in the world is what stands in the scene.
//
// - It is enabled before ordinary behaviours, which find their entity in OnEnabled.
// - Components added later, and those of other nodes, are entered by EntityManager::AddObject.
class SceneNodeEntity final : public SceneBehaviour
{
public:
    // Null while the node is off, and when there was no default world at its activation. Somebody else may
    // have destroyed the entity meanwhile.
    ECS::Entity Entity() const { return _entity; }

    static void Describe(TypeBuilder<SceneNodeEntity>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    ECS::Entity _entity = Entity::Null;
    World* _world = nullptr;
    ReceiverHandle _worldHandle;
};

}
