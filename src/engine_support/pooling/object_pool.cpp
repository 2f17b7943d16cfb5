#include "engine_support/pooling/object_pool.h"

#include "core/logging/debug_logger.h"
#include "engine/loop/fiber.h"
#include "engine/render/graphics.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas/graphic.h"
#include "engine_support/pooling/object_pool_manager.h"
#include "engine_support/pooling/tree_parts.h"
#include "engine_support/scene/application_state.h"
#include "engine_support/scene/scene_node_extension.h"

#include <algorithm>
#include <string>

namespace Lib::Engine::Pooling
{

static constexpr std::string_view Tag = "ObjectPool";

SceneNode& ObjectPool::Take(const SceneNode* blueprint, SceneNode* parent)
{
    return ObjectPoolManager::Instance().GetPool(blueprint).TakeFromPool(parent);
}

SceneNode& ObjectPool::Take(const SceneNode* blueprint, const Vector3& position, const Quaternion& rotation,
                            SceneNode* parent)
{
    return ObjectPoolManager::Instance().GetPool(blueprint).TakeFromPool(position, rotation, parent);
}

// Now, while a battle loads, and not when they first appear in the middle of a fight.
static void BuildMeshes(SceneNode& node)
{
    if (HasGraphics())
        TreeParts<Graphic>(node).ForEach([](Graphic& graphic) { graphic.CurrentMesh(); });
}

void ObjectPool::GrowPool(int incAmount)
{
    for (int i = 0; i < incAmount; ++i)
    {
        auto& node = Instantiate(*_blueprint);
        node.SetName(_blueprint->Name() + " " + std::to_string(_nextObjectId++));
        BuildMeshes(node);
        Stash(node);

        auto& poolable = GetOrAddComponent<PoolableObject>(node);
        poolable.Init(shared_from_this());
        poolable.OnDestroyEvent.Add([pool = weak_from_this(), object = Ref<PoolableObject>(&poolable)] {
            if (auto alive = pool.lock(); alive && object->IsTaken)
                alive->_numObjectsTaken--;
        });
        _availableQueue.emplace_back(&poolable);
    }
}

void ObjectPool::ShrinkPool(int decAmount)
{
    // out of the list first: last callbacks may use the pool
    auto end = _availableQueue.begin() + std::clamp(decAmount, 0, NumAvailable());
    std::vector<Ref<PoolableObject>> surplus(_availableQueue.begin(), end);
    _availableQueue.erase(_availableQueue.begin(), end);
    for (auto& poolable : surplus)
        if (poolable)
            Destroy(poolable->Node());
}

void ObjectPool::RemoveDestroyedObjects()
{
    std::erase_if(_availableQueue, [](auto& poolable) { return !poolable; });
}

void ObjectPool::Stash(SceneNode& node) const
{
    node.SetActive(false);
    if (_hideObjectsInHierarchy)
        node.SetHidden(true);
}

PoolableObject& ObjectPool::GrowAndTake()
{
    for (;;)
    {
        if (_availableQueue.empty())
            GrowPool(1);
        auto poolable = _availableQueue.front();
        _availableQueue.erase(_availableQueue.begin());
        if (!poolable || poolable->IsAwaitingEnd())
            continue;
        _numObjectsTaken++;
        return *poolable;
    }
}

SceneNode& ObjectPool::Activate(PoolableObject& poolable)
{
    if (poolable.IsDirty)
        poolable.ResetComponents();
    poolable.IsTaken = true;
    poolable.IsDirty = true;
    poolable.TakeNumber++;

    auto& node = poolable.Node();
    node.SetActive(true);
    node.SetHidden(false);
    return node;
}

SceneNode& ObjectPool::TakeFromPool(SceneNode* parent)
{
    auto& poolable = GrowAndTake();
    poolable.Node().SetParent(parent, false);
    // the template's place: a canvas is made without a parent, and has fitted itself to the screen
    if (poolable.IsDirty)
        poolable.GetTransform().CopyPlace(_blueprint->GetTransform());
    return Activate(poolable);
}

SceneNode& ObjectPool::TakeFromPool(const Vector3& position, const Quaternion& rotation, SceneNode* parent)
{
    auto& poolable = GrowAndTake();
    poolable.Node().SetParent(parent, false);
    poolable.GetTransform().SetPosition(position);
    poolable.GetTransform().SetRotation(rotation);
    return Activate(poolable);
}

void ObjectPool::ReturnToPool(PoolableObject& poolable)
{
    auto& node = poolable.Node();
    if (!poolable.IsTaken)
    {
        Logging::DebugLogger::LogError(Tag, "Attempt to return object " + node.Name() +
                                                " to pool that is already in the pool.");
        return;
    }
    if (ApplicationState::IsQuitting)
        return;

    // Off first: below a parent that is off already, leaving it would switch the object on for a moment.
    poolable.IsTaken = false;
    Stash(node);
    node.SetParent(nullptr, false);
    _availableQueue.emplace_back(&poolable);
    _numObjectsTaken--;
}

void ObjectPool::ReturnOrDestroy(SceneNode& node)
{
    if (auto poolable = node.FindComponent<PoolableObject>())
    {
        poolable->ReturnToPool();
        return;
    }
    node.SetParent(nullptr, false);
    Destroy(node);
}

void ObjectPool::ReturnOrDestroyChildren(SceneNode& parent)
{
    // a pool takes nothing while the program ends, and nothing twice: those stay, and aren't asked again
    for (int staying = 0; staying < parent.ChildCount();)
    {
        const int count = parent.ChildCount();
        ReturnOrDestroy(parent.Child(staying));
        staying += parent.ChildCount() == count;
    }
}

namespace
{

// A delayed give-back counts for one take only: the next user of the object asks for his own.
struct DelayedReturn
{
    Ref<SceneNode> Node;
    int TakeNumber;

    static int NumberOf(const SceneNode& node)
    {
        auto poolable = node.FindComponent<PoolableObject>();
        return poolable && poolable->IsTaken ? poolable->TakeNumber : 0;
    }

    bool operator==(const DelayedReturn&) const = default;
};

std::vector<DelayedReturn> sceneNodesWithDelayedDestroy;

// Its end takes the entry away, also when the program ends first.
class DelayedReturnEntry
{
public:
    explicit DelayedReturnEntry(const DelayedReturn& entry) : _entry(entry) {}
    DelayedReturnEntry(const DelayedReturnEntry&) = delete;
    DelayedReturnEntry& operator=(const DelayedReturnEntry&) = delete;
    ~DelayedReturnEntry() { std::erase(sceneNodesWithDelayedDestroy, _entry); }

private:
    DelayedReturn _entry;
};

Fiber ReturnLater(DelayedReturn entry, float delay)
{
    DelayedReturnEntry kept(entry);
    co_await Seconds(delay);
    if (entry.Node && DelayedReturn::NumberOf(*entry.Node) == entry.TakeNumber)
        ObjectPool::ReturnOrDestroy(*entry.Node);
}

}

void ObjectPool::ReturnOrDestroy(SceneNode& node, float delay)
{
    DelayedReturn entry{&node, DelayedReturn::NumberOf(node)};
    if (std::ranges::find(sceneNodesWithDelayedDestroy, entry) != sceneNodesWithDelayedDestroy.end())
    {
        Logging::DebugLogger::LogError(Tag, "Attempt to call ReturnOrDestroy with delay on " + node.Name() +
                                                " who is already waiting for delayed ReturnOrDestroy.");
        return;
    }
    sceneNodesWithDelayedDestroy.push_back(entry);
    StartFiber(ProcessHost(), ReturnLater(entry, delay));
}

}
