#pragma once

#include "engine/base/error.h"
#include "engine/describe/type_table.h"
#include "engine/scene/scene_node.h"
#include "engine_support/pooling/poolable_object.h"

#include <concepts>
#include <memory>
#include <vector>

namespace Lib::Engine::Pooling
{

// Scene objects that come and go often are taken from the pool of their template and given back, not copied and
// destroyed:
//
//   auto& spark = ObjectPool::Take(_sparkBlueprint, &Node());
//   ObjectPool::ReturnOrDestroy(spark.Node(), 0.5f);
//
// - What waits in a pool is switched off. It stands among the roots of a scene and may be destroyed from outside at any
//   time: takes skip the dead.
// - A first take gives the object as it was made; later ones reset its place and its components.
class ObjectPool final : public IReturnToPool, public std::enable_shared_from_this<ObjectPool>
{
public:
    // Templates may be given as a pointer or Ref, to the node or to one of its components, which is then the one that
    // comes back. None is an ArgumentNullError.
    static SceneNode& Take(const SceneNode* blueprint, SceneNode* parent);

    // At this place in the world. The scale stays as it was given back.
    static SceneNode& Take(const SceneNode* blueprint, const Vector3& position, const Quaternion& rotation,
                           SceneNode* parent);

    template <std::derived_from<Component> T, class... Place>
    static std::remove_const_t<T>& Take(T* component, const Place&... place)
    {
        if (!component)
            throw ArgumentNullError(TypeOf<std::remove_const_t<T>>().FullName);
        return *Take(&component->Node(), place...).template FindComponent<std::remove_const_t<T>>();
    }

    template <class T, class... Place>
    static auto& Take(const Ref<T>& blueprint, const Place&... place)
    {
        return Take(blueprint.Get(), place...);
    }

    // Gives a pooled object back; any other is taken out of its parent and destroyed.
    static void ReturnOrDestroy(SceneNode& node);

    // The same after so many seconds of game time, unless it has been given back until then.
    static void ReturnOrDestroy(SceneNode& node, float delay);

    static void ReturnOrDestroyChildren(SceneNode& parent);

    explicit ObjectPool(const SceneNode& blueprint, bool hideObjectsInHierarchy)
        : _blueprint(&blueprint),
          _hideObjectsInHierarchy(hideObjectsInHierarchy)
    {}

    const Ref<const SceneNode>& Blueprint() const { return _blueprint; }
    int NumAvailable() const { return static_cast<int>(_availableQueue.size()); }
    int NumTotal() const { return NumAvailable() + _numObjectsTaken; }

    void GrowPoolTo(int targetTotal) { GrowPool(targetTotal - NumTotal()); }
    void GrowPool(int incAmount);

    // destroys what waits, the longest waiting first
    void ShrinkPool(int decAmount);
    void ClearPool() { ShrinkPool(NumAvailable()); }

    void RemoveDestroyedObjects();

    SceneNode& TakeFromPool(SceneNode* parent);
    SceneNode& TakeFromPool(const Vector3& position, const Quaternion& rotation, SceneNode* parent);
    void ReturnToPool(PoolableObject& poolable) override;

private:
    PoolableObject& GrowAndTake();
    SceneNode& Activate(PoolableObject& poolable);
    void Stash(SceneNode& node) const;

    Ref<const SceneNode> _blueprint;
    std::vector<Ref<PoolableObject>> _availableQueue; // the longest waiting first
    int _nextObjectId = 0;
    int _numObjectsTaken = 0;
    bool _hideObjectsInHierarchy;
};

}
