/*
 * Mirrors a node into the default world: enabling creates an entity with the types found for the
 * node's components and then attaches those components, disabling destroys it. Without a default
 * world no entity is created.
 */
#include "engine/ecs/scene_node_entity.h"

#include "engine/describe/type_builder.h"
#include "engine/ecs/world.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine::ECS
{

void SceneNodeEntity::Describe(TypeBuilder<SceneNodeEntity>& type)
{
    type.Define<SceneBehaviour>({});
    type.OrderNumber(-1000);
    type.OnePerNode();
}

void SceneNodeEntity::OnEnabled()
{
    _world = World::Default();
    if (!_world)
        return;
    _worldHandle = _world->Handle();

    Archetype types;
    for (auto& component : Node().Components())
        if (auto* type = FindObjectType(*component))
            types.Add(*type);

    auto& entities = _world->EntityManager();
    _entity = entities.CreateEntity(types);
    // backwards, so that the first of several components of one class stays
    for (auto i = Node().Components().size(); i-- > 0;)
        if (auto& component = *Node().Components()[i]; FindObjectType(component))
            entities.AddObject(_entity, component);
}

void SceneNodeEntity::OnDisabled()
{
    // The raw pointer is not cleared when the world ends, so it is followed only if the handle
    // still finds something.
    if (_worldHandle.Find())
        _world->EntityManager().DestroyEntity(_entity);
    _entity = Entity::Null;
    _worldHandle = {};
}

}
