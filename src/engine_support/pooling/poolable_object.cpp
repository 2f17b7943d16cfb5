#include "engine_support/pooling/poolable_object.h"

#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine_support/pooling/tree_parts.h"

namespace Lib::Engine::Pooling
{

void PoolableObject::RememberLocalTransform(const Transform& ofTemplate)
{
    _initialPosition = ofTemplate.LocalPosition();
    _initialRotation = ofTemplate.LocalRotation();
    _initialScale = ofTemplate.LocalScale();
}

void PoolableObject::ResetLocalTransform()
{
    auto& transform = GetTransform();
    transform.SetLocalPosition(_initialPosition);
    // a rectangle's place counts from the edge that it hangs on
    if (auto* rect = AsRect(transform))
        rect->SetAnchoredPosition(Vector2(_initialPosition));
    transform.SetLocalRotation(_initialRotation);
    transform.SetLocalScale(_initialScale);
}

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
