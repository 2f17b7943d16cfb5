#pragma once

#include "engine/base/event_list.h"
#include "engine/scene/scene_behaviour.h"

#include <cstdint>
#include <memory>

namespace Lib::Engine::Pooling
{

class PoolableObject;

// Called on all components of a pooled object that has been used before, when it is taken again.
class IStateReset
{
public:
    virtual ~IStateReset() = default;
    virtual void ResetState() = 0;
};

// Called on all components of an object that goes back to its pool, to let go of what they hold: subscriptions, tweens,
// objects of other pools.
class ITearDown
{
public:
    virtual ~ITearDown() = default;
    virtual void TearDown() = 0;
};

class IReturnToPool
{
public:
    virtual ~IReturnToPool() = default;
    virtual void ReturnToPool(PoolableObject& poolable) = 0;
};

// On the root of every pooled object. It keeps its pool alive, which may be forgotten while the object is out.
class PoolableObject : public SceneBehaviour
{
public:
    EventList<> OnDestroyEvent;

    bool IsTaken = false;        // out of the pool now
    bool IsDirty = false;        // taken before
    std::int32_t TakeNumber = 0; // the latest of its takes

    void Init(std::shared_ptr<IReturnToPool> pool) { _returnToPoolDelegate = std::move(pool); }

    void ResetComponents();

    // Tears it down and gives it back with all pooled objects below it, each to its own pool.
    void ReturnToPool();

    static void Describe(TypeBuilder<PoolableObject>& type);

private:
    void OnDestroyed() override { OnDestroyEvent.Raise(); }

    std::shared_ptr<IReturnToPool> _returnToPoolDelegate;
};

}
