#include "engine_support/pooling/poolable_object.h"

#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"
#include "engine_support/pooling/tree_parts.h"

namespace Lib::Engine::Pooling
{

void PoolableObject::ResetComponents()
{
    TreeParts<IStateReset>(Node()).ForEach([](IStateReset& part) { part.ResetState(); });
}

void PoolableObject::ReturnToPool()
{
    TreeParts<ITearDown>(Node()).ForEach([](ITearDown& part) { part.TearDown(); });
    TreeParts<PoolableObject>(Node()).ForEachAlive([this](PoolableObject& poolable) {
        // one that is switched off may give back its own children
        if (&poolable == this || poolable.IsTaken)
            Deref(poolable._returnToPoolDelegate).ReturnToPool(poolable);
    });
}

void PoolableObject::Describe(TypeBuilder<PoolableObject>& type) { type.Define<SceneBehaviour>({}); }

}
