#include "engine_support/pooling/destroy_after_delay.h"

#include "engine/describe/type_builder.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/scene_behaviour_extensions.h"

namespace Lib::Engine::Pooling
{

void DestroyAfterDelay::OnEnabled() { RestartFiber(*this, _destroyRoutine, ReturnAfterDelay()); }
void DestroyAfterDelay::OnDisabled() { AbortFiber(_destroyRoutine); }

Fiber DestroyAfterDelay::ReturnAfterDelay()
{
    co_await Seconds(_delay);
    ObjectPool::ReturnOrDestroy(Node());
}

void DestroyAfterDelay::Describe(TypeBuilder<DestroyAfterDelay>& type) { type.Define<SceneBehaviour>({FIELD(_delay)}); }

}
