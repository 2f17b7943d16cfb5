#pragma once

#include "engine/base/ordered_map.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/engine_singleton.h"

namespace Lib::Engine::Pooling
{

// Knows the pool of each template. Made at first need.
class ObjectPoolManager final : public EngineSingleton<ObjectPoolManager>
{
public:
    static bool AllowAutoCreate() { return true; }

    // Made at the first call for a template. None is an ArgumentNullError.
    ObjectPool& GetPool(const SceneNode* blueprint);

    // Destroys what waits and forgets all pools. Objects that are out still go back into their old one.
    void ClearAllPools();

    static void Describe(TypeBuilder<ObjectPoolManager>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    // Its nodes are gone, with those that stood in it and waited.
    void OnSceneUnloaded(SceneInstance& scene);

    bool _hideObjectsInHierarchy = true;
    Map<ObjectHandle, std::shared_ptr<ObjectPool>> _poolsByBlueprint;
};

}
