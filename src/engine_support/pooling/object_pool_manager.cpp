#include "engine_support/pooling/object_pool_manager.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scenes.h"

#include <utility>

namespace Lib::Engine::Pooling
{

ObjectPool& ObjectPoolManager::GetPool(const SceneNode* blueprint)
{
    if (!blueprint)
        throw ArgumentNullError("blueprint");
    if (auto* known = _poolsByBlueprint.Find(blueprint->Handle()))
        return **known;
    auto pool = std::make_shared<ObjectPool>(*blueprint, _hideObjectsInHierarchy);
    return *_poolsByBlueprint.Add(blueprint->Handle(), std::move(pool));
}

void ObjectPoolManager::ClearAllPools()
{
    auto pools = std::exchange(_poolsByBlueprint, {});
    for (auto& [blueprint, pool] : pools)
        pool->ClearPool();
}

void ObjectPoolManager::OnEnabled() { SceneUnloaded().Add({this, &ObjectPoolManager::OnSceneUnloaded}); }
void ObjectPoolManager::OnDisabled() { SceneUnloaded().Remove({this, &ObjectPoolManager::OnSceneUnloaded}); }

void ObjectPoolManager::OnSceneUnloaded(SceneInstance& /*scene*/)
{
    auto pools = std::exchange(_poolsByBlueprint, {});
    for (auto& [blueprint, pool] : pools)
    {
        pool->RemoveDestroyedObjects();
        if (pool->NumTotal() > 0)
            _poolsByBlueprint.Add(blueprint, pool);
    }
}

void ObjectPoolManager::Describe(TypeBuilder<ObjectPoolManager>& type)
{
    type.Define<SceneBehaviour>({FIELD(_hideObjectsInHierarchy)});
}

}
